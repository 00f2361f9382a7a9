#pragma once
// Pages of the gallery about what players wear.

class Box;

void ShowWorn(Box& screen);     // besides their equipment
void ShowAvatars(Box& screen);  // each figure with its avatar below it: they must look the same
