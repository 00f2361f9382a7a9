#pragma once
// What players wear besides their equipment, a page of the gallery.

class Box;

void ShowWorn(Box& screen);
