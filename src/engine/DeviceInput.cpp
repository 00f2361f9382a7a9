#include <algorithm>

#include "engine/DeviceWork.h"
#include "engine/Pages.h"

// ---- what arrived since the last frame

bool Device::ReadInput() {
    Work& work = *_current->_work;
    work.pointers.clear();
    work.keys.clear();
    SDL_Event event;
    while (SDL_PollEvent(&event)) work.Take(event);
    for (auto& sample : std::exchange(work.injectedPointers, {})) work.Take(sample);
    for (auto& sample : std::exchange(work.injectedKeys, {})) work.Take(std::move(sample));
    return !work.closed;
}

void Device::Work::Take(const SDL_Event& event) {
    using Phase = PointerSample::Phase;
    switch (event.type) {
        case SDL_QUIT: closed = true; break;

        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const auto& finger = event.tfinger;
            const Phase phase = event.type == SDL_FINGERDOWN ? Phase::Down
                                : event.type == SDL_FINGERUP ? Phase::Up
                                                             : Phase::Move;
            Take({finger.fingerId, phase, {finger.x * float(width), finger.y * float(height)}, {}});
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
            Take({PointerSample::Mouse,
                  event.type == SDL_MOUSEBUTTONDOWN ? Phase::Down : Phase::Up,
                  FromWindow(float(event.button.x), float(event.button.y)),
                  {}});
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            Take({PointerSample::Mouse, Phase::Move, FromWindow(float(event.motion.x), float(event.motion.y)), {}});
            break;
        case SDL_MOUSEWHEEL:
            Take({PointerSample::Mouse,
                  Phase::Wheel,
                  FromWindow(float(event.wheel.mouseX), float(event.wheel.mouseY)),
                  {event.wheel.preciseX, event.wheel.preciseY}});
            break;

        case SDL_KEYDOWN: TakeKey(event.key.keysym); break;
        case SDL_TEXTINPUT:
            composed.clear();
            Take({.text = event.text.text});
            break;
        case SDL_TEXTEDITING: composed = event.edit.text; break;

        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                RememberSize();
                Measure();
                OnResize();
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
                OnFocus(true);
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                CancelPointers();
                OnFocus(false);
            }
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            CancelPointers();
            OnPause();
            break;
        case SDL_APP_DIDENTERFOREGROUND: OnResume(); break;

        case SDL_RENDER_DEVICE_RESET:
            Pages::SetRenderer(renderer);
            Sprites::Restore();
            Measure();
            break;
        default: break;
    }
}

void Device::Work::Take(PointerSample sample) {
    using Phase = PointerSample::Phase;
    const auto same = [&](const PointerSample& other) { return other.id == sample.id; };
    const auto known = std::find_if(pressed.begin(), pressed.end(), same);
    if (sample.phase == Phase::Down) {
        if (known == pressed.end()) pressed.push_back(sample);
    } else if (sample.phase == Phase::Up || sample.phase == Phase::Cancel) {
        if (known == pressed.end()) return;  // it was cancelled before
        pressed.erase(known);
    } else if (known != pressed.end()) {
        known->position = sample.position;
    }
    pointers.push_back(sample);
}

// Whatever is pressed when the game loses the screen would never be let go.
void Device::Work::CancelPointers() {
    for (PointerSample sample : std::vector(pressed)) {
        sample.phase = PointerSample::Phase::Cancel;
        Take(sample);
    }
}

Vec2 Device::Work::FromWindow(float x, float y) const {
    int windowWidth = 1, windowHeight = 1;
    if (window) SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    return {x * float(width) / float(windowWidth), y * float(height) / float(windowHeight)};
}

void Device::Work::Take(KeySample sample) {
    if (keysIgnored || (!sample.text.empty() && !typing)) return;
    keys.push_back(std::move(sample));
}

void Device::Work::TakeKey(const SDL_Keysym& pressedKey) {
    const bool command = pressedKey.mod & (KMOD_CTRL | KMOD_GUI);
    const auto key = [&] {
        switch (pressedKey.sym) {
            case SDLK_RETURN:
            case SDLK_KP_ENTER: return Key::Enter;
            case SDLK_ESCAPE: return Key::Escape;
            case SDLK_AC_BACK: return Key::Back;
            case SDLK_TAB: return Key::Tab;
            case SDLK_BACKSPACE: return Key::Backspace;
            case SDLK_DELETE: return Key::Delete;
            case SDLK_LEFT: return Key::Left;
            case SDLK_RIGHT: return Key::Right;
            case SDLK_UP: return Key::Up;
            case SDLK_DOWN: return Key::Down;
            case SDLK_HOME: return Key::Home;
            case SDLK_END: return Key::End;
            case SDLK_a: return command ? Key::SelectAll : Key::None;
            case SDLK_c: return command ? Key::Copy : Key::None;
            case SDLK_x: return command ? Key::Cut : Key::None;
            case SDLK_v: return command ? Key::Paste : Key::None;
            default: return Key::None;
        }
    }();
    // While an input method composes, the keys are its own.
    if (key != Key::None && composed.empty()) Take({.key = key, .shift = (pressedKey.mod & KMOD_SHIFT) != 0});
}

const std::vector<PointerSample>& Device::Pointers() { return _current->_work->pointers; }
const std::vector<KeySample>& Device::Keys() { return _current->_work->keys; }
const std::string& Device::ComposedText() { return _current->_work->composed; }
void Device::Inject(PointerSample sample) { _current->_work->injectedPointers.push_back(sample); }
void Device::Inject(KeySample sample) { _current->_work->injectedKeys.push_back(std::move(sample)); }

// ---- the keyboard

void Device::StartTyping(const Rect& field) {
    Work& work = *_current->_work;
    work.typing = true;
    work.composed.clear();
    if (!work.window) return;
    int windowWidth = 0, windowHeight = 0;
    SDL_GetWindowSize(work.window, &windowWidth, &windowHeight);
    const float x = float(windowWidth) / float(work.width), y = float(windowHeight) / float(work.height);
    const SDL_Rect place{int(field.x * x), int(field.y * y), int(field.width * x), int(field.height * y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Device::StopTyping() {
    Work& work = *_current->_work;
    work.typing = false;
    work.composed.clear();
    if (work.window) SDL_StopTextInput();
}

// A phone's player can put the keyboard away by himself.
bool Device::IsTyping() {
    const Work& work = *_current->_work;
    return work.typing && (!work.window || SDL_IsTextInputActive());
}

void Device::IgnoreKeys(bool ignored) { _current->_work->keysIgnored = ignored; }

Vec2 Device::HeldDirection() {
    if (!IsOpen() || IsTyping() || _current->_work->keysIgnored) return {};
    const uint8_t* held = SDL_GetKeyboardState(nullptr);
    const auto either = [held](SDL_Scancode arrow, SDL_Scancode letter) { return float(held[arrow] || held[letter]); };
    return Vec2{either(SDL_SCANCODE_RIGHT, SDL_SCANCODE_D) - either(SDL_SCANCODE_LEFT, SDL_SCANCODE_A),
                either(SDL_SCANCODE_UP, SDL_SCANCODE_W) - either(SDL_SCANCODE_DOWN, SDL_SCANCODE_S)}
        .Normalized();
}

std::string Device::Clipboard() {
    if (IsHeadless()) return _current->_work->clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Device::SetClipboard(const std::string& text) {
    _current->_work->clipboard = text;
    if (!IsHeadless()) SDL_SetClipboardText(text.c_str());
}
