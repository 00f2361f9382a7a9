#pragma once
// The bright trail of a blade, on the poses of a blow. It lies on the figure, moves and turns with it, and
// is seen over whatever the blade strikes.

#include "engine/Figure.h"

class SickleTrail : public Drawable {
public:
    explicit SickleTrail(Figure& figure) : _figure(figure) {}

    void OnCreate() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    const Ref<Figure> _figure;
};
