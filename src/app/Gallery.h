#pragma once
// Pages that show every control, text form and layout, to be looked at.

class Box;
class Node;

void BuildGallery(Node& root);

// The world behind a page that shows some of it: grass, as a camera sees it.
Node& AddMeadow(Box& screen);
