// The wardrobe: what is put on stays until it is gone, and every answer is about what was asked for.

#include "PanelTest.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Cosmetics.h"
#include "protocol/Market.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "shop/WardrobePanel.h"
#include "ui/DoubleClickHandler.h"

namespace {

// Plays the server's lists of skins and outfits into the Cosmetics cache, then works the wardrobe
// panel by presses and double taps. Assembling an outfit takes one skin of each type and 500 green
// diamonds. What the panel asks for is read from the scripted server, and the test itself delivers
// the result, so other news can be put before it.
struct Wardrobe : PanelTest {
    WardrobePanel& wardrobe = AddPanel<WardrobePanel>();

    static void TellSkins(std::vector<std::string> types) {
        std::vector<Value> skins;
        // The id is the skin's place in the list, since the size is read before the skin is added:
        // the first is s0. Sending a longer list with the same beginning therefore keeps the
        // earlier ids.
        for (const std::string& type : types)
            skins.push_back(Value::Map({{"id", "s" + std::to_string(skins.size())}, {"skinType", type}}));
        Cosmetics::HandlePlayerSkinsRaw(Fields(Value::Map({{"skins", Value::List(std::move(skins))}})));
    }
    static void TellOutfits(bool isActive, bool isListed) {
        const Value outfit =
            Value::Map({{"id", "o"}, {"name", "Oak"}, {"isActive", isActive}, {"isMarketListed", isListed}});
        Cosmetics::HandlePlayerOutfitsRaw(Fields(Value::Map({{"outfits", Value::List({outfit})}})));
    }
    // The first turn lets the panel show what has just arrived. Both taps then fall in the same
    // frame, so they are close enough for a double click. A failed ASSERT leaves only this helper,
    // and the test goes on.
    void TapTwice(const char* name) {
        app.Turn();
        ASSERT_TRUE(Canvas::Find(name)) << name;
        DoubleClickHandler& taps = *Canvas::Find(name)->node.Get<DoubleClickHandler>();
        taps.OnClick({}), taps.OnClick({});
        app.Turn();
    }
    void PutOnAll() {
        for (const char* type : SkinTypes) TapTwice((std::string("skin_") + type).c_str());
    }
};

TEST_F(Wardrobe, TakesWhatWasAssembledAndItsPriceOnce) {
    // One less than the price, so the outfit can be put together but not paid for.
    SetPurse(0, 499);
    // There are two armors, s0 and s2. The one put on is s2, so s0 must be left over at the end.
    TellSkins({"armor", "helmet", "armor", "cloak", "weapon", "boots"});
    wardrobe.Open();
    EXPECT_FALSE(Canvas::Find("assemble")->Reacts());
    PutOnAll();
    Press("assemble");
    EXPECT_FALSE(Canvas::Find("confirmAssembling")->Reacts());
    // Brings the purse to 499 + 101 = 600 while the confirmation is open, and its button reacts
    // without being opened again.
    PlayerCurrencyManager::AddDiamond(CurrencyType::green_diamond, 101);
    Press("confirmAssembling");
    const Value asked = server.Sent("assemble_outfit")["skinIds"];
    EXPECT_EQ(asked, Value::ListOf(std::vector<std::string>{"s1", "s2", "s3", "s4", "s5"}));

    LostAnswers::HandleMessage("assemble_outfit_result");
    Cosmetics::HandleAssembleOutfitResultRaw(Fields(Value::Map({{"success", true}})));
    // The result names no balance, so the panel's price is taken off here: 600 - 500 = 100.
    EXPECT_EQ(PlayerCurrencyManager::Balance(CurrencyType::green_diamond), 100);
    ASSERT_EQ(Cosmetics::CachedPlayerSkins()->size(), 1u);
    EXPECT_EQ(Cosmetics::CachedPlayerSkins()->front().id, "s0");
    EXPECT_FALSE(Canvas::Find("assemble")->Reacts());
    EXPECT_EQ(server.CountSent("load_player_skins"), 1) << "the server, not the cache";
}

TEST_F(Wardrobe, PaysNothingTwiceWhenTheBalanceCameBeforeTheAnswer) {
    SetPurse(0, 600);
    TellSkins({"helmet", "armor", "cloak", "weapon", "boots"});
    wardrobe.Open();
    PutOnAll();
    Press("assemble");
    Press("confirmAssembling");
    // The server's balance, with the price already off it, overtakes the result. The result must
    // then leave the 100 alone and not subtract 500 again.
    SetPurse(0, 100);
    NetworkEvents::OnPlayerDataLoaded();
    Cosmetics::HandleAssembleOutfitResultRaw(Fields(Value::Map({{"success", true}})));
    EXPECT_EQ(PlayerCurrencyManager::Balance(CurrencyType::green_diamond), 100);
}

TEST_F(Wardrobe, KeepsWhatIsPutOnWhileItIsOwned) {
    TellSkins({"helmet", "armor", "cloak", "weapon", "boots"});
    wardrobe.Open();
    PutOnAll();
    // A new list replaces the old one, but s0 to s4 are still in it, so what was put on stays on.
    TellSkins({"helmet", "armor", "cloak", "weapon", "boots", "boots"});
    EXPECT_TRUE(Canvas::Find("assemble")->Reacts());
    // Selling s0 takes away the helmet that was put on. The set has a gap, and assembling stops.
    Cosmetics::HandleSellSkinResultRaw(
        Fields(Value::Map({{"success", true}, {"skinId", "s0"}, {"priceAdded", 50}, {"newTotal", 650}})));
    EXPECT_FALSE(Canvas::Find("assemble")->Reacts());
}

TEST_F(Wardrobe, MarksAnOutfitOnlyWhenTheMarketHasAnswered) {
    TellOutfits(false, true);
    wardrobe.Open();
    Press("outfits");
    EXPECT_FALSE(Canvas::Find("sellOutfit"));
    // On a listed outfit this button takes it off the market, so it sends market_delist.
    Press("listOutfit");
    EXPECT_EQ(server.Sent("market_delist"), Value::Map({{"playerOutfitId", "o"}}));
    // A refusal leaves the outfit marked as listed, and the button can be pressed again. Only the
    // success below clears the mark and brings back the button for selling.
    AnswerWith("market_cancel_result", NetworkEvents::OnMarketCancelResult, false, "");
    EXPECT_TRUE(Cosmetics::CachedPlayerOutfits()->front().isMarketListed);
    Press("listOutfit");
    AnswerWith("market_cancel_result", NetworkEvents::OnMarketCancelResult, true, "");
    EXPECT_FALSE(Cosmetics::CachedPlayerOutfits()->front().isMarketListed);
    EXPECT_TRUE(Canvas::Find("sellOutfit"));
}

TEST_F(Wardrobe, ShowsAnActiveOutfitAsTheAvatar) {
    TellOutfits(true, false);
    wardrobe.Open();
    Press("outfits");
    EXPECT_FALSE(Canvas::Find("listOutfit"));
    // The outfit is active already, so this button makes it the avatar. Being active also keeps it
    // off the market, as the missing listOutfit shows.
    Press("activateOutfit");
    EXPECT_EQ(server.Sent("set_avatar"), Value::Map({{"outfitId", "o"}}));
}

}  // namespace
