#pragma once
// A figure in a panel that tries things on: the local player, bare until it is told what to wear. Nobody on the map
// sees it, and nothing that happens there shows on it.
//
//     auto& preview = box.Add<OutfitPreviewCharacter>({.width = 400, .height = 480});
//     preview.PreviewItem("helmet", 3);

#include "engine/Element.h"

class PlayerBase;
struct PlayerItem;
struct PlayerMount;

class OutfitPreviewCharacter : public Element {
public:
    void PreviewItem(const std::string& textureName, int evolved);
    void ResetAllItems();

    // Any player, with all that is equipped of these things and nothing else.
    void ShowPlayer(const std::string& username, const std::vector<PlayerItem>& items,
                    const std::vector<PlayerMount>& mounts);

    void OnCreate() override;
    void OnFrame() override;

    // ---- used nowhere else

    void RemoveItem(const std::string& textureName, int evolved = 0);
    void PreviewMount(const std::string& type, int evolved);
    void RemoveMount();

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    Ref<PlayerBase> _character;
};
