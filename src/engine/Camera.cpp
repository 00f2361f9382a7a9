/*
 * Draws the world around a node, onto the screen or into a texture. Cameras enter a shared list
 * when made and leave it when destroyed. DrawAll first renders the working cameras whose textures
 * are not on demand, then lets Main draw on the screen, so a texture shown there is up to date.
 * RenderTo has to come before RenderNow, Target or ReadPixels give anything.
 */
#include "engine/Camera.h"

#include <cmath>

#include "engine/Device.h"
#include "engine/Pages.h"

// Owns its page: made in the constructor, removed in the destructor. A copy would remove the same
// page twice.
struct Camera::Texture {
    Texture(int width, int height, bool onDemand) : onDemand(onDemand) {
        const Vec2 middle = Vec2{float(width), float(height)} / 2;
        sprite = {.name = "camera",
                  .page = Pages::AddTarget(width, height),
                  .width = width,
                  .height = height,
                  .pivot = middle};
    }
    ~Texture() { Pages::Remove(sprite.page); }

    DrawTarget AsTarget() const { return Pages::At(sprite.page).AsTarget(); }

    Sprite sprite;
    Painter painter;
    bool onDemand;
};

Camera::Camera() { _all.push_back(this); }
Camera::~Camera() { std::erase(_all, this); }

Camera* Camera::Main() {
    const auto drawsOnScreen = [](const Camera* camera) { return camera->IsWorking() && !camera->_texture; };
    const auto main = std::ranges::find_if(_all, drawsOnScreen);
    return main == _all.end() ? nullptr : *main;
}

void Camera::DrawAll(Painter& screen) {
    WorldOrder::BeginPicture();
    for (Camera* camera : _all)
        if (camera->IsWorking() && camera->_texture && !camera->_texture->onDemand) camera->RenderNow();
    if (const Camera* main = Main()) main->Draw(screen);
}

// ---- the view

Vec2 Camera::HalfSize() const {
    const Vec2 target = _texture ? _texture->sprite.Size() : Device::Size();
    // Halved because it is measured from the middle; a zoom of 2 shows half as much world each
    // way.
    return target / (2 * PixelsPerUnit * zoom);
}

View Camera::GetView() const { return {Rect::Around(node.Position(), HalfSize() * 2), zoom}; }

void Camera::Draw(Painter& painter) const {
    // The view moves in whole target pixels. What stands still in the world then moves as one picture; otherwise
    // each thing would jump to its next pixel at a moment of its own.
    View view = GetView();
    const float pixelsPerUnit = PixelsPerUnit * zoom * float(painter.Scale());
    // Halves go up on both sides of zero: 2.5 becomes 3 and -2.5 becomes -2, so steps stay even
    // across the origin.
    auto whole = [&](float at) { return std::floor(at * pixelsPerUnit + 0.5f) / pixelsPerUnit; };
    view.area.x = whole(view.area.x);
    // The far edge, y + height, is what gets rounded, and y follows from it.
    view.area.y = whole(view.area.Bottom()) - view.area.height;
    WorldOrder::Draw(painter, view, layers);
}

// ---- into a texture

void Camera::RenderTo(int width, int height, bool onDemand) {
    // A second call replaces the texture, and a sprite taken from Target before must no longer be
    // used.
    _texture = std::make_shared<Texture>(width, height, onDemand);
}

void Camera::RenderNow() {
    if (!_texture) return;
    Painter& painter = _texture->painter;
    painter.Begin(_texture->AsTarget(), 1, &background);
    Draw(painter);
    painter.End();
}

const Sprite* Camera::Target() const { return _texture ? &_texture->sprite : nullptr; }

std::vector<uint32_t> Camera::ReadPixels() const {
    return _texture ? Pages::ReadPixels(_texture->AsTarget()) : std::vector<uint32_t>();
}
