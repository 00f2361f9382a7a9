// Redeeming a gift code, from the typing to the list of rewards.

#include "hud/GiftcodeController.h"

#include <gtest/gtest.h>

#include "Answering.h"
#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Rankings.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

namespace {

// Works the gift code panel through its own field and button, against a scripted room that records
// what is sent. A test types a code, clicks and then calls Answer, which hands over a result and
// runs one turn so that the text can be read. The room goes to NetworkSender before the panel
// opens and is taken away in the destructor, since that setting is static and outlives the
// fixture.
struct GiftCode : testing::Test {
    App app;
    ScriptedRoom server;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    GiftcodeController& panel = canvas.node.AddChild("panel", false).Add<GiftcodeController>();

    GiftCode() {
        NetworkSender::SetRoom(server.Join());
        Loop::Root().AddChild("AnswerWatch").Add<AnswerWatch>();
        L10n::LoadLanguage("en");
        panel.Open();
    }
    ~GiftCode() override { NetworkSender::SetRoom(nullptr); }

    static Input& Code() { return *Canvas::Find("code")->node.GetAbove<Input>(); }
    static Button& Redeem() { return *Canvas::Find("redeem")->node.GetAbove<Button>(); }
    static std::string Result() { return Canvas::Find("result")->ShownText(); }
    void Answer(bool success, const char* message, std::vector<GiftcodeRewardLine> rewards = {}) {
        AnswerWith("giftcode_result", NetworkEvents::OnGiftcodeResult, {success, message, "", std::move(rewards)});
        app.Turn();
    }
};

TEST_F(GiftCode, IsSentOnceAndTrimmedWhenItIsLongEnough) {
    // Without its spaces this is three characters, too few for the button to react; the four of
    // ab12 are enough.
    Code().Set(" ab1 ");
    EXPECT_FALSE(Redeem().Reacts());
    Code().Set(" ab12 ");
    Redeem().Click();
    // This click comes before any answer, so it must not send a second request.
    Redeem().Click();
    EXPECT_EQ(server.CountSent("redeem_giftcode"), 1);
    EXPECT_EQ(server.Sent("redeem_giftcode")["code"], Value("ab12"));
    Answer(false, "giftcode_used");
    EXPECT_EQ(Result(), "You have used this code already.");
    // The field keeps what was typed, spaces included; only the request was trimmed.
    EXPECT_EQ(Code().Value(), " ab12 ");
    EXPECT_TRUE(Redeem().Reacts());

    Redeem().Click();
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    EXPECT_TRUE(Redeem().Reacts()) << "no answer will come any more";
}

TEST_F(GiftCode, HasAWordForAnAnswerWithoutOne) {
    Code().Set("ab12");
    Redeem().Click();
    Answer(false, "");
    EXPECT_EQ(Result(), L10n::Get("msg.giftcode.failed"));
    Redeem().Click();
    Answer(true, "");
    EXPECT_EQ(Result(), L10n::Get("msg.giftcode.redeemed"));
}

TEST_F(GiftCode, NamesEveryReward) {
    Code().Set("ab12");
    Redeem().Click();
    // The kind "new" is unknown to the panel, so its line falls back to the bare id: thing ×3.
    Answer(
        true, "",
        {{"currency", "gold", 500, 0}, {"skin", "weapon", 1, 2}, {"mount_pair", "wolf", 1, 0}, {"new", "thing", 3, 0}});
    EXPECT_EQ(Result(),
              L10n::Get("msg.giftcode.success") + " Gold ×500, Sword (set 2) ×1, Grey Wolf pair ×1, thing ×3");
}

}  // namespace
