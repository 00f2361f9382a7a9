#pragma once
// A page of the gallery that opens every panel, popup and notice.

class Box;

void ShowPanels(Box& page);

// A garden with as much in it as there can be at once. It is measured, too.
void ShowFullGarden();
