/*
 * Shows one won skin in a window: its picture, its type and how far it is evolved. OnBuild makes
 * the widgets and Show fills them, whether a caller passes a skin directly or the network event
 * brings one. A failed opening shows no window here but a message with the server's reason.
 */
#include "shop/SkinBoxResultPopup.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "protocol/Cosmetics.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/PromptManager.h"

void SkinBoxResultPopup::OnCreate() {
    Listen(NetworkEvents::OnOpenSkinBoxResult, &SkinBoxResultPopup::HandleOpenSkinBoxResult);
}

void SkinBoxResultPopup::OnBuild() {
    auto& box = Window(*this, "ui.shop.won_skin", {.closes = false, .width = 680, .name = "wonSkinPanel"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(36), .gap = 20, .align = Align::Centre});
    auto& cell = page.Layers({.frame = "ui/cell/common", .padding = Insets{}, .width = 304, .height = 304});
    _skinIcon = cell.Add<Image>({.at = At::Centre, .width = 288, .height = 288}, nullptr, ImageOptions{.fits = true});
    _skinTypeText = page.Heading({}, {.align = Align::Centre, .lines = 1, .width = Fill, .name = "skinType"});
    _evolvedText = page.Row({.frame = "ui/strip", .width = Fit}).Text({.width = Fit, .name = "skinEvolved"});
    box.Button("ui.common.ok", [this] { Close(); }, {.width = 320, .name = "closeWonSkin"});
}

// By two levels each.
static Colour EvolvedColour(int evolved) {
    constexpr Colour colours[] = {White, Colour::Hex(0x33cc33), Colour::Hex(0x9933cc), Colour::Hex(0xff8000),
                                  Colour::Hex(0xe61a1a)};
    // Integer division gives two levels one colour: 5 / 2 = 2 is the purple, while 10 / 2 = 5 is
    // held at 4, the last colour. The clamp keeps a level outside 0 to 9 from reading beyond the
    // table.
    return colours[std::clamp(evolved / 2, 0, 4)];
}

void SkinBoxResultPopup::Show(const PlayerSkinData& skin) {
    Open();
    _skinTypeText->Set(Literal(Names::Item(skin.skinType)));
    _evolvedText->Set(Literal(Filled("{0}: {1}", L10n::Get("ui.shop.evolved"), skin.evolved)));
    _evolvedText->SetColour(EvolvedColour(skin.evolved));
    _skinIcon->Set(IconLoader::LoadItemIconByType(skin.skinType, skin.evolved));
}

// A success without a skin was a building's new look, of which a notice tells.
void SkinBoxResultPopup::HandleOpenSkinBoxResult(bool success, const std::string& message, const PlayerSkinData* skin) {
    // A success with a null skin meets neither condition, so nothing is shown.
    if (success && skin) Show(*skin);
    if (!success)
        PromptManager::ShowMessage("ui.shop.failed",
                                   Literal(L10n::GetServerMsg("msg", message, "msg.shop.failed_open_box")));
}
