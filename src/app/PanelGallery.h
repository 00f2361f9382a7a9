#pragma once
// A page of the gallery that opens every panel, popup and notice.

class Box;

void ShowPanels(Box& page);
