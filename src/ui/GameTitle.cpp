/*
 * Builds a centred column at the top of the given screen, with the crest above the name and the
 * motto, and keeps references to both texts for whoever made it.
 */
#include "ui/GameTitle.h"

GameTitle::GameTitle(Box& screen) {
    Box& head = screen.Column({.gap = 0, .align = Align::Centre, .at = At::Top, .width = Fit, .margin = {.top = 24}});
    head.Image("ui/crest");
    // This is a key and not the finished name: the control looks its text up itself.
    name = head.Text("game.name", {.colour = Palette::LightGold,
                                   .lowerColour = Palette::Gold,
                                   .size = TextSize::Large,
                                   .bold = true,
                                   .align = Align::Centre,
                                   .outline = Palette::Ink,
                                   .shadow = Palette::DarkRed});
    motto = head.Text("game.motto", {.colour = Palette::Paper, .align = Align::Centre, .outline = Palette::Ink});
}
