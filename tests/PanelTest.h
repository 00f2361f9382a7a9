/*
 * Gives a panel's test an app, a scripted room and a bag that answers at once. The constructor
 * joins the room, adds AnswerWatch, builds the items and then puts `page` in place of both bag
 * pages, so a panel that asks for an item is called back before its own call returns. Tests add
 * panels to the canvas and press buttons by name.
 */
#pragma once
// For tests of a panel: a server that notes what is asked of it, and a bag that gives at once what a panel lets pick.

#include <gtest/gtest.h>

#include "Answering.h"
#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Button.h"
#include "engine/Canvas.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"

class GivingPage : public BagPage {
public:
    std::string wanted;  // an id; empty: the first thing that fits

    void OpenForSelectionOnly(BagPick pick) override {
        // The filter decides even about a wanted entry. The callback with a quantity goes first
        // and gets the whole stack.
        for (const BagEntry& entry : InventoryController::Instance->playerInventoryItemList())
            if ((wanted.empty() || entry.Id() == wanted) && pick.filter->Accept(entry))
                return pick.onItemSelectedQty ? pick.onItemSelectedQty(entry, entry.Item()->quantity)
                                              : pick.onItemSelected(entry);
        EXPECT_TRUE(wanted.empty()) << wanted << " can't be picked";
    }
    void OnBuild() override {}
};

struct PanelTest : testing::Test {
    PanelTest() {
        NetworkSender::SetRoom(server.Join());
        Loop::Root().AddChild("AnswerWatch").Add<AnswerWatch>();
        BuildItems(Loop::Root().AddChild("Scene"));
        auto& bag = *InventoryController::Instance;
        bag.inventoryUI = bag.mountInventoryUI = page;
    }
    // Runs before the members go, so the sender lets go of the room while `server` still lives.
    ~PanelTest() override { NetworkSender::SetRoom(nullptr); }

    template <class Panel>
    Panel& AddPanel() {
        return canvas.node.AddChild("panel", false).Add<Panel>();
    }
    void Press(const char* name) {
        app.Turn();
        ASSERT_TRUE(Canvas::Find(name)) << name;
        Canvas::Find(name)->node.GetAbove<Button>()->Click();
        app.Turn();
    }
    static void SetPurse(double gold, int greenDiamonds = 0, int redDiamonds = 0) {
        PlayerObject player;
        player.gold = gold, player.green_diamond = greenDiamonds, player.red_diamond = redDiamonds;
        GameManager::SetPlayerData(player);
    }

    App app;
    ScriptedRoom server;
    Canvas& canvas = Loop::Root().AddChild("Panels").Add<Canvas>();
    // Must stay below `canvas`, which AddPanel uses.
    GivingPage& page = AddPanel<GivingPage>();
};
