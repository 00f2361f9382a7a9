// Input as scripts and players give it, and what the device refuses.

#include "engine/Device.h"

#include <gtest/gtest.h>

namespace {

using Phase = PointerSample::Phase;

std::string Phases() {
    std::string all;
    // The letters stand in the order of the enum's values, so a change there needs one here.
    for (auto& sample : Device::Pointers()) all += "DMUCW"[int(sample.phase)];
    return all;
}

TEST(DeviceInput, ArrivesOnceInOrderAndOnlyWhereItMakesSense) {
    Device device({.headless = true});
    Device::Inject(PointerSample{1, Phase::Down, {10, 20}, {}});
    Device::Inject(PointerSample{1, Phase::Move, {12, 20}, {}});
    Device::Inject(PointerSample{2, Phase::Up, {}, {}});
    // Typed before StartTyping, so it is dropped and not kept for later: the reading after that
    // has just two keys.
    Device::Inject(KeySample{.text = "nobody is typing"});
    EXPECT_TRUE(Device::ReadInput());
    EXPECT_EQ(Phases(), "DM") << "what never went down cannot go up";
    EXPECT_TRUE(Device::Keys().empty());

    Device::StartTyping({});
    Device::Inject(KeySample{.text = "Ngà"});
    Device::Inject(KeySample{.key = Key::Enter});
    // A reading replaces the one before, so the two pointer samples are not given again.
    Device::ReadInput();
    EXPECT_EQ(Phases(), "");
    ASSERT_EQ(Device::Keys().size(), 2u);
    EXPECT_EQ(Device::Keys()[0].text, "Ngà");
}

TEST(DeviceScreen, HasWholeArtPixelsOnEveryShape) {
    // Screen pixels to one art pixel need not be whole: 2400 / 600 is 4, but 400 / 250 is 1.6. The
    // size in art pixels is whole in each row.
    const struct {
        int width, height;
        Vec2 size;
    } screens[] = {{1080, 2400, {270, 600}}, {540, 1200, {270, 600}},
                   {1080, 1920, {302, 537}}, {1600, 2560, {318, 509}},
                   {1920, 1080, {782, 440}}, {400, 1600, {250, 1000}}};  // windows as wide and as narrow as no phone
    for (auto& screen : screens) {
        // One Device per screen: it is gone at the end of the round, before the next is made.
        Device device({.headless = true, .width = screen.width, .height = screen.height, .safeArea = {0, 90, 0, 0}});
        EXPECT_EQ(Device::Size(), screen.size) << screen.width << "x" << screen.height;
        EXPECT_GT(Device::SafeArea().top, 0);
    }
}

TEST(DeviceAddress, OpensWebAndStorePagesOnly) {
    Device device({.headless = true});
    EXPECT_TRUE(Device::OpenAddress("https://example.org/a?b=c"));
    EXPECT_TRUE(Device::OpenAddress("market://details?id=game"));
    // A permitted scheme is not enough: a blank inside, or nothing behind the colon, is refused as
    // well.
    for (auto* address :
         {"", "file:///etc/passwd", "javascript:alert(1)", "--help", "https://example.org/ x", "https:"})
        EXPECT_FALSE(Device::OpenAddress(address)) << address;
}

}  // namespace
