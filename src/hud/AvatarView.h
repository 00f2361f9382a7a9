#pragma once
// A player in a panel, as others are to see him: standing, in the clothes of an outfit. A place lower than a figure
// shows head and shoulders. AvatarSnapshotService dresses it.

#include "engine/Element.h"

class Box;
class Figure;
struct AvatarSlot;
struct View;

class AvatarView : public Element {
public:
    static constexpr float HeadAboveFeet = 35;  // pixels from the feet to the middle of head and shoulders
    static constexpr float Beyond = 3;          // pixels that a plume or a blade reaches out of a whole figure's place

    // For whoever draws a figure in a panel: its feet come to lie there.
    static View WithFeetAt(Vec2 feet, const Node& figure, float zoom = 1);

    // Skin and hair, and what is worn over them; nothing else.
    void ApplySlots(const std::string& look, const std::vector<AvatarSlot>& slots);

    static AvatarView& InFrame(Box& row);  // of a list: head and shoulders

    // From now on it is the local player's own avatar, whatever that becomes.
    void SetBindToLocalPlayer();

    void OnCreate() override;

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void ShowOwn();
    void RequestSelfAvatar();

    Ref<Figure> _figure;
};
