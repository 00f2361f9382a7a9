#pragma once
// A figure in a panel that tries things on: the local player, bare until it is told what to wear. Nobody on the map
// sees it.
//
//     auto& preview = box.Add<OutfitPreviewCharacter>({.width = 400, .height = 480});
//     preview.PreviewItem("helmet", 3);

#include "hud/FigurePicture.h"

class OutfitPreviewCharacter : public FigurePicture {
public:
    void PreviewItem(const std::string& textureName, int evolved);
    void RemoveItem(const std::string& textureName);
    void ResetAllItems();
    void PreviewMount(const std::string& type, int evolved);
    void RemoveMount();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    Ref<PlayerBase> _character;
};
