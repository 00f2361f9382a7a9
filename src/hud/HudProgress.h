#pragma once
// One bar for all that takes time, over the quick bar. Of several things at once it shows the one that matters most.
//
//     HudProgress::Show(HudProgress::PickingUp, text, elapsed / whole);  // in every frame
//     HudProgress::Hide(HudProgress::PickingUp);

#include <array>
#include <string>

#include "engine/Singleton.h"

class Bar;
class Box;
class Text;

class HudProgress : public MonoSingleton<HudProgress> {
public:
    enum Work : uint8_t { Drinking, PickingUp, Catching, Count };  // the first ones go before the others

    // Without a HUD nothing happens.
    static void Show(Work work, std::string text, float progress);
    static void Hide(Work work);

protected:
    void OnSingletonAwake() override;

private:
    void Refresh();

    struct Shown {
        bool runs = false;
        std::string text;
        float progress = 0;
    };
    std::array<Shown, Count> _works;
    Ref<Box> _frame;
    Ref<Text> _text;
    Ref<Bar> _bar;
};
