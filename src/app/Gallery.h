#pragma once
// Pages that show every control, text form and layout, to be looked at.

class Node;

void BuildGallery(Node& root);
