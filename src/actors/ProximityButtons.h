#pragma once
// What someone or something on the map offers to who stands near: a button for each panel, below the feet of both. They
// lie on the screen, where fingers reach them, and give way to panels like the rest of the HUD.

#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Node.h"

class Box;

class ProximityButtons : public Component {
public:
    explicit ProximityButtons(const std::vector<std::string>& panels);  // one that does not exist is not offered

    void Show(bool shown = true);
    static bool LieIn(const Rect& onScreen);  // anybody's

    void OnEnable() override { _all.push_back(this); }
    void OnFrame() override;
    void OnDisable() override {
        Show(false);
        std::erase(_all, this);
    }

private:
    void Build();
    bool IsShown() const;
    Rect Area() const;

    std::vector<std::string> _offers;
    Ref<Box> _buttons;  // once they were needed

    static inline std::vector<ProximityButtons*> _all;
};
