// Settings, the account and the name: what is asked of the services, and what holds when an answer comes late.

#include <gtest/gtest.h>

#include "ReadsNotices.h"
#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "hud/RenamePanelUI.h"
#include "hud/SettingController.h"
#include "items/PlayerCurrencyManager.h"
#include "session/Bootstrap.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"
#include "ui/SoundManager.h"

namespace {

// The tests here drive the settings and rename panels as a player would, pressing and typing into
// widgets by name, and then look at what was asked and what is shown. Requests end in the scripted
// http, whose answers are set by path before the press that asks for them. Room messages end in
// the scripted server, and the last message to the player is read from notice. Between Hold and
// Release answers are kept back, so that a test can close, reopen or press again while one is
// pending. Language, volumes, credentials and player data are reached through static calls, so the
// fixture sets the player and language itself.
struct Account : testing::Test, ReadsNotices {
    App app;
    ScriptedRoom server;
    ScriptedHttp& http = server.http;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    SettingController& settings = canvas.node.AddChild("settings", false).Add<SettingController>();
    RenamePanelUI& rename = canvas.node.AddChild("rename", false).Add<RenamePanelUI>();

    Account() {
        // An empty scene is enough: the deletion tests only ask whether Login has become the
        // current one.
        Scenes::Define({"Login", {}, [](Node&) {}});
        NetworkSender::SetRoom(server.Join());
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "ann";
        // One less than the price of 100 that holds once renameCount is 1, so a paid rename fails
        // by a single diamond.
        player.red_diamond = 99;
        GameManager::SetPlayerData(player);
        // Comes last, so that CountAsked and http.requests see only what the test itself causes.
        http.requests.clear();
    }
    // This body runs before the members are destroyed, so the sender lets go of the room while the
    // server still exists.
    ~Account() override { NetworkSender::SetRoom(nullptr); }

    // Canvas::Find gives null for a name that is not shown, and that is not checked here: a test
    // must first bring up the widget it wants.
    template <class T>
    static T& Get(std::string_view name) {
        return *Canvas::Find(name)->node.GetAbove<T>();
    }
    static void Press(std::string_view name) { Get<Button>(name).Click(); }
    static void Type(std::string_view name, std::string_view text) { Get<Input>(name).Set(text); }
    // Only the ending is compared, so whatever stands before the path in the url does not matter.
    int CountAsked(std::string_view ending) const {
        return int(std::ranges::count_if(http.requests, [&](auto& request) { return request.url.ends_with(ending); }));
    }
};

// ---- settings

TEST_F(Account, SettingsShowWhatCountsAndSaveIt) {
    // 0.25, 0.5 and 0.75 are exact in binary, which lets the volumes be compared without a
    // tolerance.
    SoundManager::SetSoundVolume(0.25f);
    SoundManager::SetMusicVolume(0.5f);
    settings.Open();
    EXPECT_EQ(Get<Slider>("soundVolume").Value(), 0.25f);
    // Only the music is moved. The message must still carry the sound volume of 0.25, since all
    // three settings are sent together.
    Get<Slider>("musicVolume").Set(0.75f);
    Press("vi");
    Press("save");
    EXPECT_EQ(L10n::CurrentLanguage(), "vi");
    EXPECT_EQ(SoundManager::GetMusicVolume(), 0.75f);
    EXPECT_EQ(server.Sent("save_player_setting")["settings"],
              Value::Map({{"language", "vi"}, {"soundVolume", 0.25f}, {"musicVolume", 0.75f}}));
    EXPECT_EQ(Canvas::Find("title")->node.GetBelow<Text>()->ShownText(), "Cài đặt") << "what is open follows";

    // The server has the last word.
    const Value kept = Value::Map({{"language", "en"}, {"soundVolume", 1}, {"musicVolume", 0.75f}});
    // The answer differs from what was sent: "en" instead of "vi" and a sound volume of 1 instead
    // of 0.25. Both the open slider and the language must follow it.
    Bootstrap::HandleSavePlayerSettingResultRaw(Fields(Value::Map({{"success", true}, {"settings", kept}})));
    // The key is looked up after the language has gone back to English, so the notice must be in
    // that language too.
    EXPECT_EQ(notice, L10n::Get("setting.saved"));
    EXPECT_EQ(Get<Slider>("soundVolume").Value(), 1);
    EXPECT_EQ(L10n::CurrentLanguage(), "en");
}

// Starts on the open account page, with every step under /settings/ listed here succeeding. A test
// that wants another outcome replaces the answer before pressing the button that asks.
struct AccountPage : Account {
    AccountPage() {
        http.answers["/account/info"] = {200, R"({"username":"ann"})"};
        for (const char* path : {"verify-current-password", "change-password", "send-email-verify-code"})
            http.answers[std::string("/settings/") + path] = {200, R"({"success":true})"};
        settings.Open();
        Press("account");
        // Something to lose: a changed password must replace it, and a deleted account must clear
        // it.
        LocalSettingsCache::SaveCredentials("ann", "secret1");
    }
};

TEST_F(AccountPage, ANewPasswordIsCheckedAndRemembered) {
    Type("currentPassword", "secret1");
    // The accepted current password brings up the two fields for the new one, which the loop below
    // types into.
    Press("changePassword");
    const std::pair<const char*, const char*> faults[] = {{"", "auth.password.fields_required"},
                                                          {"12345", "login.register.password_too_short"},
                                                          {"123456789012345678901", "login.register.password_too_long"},
                                                          {"12 3456", "login.register.password_no_spaces"},
                                                          {"secret1", "auth.password.same_as_current"}};
    // Both fields get the same text, so a mismatch is never the reason. Five characters are too
    // few and 21 too many, while "12 3456" has seven and fails only for its space.
    for (const auto& [password, key] : faults) {
        Type("newPassword", password);
        Type("newPasswordAgain", password);
        Press("confirmPassword");
        EXPECT_EQ(notice, L10n::Get(key));
    }
    // All five faults were found before anything was sent.
    EXPECT_EQ(CountAsked("/change-password"), 0);
    Type("newPassword", "secret2");
    Type("newPasswordAgain", "secret2");
    Press("confirmPassword");
    EXPECT_EQ(notice, L10n::Get("auth.password.change_success"));
    EXPECT_EQ(LocalSettingsCache::Password(), "secret2");
    EXPECT_EQ(Canvas::Find("newPassword"), nullptr);
}

TEST_F(AccountPage, ALateAnswerOpensNothing) {
    // From here until Release nothing is answered: the password check, the code and the reopened
    // page's question about the account are all pending together.
    http.Hold();
    Type("currentPassword", "secret1");
    Type("email", "ann@example.org");
    Press("changePassword");
    Press("send_code");
    // The answers now belong to a page that was left. They may free its buttons and give a notice,
    // but must not open the next step or overwrite what is typed after reopening.
    settings.Close();
    settings.Open();
    Press("account");
    EXPECT_FALSE(Get<Button>("changePassword").Reacts()) << "the first request is still on its way";
    Type("email", "eve@example.org");
    http.Release();
    EXPECT_EQ(Get<Input>("email").Value(), "eve@example.org") << "what is known of the account comes late, too";
    EXPECT_TRUE(Get<Button>("changePassword").Reacts());
    EXPECT_EQ(Canvas::Find("newPassword"), nullptr);
    EXPECT_EQ(Canvas::Find("emailCode"), nullptr);
    EXPECT_EQ(notice, L10n::Get("auth.email.code_sent"));
}

TEST_F(AccountPage, DeletionWantsTheExactName) {
    Press("deleteAccount");
    // Empty, differing in case, and incomplete: none of them offers the button. Spaces around the
    // name are forgiven, as " ann " below is sent as "ann".
    for (const char* name : {"", "Ann", "an"}) {
        Type("accountName", name);
        EXPECT_EQ(Canvas::Find("acceptDelete"), nullptr) << name;
    }
    http.answers["/account"] = {400, R"({"messageKey":"rename.error.taken"})"};
    Type("accountName", " ann ");
    Press("acceptDelete");
    EXPECT_EQ(http.requests.back().body, R"({"confirmUsername":"ann"})");
    EXPECT_TRUE(LocalSettingsCache::HasCachedCredentials()) << "it was refused";
    // Without a messageKey the server's own words are shown as they are.
    http.answers["/account"] = {400, R"({"message":"You lead a clan."})"};
    Press("acceptDelete");
    EXPECT_EQ(Get<Text>("deleteError").ShownText(), "You lead a clan.");

    http.answers["/account"] = {200, R"({"message":"Farewell."})"};
    Press("acceptDelete");
    EXPECT_EQ(notice, L10n::Get("delete.account.success"));
    EXPECT_FALSE(LocalSettingsCache::HasCachedCredentials());
    // The change of scene takes effect in a turn of the loop, not within the press.
    app.Turn();
    EXPECT_EQ(Scenes::Current(), "Login");
}

TEST_F(AccountPage, AnAddressConfirmedBeforeIsShownAsConfirmed) {
    // No code has to be typed in this case: the address goes straight to the confirmed state.
    http.answers["/settings/send-email-verify-code"] = {200, R"({"alreadyVerified":true})"};
    Type("email", "ann@example.org");
    Press("send_code");
    EXPECT_EQ(Get<Text>("verifiedEmail").ShownText(), "ann@example.org");
}

TEST_F(AccountPage, ARefusalForAnUnknownReasonIsToldInPlainWords) {
    // There is no text for this key, so the general refusal must be shown instead of the key
    // itself.
    http.answers["/settings/verify-current-password"] = {401, R"({"messageKey":"auth.nobody.wrote.this"})"};
    Type("currentPassword", "secret1");
    Press("changePassword");
    EXPECT_EQ(notice, L10n::Get("account.refused"));
}

// Another try would be refused: a code counts once, and the old password is none any more.
TEST_F(AccountPage, WhatWasDoneCountsThoughItsAnswerIsLost) {
    Type("currentPassword", "secret1");
    Press("changePassword");
    Type("newPassword", "secret2");
    Type("newPasswordAgain", "secret2");
    // Status 0 with an empty body stands for an answer that never came. The new password is
    // remembered even so.
    http.answers["/settings/change-password"] = {0, ""};
    Press("confirmPassword");
    EXPECT_EQ(LocalSettingsCache::Password(), "secret2");

    Type("email", "ann@example.org");
    Press("send_code");
    Type("emailCode", "123456");
    // /account/info does not call the address verified yet, so this refusal is believed.
    http.answers["/settings/verify-email-code"] = {400, R"({"messageKey":"auth.email.code_invalid"})"};
    Press("confirmCode");
    EXPECT_EQ(notice, L10n::Get("auth.email.code_invalid"));
    // The code is refused just as before, but the account now says emailVerified, which shows that
    // an earlier try got through. That outweighs the refusal.
    http.answers["/account/info"] = {200, R"({"username":"ann","emailVerified":true})"};
    Press("confirmCode");
    EXPECT_EQ(Get<Text>("verifiedEmail").ShownText(), "ann@example.org");

    Press("deleteAccount");
    Type("accountName", "ann");
    // /account/info still answers 200 for ann, so the lost answer does not count as a deletion and
    // the credentials stay.
    http.answers["/account"] = {0, ""};
    Press("acceptDelete");
    EXPECT_TRUE(LocalSettingsCache::HasCachedCredentials()) << "it still exists";
    // Now the account is no longer recognised, so the same lost answer counts as done.
    http.answers["/account/info"] = {401, "{}"};
    Press("acceptDelete");
    EXPECT_FALSE(LocalSettingsCache::HasCachedCredentials());
    app.Turn();
    EXPECT_EQ(Scenes::Current(), "Login");
}

// ---- the name

TEST_F(Account, NobodyRenamesBeforeThePriceIsKnown) {
    // No answer for /account/info is scripted yet, so the price stays unknown and the button does
    // not react even to a good name.
    rename.Open();
    Type("newName", "Bob");
    EXPECT_FALSE(Get<Button>("change").Reacts());
    EXPECT_EQ(notice, L10n::Get("rename.error.generic"));
    http.answers["/account/info"] = {200, R"({"username":"ann","renameCount":1})"};
    app.TurnFor(4);  // it asks again
    // The price is now known to be 100 and ann has 99, so she is turned away before a request is
    // sent.
    Press("change");
    EXPECT_EQ(notice, L10n::Get("rename.error.not_enough_red_diamond"));
    EXPECT_EQ(CountAsked("/rename"), 0);
}

TEST_F(Account, AfterALostAnswerThePriceIsAskedForAnew) {
    // A renameCount of 0 makes the next rename free.
    http.answers["/account/info"] = {200, R"({"username":"ann","renameCount":0})"};
    http.answers["/rename"] = {502, ""};
    rename.Open();
    EXPECT_TRUE(rename.IsNextRenameFree());
    Type("newName", "Bob");
    // Set before the press, as if the server had renamed her and only the answer to /rename had
    // failed. The panel asks for the account again, finds "Bob" there and takes the new price from
    // renameCount 1.
    http.answers["/account/info"] = {200, R"({"username":"ann","displayName":"Bob","renameCount":1})"};
    Press("change");
    EXPECT_EQ(rename.CurrentCost(), 100);
    EXPECT_EQ(GameManager::PlayerData()->displayName, "Bob") << "it was done all the same";
    EXPECT_EQ(notice, L10n::Get("rename.success"));
}

TEST_F(Account, ARenameGoesThroughAndIsPaidOnce) {
    GameManager::PlayerData()->red_diamond = 250;
    http.answers["/account/info"] = {200, R"({"username":"ann","renameCount":1})"};
    http.answers["/rename"] = {
        200, R"({"success":true,"displayName":"Bob","renameCount":2,"redDiamond":150,"costPaid":100})"};
    rename.Open();
    Type("newName", "B-o b!");
    Press("change");
    EXPECT_EQ(notice, L10n::Get("rename.error.invalid_chars"));
    Type("newName", " Bob ");
    http.Hold();
    // The request stays pending while the panel is closed and reopened. The second press must not
    // send another, or the rename could be paid twice.
    Press("change");
    rename.Close();
    rename.Open();
    Type("newName", "Bob");
    Press("change");
    EXPECT_EQ(CountAsked("/rename"), 1);
    http.Release();
    EXPECT_EQ(GameManager::PlayerData()->displayName, "Bob");
    EXPECT_EQ(PlayerCurrencyManager::Balance(CurrencyType::red_diamond), 150);
    EXPECT_EQ(rename.CurrentCost(), 100);
    EXPECT_TRUE(Get<Button>("change").Reacts());

    // redDiamond is left out this time, so the balance has to be worked out from costPaid: 150 -
    // 100 = 50.
    http.answers["/rename"] = {200, R"({"success":true,"displayName":"Bobby","renameCount":3,"costPaid":100})"};
    Type("newName", "Bobby");
    Press("change");
    EXPECT_EQ(PlayerCurrencyManager::Balance(CurrencyType::red_diamond), 50) << "what is left was not told";
}

}  // namespace
