// Breeding: which pairs the server is asked for, and that its answer takes those, however late it comes.

#include "PanelTest.h"
#include "bag/UIInventoryItem.h"
#include "engine/Picture.h"
#include "mounts/BreedingController.h"
#include "protocol/Breeding.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"

namespace {

// Breeding is tested first as a rule and then as a panel: ValidateBreedingPair gets pairs of
// mounts directly, while the Breeding fixture picks a pair, presses the button and plays the
// server's answer. Mount builds the animals for both, with gender 1 for a male and 0 for a female,
// and as many stat lines as asked for. The panel tests follow one request through to its effect on
// the inventory and the purse. In between, the picks, the bag or the connection may change, and
// the answer must still be settled against the pair that was sent.
PlayerMount Mount(const char* id, int gender, int lines = 1, const char* type = "wolf") {
    PlayerMount mount;
    mount.id = id, mount.gender = gender;
    mount.mount.emplace().type = type;
    mount.ext_effect.resize(size_t(lines), {"Speed", 5});
    return mount;
}

TEST(BreedingPair, SaysWhyNot) {
    App app;
    struct Row {
        std::function<void(PlayerMount& father, PlayerMount& mother)> change;
        const char* reason;
    };
    // Each row changes one thing in a pair that is otherwise allowed, and names the reason
    // expected. "Wolf" and "wolf" are the same species. The row with the same id also makes the
    // genders equal, yet the id is the reason given, so that check goes first. In the last row 6 +
    // 7 = 13 lines exceed 12, while the untouched 5 + 7 = 12 still pass.
    const Row rows[] = {
        {[](auto&, auto&) {}, ""},
        {[](auto& father, auto&) { father.mount->type = "Wolf"; }, ""},
        {[](auto& father, auto& mother) { mother.id = father.id, mother.gender = father.gender; },
         "Không thể lai một con với chính nó."},
        {[](auto&, auto& mother) { mother.is_baby = true; }, "Thú B (wolf) còn là thú non."},
        {[](auto& father, auto&) { father.isMarketListed = true; }, "Thú đang đăng bán trên chợ không lai tạo được."},
        {[](auto& father, auto&) { father.mount->type = "horse"; }, "Khác loài: horse ≠ wolf."},
        {[](auto&, auto& mother) { mother.gender = 1; }, "Phải khác giới tính. Cả 2 đều là đực."},
        {[](auto& father, auto&) { father.ext_effect.resize(6); }, "Tổng dòng chỉ số 13 vượt trần 12 (6 + 7)."},
    };
    for (const Row& row : rows) {
        // Made anew for each row, so that no change carries over to the next.
        PlayerMount father = Mount("father", 1, 5), mother = Mount("mother", 0, 7);  // as many lines as may be
        row.change(father, mother);
        EXPECT_EQ(BreedingController::ValidateBreedingPair(&father, &mother), row.reason);
    }
}

struct Breeding : PanelTest {
    BreedingController& panel = AddPanel<BreedingController>();

    Breeding() {
        Sprites::Load("assets/sprites");  // what has no picture can't be picked
        // 1500 green and 50 red diamonds; the sums expected further down start from these.
        SetPurse(0, 1500, 50);
        NetworkEvents::OnLoadPlayerMount({Mount("father", 1), Mount("mother", 0)});
        panel.Open();
    }
    ~Breeding() override { Sprites::Unload(); }

    // page.wanted names the mount for the cell clicked next, so it is set before each click, and a
    // turn follows before the other cell's turn comes.
    void PickPair(const char* male = "father", const char* female = "mother") {
        for (const auto& [cell, mount] : {std::pair("pickMale", male), std::pair("pickFemale", female)}) {
            page.wanted = mount;
            Canvas::Find(cell)->node.Get<UIInventoryItem>()->OnClick({});
            app.Turn();
        }
    }
    // Clicks the button above the "action" node without asking whether it reacts, so a test can
    // also press when it should do nothing.
    static void Breed() { Canvas::Find("action")->node.GetAbove<::Button>()->Click(); }
    static bool CanBreed() { return Canvas::Find("action")->Reacts(); }
    static bool Has(const char* id) { return bool(InventoryController::Instance->FindMount(id)); }
    // Adds to the bag without loading the whole list again, so the mounts already there stay.
    static void Add(PlayerMount mount) { InventoryController::Instance->AddMountToInventory(std::move(mount)); }
};

// What the answer leaves out is what was asked for, not what is picked when it comes.
TEST_F(Breeding, AnAnswerTakesThePairThatWasSent) {
    PickPair();
    Breed();
    EXPECT_EQ(server.Sent("breeding")["mountAId"], Value("father"));
    EXPECT_EQ(server.Sent("breeding")["mountBId"], Value("mother"));

    PlayerMount better = Mount("better", 1);
    // One tier above "other", so this pair costs red diamonds and not green ones like the first.
    better.evolved = 1;
    Add(better);
    Add(Mount("other", 0));
    // The first request is still open while the panel is closed, opened again and given another
    // pair.
    panel.Close();
    panel.Open();
    PickPair("better", "other");
    EXPECT_EQ(Canvas::Find("price")->ShownText(), "20") << "red diamonds, for the tiers differ";

    // The answer names neither the parents nor the new purse. Both must come from the request:
    // father and mother go, and 1500 - 500 = 1000 green are left, while the red price now on show
    // is not charged.
    BreedingResultMessage born;
    born.success = born.isTwin = true;
    born.babyMount = Mount("baby", 0), born.babyMountTwin = Mount("twin", 1);
    AnswerWith("breeding_result", NetworkEvents::OnBreedingResult, born);
    app.Turn();
    EXPECT_TRUE(!Has("father") && !Has("mother") && Has("better") && Has("other") && Has("baby") && Has("twin"));
    EXPECT_EQ(GameManager::PlayerData()->green_diamond, 1000);
    EXPECT_EQ(GameManager::PlayerData()->red_diamond, 50);
    EXPECT_TRUE(CanBreed()) << "the next pair is still there";

    born = {};
    // With no request open, only the mount named in the answer goes; the pair picked at the moment
    // and the purse are left alone.
    born.success = true;  // nobody asked for that one
    born.deletedMountIds = {"twin"};
    AnswerWith("breeding_result", NetworkEvents::OnBreedingResult, born);
    app.Turn();
    EXPECT_TRUE(!Has("twin") && Has("better") && Has("other"));
    EXPECT_EQ(GameManager::PlayerData()->green_diamond, 1000);

    Breed();
    // The answer gives the green sum only, so the red price is taken off here: 50 - 20 = 30.
    born.newGreenDiamond = 1000;
    AnswerWith("breeding_result", NetworkEvents::OnBreedingResult, born);
    app.Turn();
    EXPECT_EQ(GameManager::PlayerData()->red_diamond, 30) << "the green ones are named, but the red ones have paid";
}

TEST_F(Breeding, APickHoldsOnlyWhileTheMountIsFree) {
    PlayerMount ridden = Mount("father", 1), listed = ridden, ofAnother = Mount("another", 1);
    ridden.isEquipped = listed.isMarketListed = true;
    // Three ways to lose the father: ridden, listed on the market, or no longer in the list
    // because only "another" came.
    for (const PlayerMount& now : {ridden, listed, ofAnother}) {
        // Brings back the free father, so that each round starts with a pair that can be picked.
        NetworkEvents::OnLoadPlayerMount({Mount("father", 1), Mount("mother", 0)});
        PickPair();
        EXPECT_TRUE(CanBreed());
        NetworkEvents::OnLoadPlayerMount({now, Mount("mother", 0)});
        EXPECT_FALSE(CanBreed());
    }
}

TEST_F(Breeding, ARefusalEmptiesBothCellsAndALostAnswerFreesThem) {
    PickPair();
    Breed();
    // The first request is still open, so this press must send nothing.
    Breed();
    EXPECT_EQ(server.CountSent("breeding"), 1);
    // The answer will not come any more, so the panel stops waiting for it and a pair can be
    // picked and sent again.
    NetworkEvents::OnRoomReconnected();
    app.Turn();
    PickPair();
    EXPECT_TRUE(CanBreed());
    Breed();
    AnswerWith("breeding_result", NetworkEvents::OnBreedingResult, {.message = "breed_unfit"});
    app.Turn();
    EXPECT_TRUE(Canvas::Find("error"));
    // The cells are empty, though both mounts are still owned and nothing was paid; picking them
    // again is enough to go on.
    EXPECT_FALSE(CanBreed());
    EXPECT_TRUE(Has("father") && Has("mother"));
    EXPECT_EQ(GameManager::PlayerData()->green_diamond, 1500);
    PickPair();
    EXPECT_TRUE(CanBreed());
}

}  // namespace
