#pragma once
// A pit of the arena, watched: the camera lies over it, and instead of the HUD there are the two fighters with their
// stats, the fight's clock, and the ways to the other pit, to the list of all fighters and back.

#include "engine/ScrollList.h"
#include "protocol/Arena.h"
#include "ui/UIPanelBase.h"

class StatRowUI;

class MountBattleBanner : public UIPanelBase {
public:
    void Watch(std::string_view pitKey);

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    struct BannerSide {
        Ref<Text> title;
        Ref<Box> page;
        Ref<StatRowUI> evo;
        Rows<Ref<StatRowUI>> lines;
    };
    void OnBuild() override;
    static BannerSide AddSide(Box& banner);
    void AddControls(Box& screen);
    void LookIntoPit();
    void ShowFighters();
    static void FillSide(BannerSide& side, const MountBattleFighter& fighter);
    std::string ClockText() const;

    std::string _pitKey{"west"};
    bool _isStale = false;  // others fight there now, or it has to tell them in another language
    BannerSide _left, _right;
    Ref<Text> _clock;
};
