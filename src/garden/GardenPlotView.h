#pragma once
// One plot of the garden, as it looks: the bed with its plant, how far that is, what it is worth, and what a cross will
// add to it. A tap anywhere on it counts.

#include "engine/Button.h"
#include "garden/Garden.h"

class GardenPlotView : public Button {
public:
    static constexpr float Width = 144, Height = 192;

    explicit GardenPlotView(std::function<void()> onClick);

    void Show(const Garden& garden, int place, int64_t now);
    GardenStage Stage() const { return _stage; }
    bool IsThirsty() const { return _isThirsty; }

    void OnCreate() override;
    void OnFrame() override;

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void ShowPlant(std::string_view name);
    void ShowTimer(const GardenPlotData& plot, int64_t now);
    void ShowBonus(const GardenBonus& bonus);

    GardenStage _stage = GardenStage::EMPTY;
    bool _isThirsty = false, _isWet = false;
    float _progress = 0;
    std::string _plantName;
    std::vector<const Sprite*> _plant;  // as it sways
    float _phase = 0;                   // no two plants sway alike

    Ref<::Text> _worth, _timer, _bonus;
};
