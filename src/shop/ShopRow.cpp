/*
 * Builds one row of a shop list, with a picture, words and a buy button, and returns the parts for
 * the caller to fill. Picture, title, description and price start out empty.
 */
#include "shop/ShopRow.h"

ShopRow ShopRow::In(Box& list, Sizes sizes) {
    constexpr float ButtonEdges = 32;
    auto& row = list.Row({.frame = "ui/page", .padding = All(20), .gap = 20});
    auto& cell =
        row.Layers({.frame = "ui/cell/common", .padding = Insets{}, .width = sizes.cell, .height = sizes.cell});
    // A picture smaller than its cell leaves an even edge: 128 in a cell of 160 leaves 16 on each
    // side.
    auto& icon = cell.Add<Image>({.at = At::Centre, .width = sizes.picture, .height = sizes.picture}, nullptr,
                                 ImageOptions{.fits = true});
    auto& words = row.Column({.gap = 12, .width = Fill});
    auto& title = words.Heading({}, {.minSize = TextSize::Normal, .lines = 1, .width = Fill});
    auto& about = words.Text({.colour = Palette::Quiet, .lines = 3});
    auto& buy = row.Button(
        {}, {.frame = "ui/button/green", .commits = true, .once = true, .width = sizes.button, .height = 112});
    // Narrower than the button by ButtonEdges and centred: a button of 240 gives the price 208,
    // with 16 free on each side.
    auto& price = buy.Text({.colour = Palette::OnDark,
                            .minSize = TextSize::Small,
                            .bold = true,
                            .align = Align::Centre,
                            .markup = true,
                            .lines = 1,
                            .at = At::Centre,
                            .width = sizes.button - ButtonEdges,
                            .margin = {.bottom = 12}});
    return {icon, title, about, buy, price};
}
