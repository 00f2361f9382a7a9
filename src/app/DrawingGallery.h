#pragma once
// A page of the gallery with all that the world can be drawn with.

class Box;

void ShowDrawing(Box& screen);
