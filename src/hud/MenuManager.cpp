/*
 * Builds a column of rows at the right edge and slides it in and out. A row closes the menu and
 * opens its panel or web page in the same press, without waiting for the slide. Close only starts
 * the way out; the panel really closes at the end of SlideOut. The button that opens the menu
 * fades out on enabling and returns on disabling.
 */
#include "hud/MenuManager.h"

#include "engine/Device.h"
#include "engine/Widgets.h"
#include "session/EnvironmentConfig.h"
#include "ui/CloseOnOutsideClick.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"

// Without a browser the address is all that is seen of it.
static void OpenPage(const std::string& address) {
    Device::OpenAddress(address);
    Notify(L10n::Format("msg.page.opened", Literal(address).escaped));
}

void MenuManager::OnBuild() {
    Box& screen = node.Add<Box>(Box::Flow::Screen);
    screen.SetAt(At::Everywhere);
    node.Add<CloseOnOutsideClick>().fadeOutDuration = 0;  // it slides
    _verticalMenu = screen.Column(
        {.frame = "ui/hud", .padding = All(16), .gap = 8, .at = At::Right, .width = 440, .name = "verticalMenu"});
    _verticalMenu->solid = true;
    const auto addPanel = [this](const std::string& name) {
        // A panel the directory doesn't have gets no row, so a name may stand in the list without
        // its panel.
        if (PanelDirectory::Has(name)) AddRow(name, [name] { PanelDirectory::Open(name); });
    };
    const auto addPage = [this](const std::string& name, const std::string& address) {
        // An empty address leaves the row out. The lambda keeps its own copy of the address, as it
        // is called long after OnBuild has returned.
        if (!address.empty()) AddRow(name, [address] { OpenPage(EnvironmentConfig::Instance().PageUrl(address)); });
    };
    for (const char* panel : {"shop", "market", "leaderboard", "autoFarm", "giftcode", "setting"}) addPanel(panel);
    addPage("socialPage", EnvironmentConfig::Instance().socialPageUrl);
    addPage("community", EnvironmentConfig::Instance().communityUrl);
    addPanel("logout");
}

void MenuManager::AddRow(const std::string& name, std::function<void()> open) {
    auto click = [this, open = std::move(open)] {
        Close();
        open();
    };
    auto& row =
        _verticalMenu
            ->Button(click, {.frame = "ui/hud_button", .commits = true, .width = Fill, .height = 108, .name = name})
            .Row({.gap = 16});
    // The name picks the picture as well as the text: "shop" needs Icons/Menu/shop and the key
    // ui.menu.shop.
    row.Image("Icons/Menu/" + name, {.width = 104, .height = 96});
    row.Text("ui.menu." + name, {.minSize = TextSize::Small, .lines = 1, .width = Fill});
}

void MenuManager::OnEnable() {
    ShowButton(false);
    Run(SlideIn());
}

// Tied to disabling rather than to Close, so the button comes back however the panel was switched
// off.
void MenuManager::OnDisable() { ShowButton(true); }

void MenuManager::ShowButton(bool shown) {
    if (!openMenuButton) return;
    FadeTo(*openMenuButton, shown ? 1 : 0, buttonFadeDuration, {.realTime = true});
}

// A press while it slides changes nothing, and one that closes it doesn't open it again, even on its own button.
void MenuManager::Close() {
    if (!IsOpen()) return;
    if (openMenuButton) openMenuButton->node.Get<Button>()->ForgetPress();
    if (!_isAnimating) Run(SlideOut());
}

Task<> MenuManager::SlideIn() {
    // Held until the coroutine ends, which keeps Close from starting a second slide against this
    // one.
    const auto animating = _isAnimating.Take();
    // Starts a full width to the right, outside the screen, and moves to offset zero, its place in
    // the layout.
    _verticalMenu->offset = {_verticalMenu->Size().x, 0};
    co_await MoveTo(*_verticalMenu, {}, slideDuration, {.ease = Ease::OutCubic, .realTime = true});
}

Task<> MenuManager::SlideOut() {
    const auto animating = _isAnimating.Take();
    const Vec2 outside{_verticalMenu->Size().x, 0};
    co_await MoveTo(*_verticalMenu, outside, slideDuration, {.ease = Ease::InCubic, .realTime = true});
    // The base's method by name: our own Close would find _isAnimating still taken and leave the
    // panel open.
    UIPanelBase::Close();
}
