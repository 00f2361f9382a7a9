#pragma once
// Looks at the world, onto the screen or into a texture.

#include "engine/Drawing.h"

class Camera : public Component {
public:
    Camera();
    ~Camera() override;

    // The one that draws on the screen: the oldest of those that are on and have no texture.
    static Camera* Main();
    // The world on the screen, after everything that cameras draw into textures.
    static void DrawAll(Painter& screen);

    // How many target pixels a sprite's pixel becomes. Pictures stay crisp at whole numbers.
    float zoom = 1;
    Colour background = Colour::Hex(0x8abd5b);
    uint32_t layers = ~(1u << unsigned(Layer::PlayerPreview) | 1u << unsigned(Layer::RemoteMap));  // a bit for each

    // Draws into a texture of this size (in art pixels) instead of the screen. With `onDemand` it does so only
    // when asked; otherwise every frame. A transparent background takes its colour from the shadows that fall on
    // it, so it is best ink with no opacity.
    void RenderTo(int width, int height, bool onDemand = false);
    void RenderNow();
    const Sprite* Target() const;              // to show the texture in a UI picture
    std::vector<uint32_t> ReadPixels() const;  // of the texture, RGBA

    View GetView() const;
    Vec2 HalfSize() const;  // of the view, in world units
    Vec2 ScreenToWorld(Vec2 artPixels) const { return GetView().ToWorld(artPixels); }
    Vec2 WorldToScreen(Vec2 world) const { return GetView().ToPixels(world); }  // in art pixels

    void Draw(Painter& painter) const;

private:
    struct Texture;
    std::shared_ptr<Texture> _texture;
    static inline std::vector<Camera*> _all;
};
