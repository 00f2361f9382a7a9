#pragma once
// The skin that was in a box, wherever the box was opened.

#include "protocol/Cosmetics.h"
#include "ui/UIPanelBase.h"

class SkinBoxResultPopup : public UIPanelBase {
public:
    void OnCreate() override;
    void OnBuild() override;

    void Show(const PlayerSkinData& skin);

private:
    void HandleOpenSkinBoxResult(bool success, const std::string& message, const PlayerSkinData* skin);

    Ref<Text> _skinTypeText, _evolvedText;
    Ref<Image> _skinIcon;
};
