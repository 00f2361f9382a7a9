#pragma once
// Painted effects at play, above all the frames that they consist of.

class Box;

void ShowEffects(Box& screen);
