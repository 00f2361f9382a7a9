#pragma once
// The bright trail of a blade, on the poses of a blow. It lies on the figure, so it moves and turns with it.

#include "engine/Animator.h"

class SickleTrail : public Drawable {
public:
    explicit SickleTrail(Figure& figure) : _figure(figure) {}

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    const Ref<Figure> _figure;
};
