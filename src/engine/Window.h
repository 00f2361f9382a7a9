#pragma once
// The frame that panels stand in: wood, a ribbon with the title, a button to close. It covers the screen with a dark
// veil, grows with its content and never beyond the screen.

#include "engine/Box.h"

Box& Window(Component& panel, Label title, const WindowOptions& options = {});
