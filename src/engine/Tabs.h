#pragma once
// A row of tabs with a marker that slides to the chosen one.

#include "engine/Box.h"
#include "engine/Tween.h"

class Tabs : public Box {
public:
    Tabs(std::vector<Label> names, std::function<void(int)> onChange, const TabsOptions& options = {});

    int Selected() const { return _selected; }
    void Select(int tab);  // tells onChange when it is another
    void SelectSilently(int tab);
    void Lock(int tab, bool isLocked);  // grey, and not to be chosen
    std::function<void(int)> onChange;

    // This element is shown while that tab is chosen, and hidden otherwise.
    void Shows(int tab, Element& page);

    void OnCreate() override;

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    struct Tab {
        Ref<::Button> button;
        Ref<::Text> text;
        std::vector<Ref<Element>> pages;
    };
    void Refresh();

    std::vector<Label> _names;
    std::vector<Tab> _tabs;
    int _selected, _before = 0;
    float _slid = 1;  // how far the marker has come from the one before
};
