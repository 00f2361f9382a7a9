#pragma once
// Everything that a panel is made of. Box.h shows how.

#include "engine/Bar.h"
#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/Dropdown.h"
#include "engine/Image.h"
#include "engine/Input.h"
#include "engine/Joystick.h"
#include "engine/Palette.h"
#include "engine/ScrollList.h"
#include "engine/Slider.h"
#include "engine/Tabs.h"
#include "engine/Text.h"
#include "engine/Toggle.h"
#include "engine/Tween.h"
#include "engine/Window.h"
