#pragma once
// The numbers over one unit or thing. They follow it, and those of one moment stand one above the other. They begin
// one after the other; a later blow sweeps away what is left of an earlier one, but not a heal, which grows instead and
// keeps its place.

#include <deque>
#include <vector>

#include "actors/DamagePopup.h"

class DamagePopupStack : public Component {
public:
    static DamagePopupStack& GetOrCreate(Node& host);

    // What hangs over it: numbers rise from its upper edge. Without it, from above the host's head.
    void SetAnchor(const WorldCanvas* anchor);

    void Enqueue(float value, DamagePopupType type);
    void EnqueueMerged(float heal);  // into the heal that shows already

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    struct PopupRequest {
        float value;
        DamagePopupType type;
        int slot;
        float jitterX;
    };

    void FollowAnchor();
    float Aside() const;
    void ClearActive();
    DamagePopup* ActiveHeal() const;
    DamagePopup& FreePopup();

    Ref<Node> _root;
    Ref<const WorldCanvas> _anchor;
    std::vector<Ref<DamagePopup>> _popups;
    float _healTotal = 0;
    int _healSlot = 0;

    std::deque<PopupRequest> _queue;
    double _lastSpawn = -999;
    uint64_t _groupFrame = 0;
    int _groupSlot = 0;
    float _groupJitter = 0;
};
