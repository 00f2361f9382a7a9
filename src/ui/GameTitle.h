#pragma once
// The crest and the game's name at the top of the screen, in the same place before the game and while it loads.

#include "engine/Widgets.h"

struct GameTitle {
    explicit GameTitle(Box& screen);

    Ref<Text> name, motto;
};
