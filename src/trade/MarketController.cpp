/*
 * Shows the market's listings in pages and keeps them current. OpenPage sets the page and
 * RequestCurrentPage asks the server for it; HandleBrowseResult takes the answer, corrects the
 * page if need be and fills the cells through Setup. A click on a cell opens a MarketInfoPanel,
 * where the purchase is made, and HandleBuyResult closes that and asks for the page again.
 * _currentPage and _totalPages link these steps.
 */
#include "trade/MarketController.h"

#include <algorithm>

#include "hud/AvatarSnapshotService.h"
#include "items/CellFrame.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Market.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "trade/MarketInfoPanel.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

void MarketController::OnBuild() {
    auto& box = Window(*this, "market.title", {.width = 1040, .name = "marketPanel"});
    BuildHead(box);
    _nothing = box.Text("market.empty", {.align = Align::Centre, .width = Fill});
    // BuildCell makes the empty cells; their content comes with each answer, from Setup.
    _cells.In(box.List({.columns = 4, .gap = 16, .height = 1444, .name = "listings"}), BuildCell);
    BuildNavigation(box);
}

static Button& AddTool(Box& row, const char* icon, const char* name, std::function<void()> onClick) {
    auto& button = row.Button(std::move(onClick), {.frame = "ui/avatar", .width = 104, .height = 104, .name = name});
    button.Image(icon, {.at = At::Centre});
    return button;
}

void MarketController::BuildHead(Box& box) {
    auto& head = box.Row({.gap = 16});
    AddTool(head, "Icons/Menu/refresh", "reload", [this] { RequestCurrentPage(); });
    _countText = head.Text({.lines = 2, .width = Fill, .name = "count"});
    auto& balance = head.Row({.frame = "ui/strip", .gap = 12, .width = Fit});
    balance.Image("Icons/Inline/red_diamond");
    _redDiamondText = balance.Text({.width = Fit, .name = "balance"});
    // The market closes before the shop opens.
    head.Button(Literal("+"),
                [this] {
                    Close();
                    PanelDirectory::Open("shop");
                },
                {.style = ButtonStyle::Green, .width = 104, .name = "moreDiamonds"});
}

void MarketController::BuildNavigation(Box& box) {
    auto& navigation = box.Row({.gap = 32, .width = Fit});
    // There is one arrow picture, which points right; the next line mirrors it for the way back.
    _prevButton = AddTool(navigation, "ui/arrow/right", "previous", [this] { OpenPage(_currentPage - 1); });
    _prevButton->node.GetBelow<Image>()->mirrored = true;
    _pageText = navigation.Text({.size = TextSize::Heading, .align = Align::Centre, .width = 200, .name = "page"});
    _nextButton = AddTool(navigation, "ui/arrow/right", "next", [this] { OpenPage(_currentPage + 1); });
}

// Each cell gets both an icon and an outfit view, for it isn't known yet what it will show. Setup
// fills the one that fits the listing.
MarketController::MarketListItemUI MarketController::BuildCell(Box& grid) {
    auto& cell = grid.Button({}, {.frame = "ui/cell/common", .width = 228, .height = 276});
    auto& icon = cell.Image("", {.at = At::Centre, .margin = {.bottom = 48}});
    auto& outfit = cell.Add<AvatarView>({.at = At::Top, .width = 204, .height = 208, .margin = {.top = 8}});
    auto& price = cell.Row({.gap = 8, .at = At::Bottom, .width = Fit, .margin = {.bottom = 12}});
    price.Image("Icons/Inline/red_diamond");
    return {cell, icon, outfit, price.Text({.outline = Palette::Ink, .width = Fit})};
}

// Writes everything in a cell that depends on its listing, so nothing of a former one is left when
// the cell is filled again.
void MarketController::Setup(MarketListItemUI& cell, const MarketListing& listing) {
    const BagEntry goods = MarketInfoPanel::GoodsOf(listing);
    const bool isOutfit = listing.type == "outfit";
    // GoodsOf gives an empty entry for an outfit, which then gets the common frame.
    cell.button->SetFace(goods ? CellFrame(goods) : "ui/cell/common");
    cell.button->node.name = "listing_" + listing.type;
    // The listing is captured by value, because the result it came from doesn't last until the
    // click.
    cell.button->onClick = [this, listing] { _infoPanel = MarketInfoPanel::Show(*this, listing); };
    cell.outfit->Show(isOutfit);
    if (isOutfit) AvatarSnapshotService::RenderOutfitInto(listing.outfitSlots, *cell.outfit);
    // LoadIcon gives null for an outfit, whose picture is drawn by the view above.
    cell.icon->Set(MarketInfoPanel::LoadIcon(listing));
    cell.price->Set(Literal(Grouped(listing.price)));
}

void MarketController::OnEnable() {
    Listen(NetworkEvents::OnMarketBrowseResult, &MarketController::HandleBrowseResult);
    Listen(NetworkEvents::OnMarketBuyResult, [this](bool success, auto&) { HandleBuyResult(success); });
    Listen(LostAnswers::OnGivenUp, [this] { RequestCurrentPage(); });
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &MarketController::UpdateRedDiamondText);
    UpdateRedDiamondText();
    // Until the first answer it isn't known whether the market is empty.
    _nothing->Hide();
    OpenPage(1);
}

void MarketController::UpdateRedDiamondText() {
    _redDiamondText->Set(Literal(Grouped(PlayerCurrencyManager::Balance(CurrencyType::red_diamond))));
}

// ---- pages

void MarketController::OpenPage(int page) {
    // The number isn't checked here. The arrows react only where there is a page to go to, and the
    // other callers pass 1 or the last page.
    _currentPage = page;
    RequestCurrentPage();
}

// Asked for once more if it doesn't come; after that the player can.
void MarketController::RequestCurrentPage() {
    // Pages count from 1 and the offset from 0: page 3 skips (3 - 1) * 20 = 40 listings. The page
    // is read when the request goes out, so a repeated one asks for the page that is open by then.
    const auto ask = [this] { NetworkSender::SendMarketBrowse("", PAGE_SIZE, (_currentPage - 1) * PAGE_SIZE); };
    ask();
    Later("answer", LostAnswers::PatienceSeconds, ask);
    // The number changes at once, before the listings do.
    ShowPageNumber();
}

void MarketController::ShowPageNumber() {
    _pageText->Set(Literal(Filled("{0}/{1}", _currentPage, _totalPages)));
    _prevButton->reacts = _currentPage > 1;
    _nextButton->reacts = _currentPage < _totalPages;
}

void MarketController::HandleBrowseResult(const MarketBrowseResult& result) {
    // An answer is here, so the repeated request isn't needed any more.
    CancelLater("answer");
    // Rounds up: 20 listings give 19 / 20 + 1 = 1 page and 21 give 20 / 20 + 1 = 2. With none, -1
    // / 20 is cut to 0, which leaves 1 page; a negative total counts as none.
    _totalPages = std::max(1, (std::max(result.total, 0) - 1) / PAGE_SIZE + 1);
    // The page is gone with the last thing on it.
    if (_currentPage > _totalPages) return OpenPage(_totalPages);
    // Shown again, for the number of pages may have changed since the request, and with it whether
    // the next arrow reacts.
    ShowPageNumber();
    _countText->Set(L10n::Format("market.btn.count", result.available, result.waiting));
    _nothing->Show(result.listings.empty());
    // Whose purchase was never answered may have bought it.
    if (_infoPanel && !std::ranges::count(result.listings, _infoPanel->ListingId(), &MarketListing::id))
        _infoPanel->Close();
    // Reached only when the page exists; otherwise the listings are left alone until the answer
    // for the last page comes.
    _cells.Show(result.listings,
                [this](MarketListItemUI& cell, const MarketListing& listing) { Setup(cell, listing); });
}

// What was bought comes with the lists of items, mounts and outfits. A refusal changes nothing.
void MarketController::HandleBuyResult(bool success) {
    if (!success) return;
    if (_infoPanel) _infoPanel->Close();
    // The purchase took a listing away, so later ones move up and the number of pages may shrink;
    // the answer settles both.
    RequestCurrentPage();
}
