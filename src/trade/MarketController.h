/*
 * Declares the market's panel, which holds the open page, the number of pages and the widgets that
 * answers from the server rewrite. Opening it starts at page 1, and from then on the arrows, the
 * reload button and the answers drive it.
 */
#pragma once
// What other players sell, page by page, for red diamonds.

#include "engine/Widgets.h"
#include "protocol/Market.h"
#include "ui/UIPanelBase.h"

class AvatarView;
class MarketInfoPanel;

class MarketController : public UIPanelBase {
public:
    // Serves as the limit and offset of a request and as the divisor for the number of pages, so
    // these can't drift apart.
    static constexpr int PAGE_SIZE = 20;

    void OnBuild() override;
    void OnEnable() override;

    // ---- used nowhere else

    void ToggleMarket() { IsOpen() ? Close() : Open(); }

private:
    // The parts of one cell that change with its listing. BuildCell fills it once, and Setup
    // writes through it.
    struct MarketListItemUI {
        Ref<Button> button;
        Ref<Image> icon;
        Ref<AvatarView> outfit;
        Ref<Text> price;
    };

    void BuildHead(Box& box);
    void BuildNavigation(Box& box);
    static MarketListItemUI BuildCell(Box& grid);
    void Setup(MarketListItemUI& cell, const MarketListing& listing);

    void OpenPage(int page);
    void RequestCurrentPage();
    void ShowPageNumber();
    void HandleBrowseResult(const MarketBrowseResult& result);
    void HandleBuyResult(bool success);
    void UpdateRedDiamondText();

    // Both count from 1. An empty market still has one page and shows "1/1".
    int _currentPage = 1, _totalPages = 1;
    Rows<MarketListItemUI> _cells;
    Ref<Text> _countText, _redDiamondText, _pageText, _nothing;
    Ref<Button> _prevButton, _nextButton;
    Ref<MarketInfoPanel> _infoPanel;  // while a listing is looked at
};
