/*
 * Fills a line of text with an error, plays a sound and, if asked, hides the line again after some
 * seconds.
 */
#include "ui/ServiceErrorDisplay.h"

#include "engine/Widgets.h"
#include "ui/SoundManager.h"

ServiceErrorDisplay& ServiceErrorDisplay::In(Box& box) {
    Text& text = box.Text({.colour = Palette::Error, .align = Align::Centre, .width = Fill, .name = "error"});
    text.Hide();
    return text.node.Add<ServiceErrorDisplay>();
}

void ServiceErrorDisplay::ShowError(const std::string& message, float autoDismissSeconds) {
    node.Get<Text>()->Set(Literal(message));
    node.SetActive(true);
    SoundManager::PlaySound("Error", 1, SoundManager::LoudSfxScale);
    // A timer left over from an earlier message would hide this one too soon.
    CancelLater("hide");
    if (autoDismissSeconds > 0) Later("hide", autoDismissSeconds, [this] { Hide(); });
}
