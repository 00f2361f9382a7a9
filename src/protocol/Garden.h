/*
 * Reads the state of a garden's plots and the result of an action on them, and declares the events
 * that announce both. Where an absent key means something else than a fresh object does, Read
 * resets those members first and takes the fields after that; a member not reset there keeps its
 * initialiser.
 */
#pragma once
// The herb garden that the members of a clan tend.

#include "engine/Event.h"
#include "protocol/Items.h"

struct GardenPlotData {
    int i = 0;
    std::string stage = "empty";  // or "growing", "ready", "withered"
    int seed = -1;                // its tier
    int yld = 0;
    int64_t plantedAt = 0, readyAt = 0;
    bool needsCare = false;
    int64_t thirstAt = 0, wateredAt = 0, growMs = 0, witherAt = 0;
    std::string owner;
    bool mine = false;
    int bonus = -1, bonusYield = -1;

    // Goes by seed and not by stage. A plot read without "seed" has tier 0 and is not empty; it
    // takes a negative number.
    bool IsEmpty() const { return seed < 0; }

    void Read(const Fields& in) {
        seed = bonus = bonusYield = 0;  // where a key is absent
        // One unreadable time or flag throws out of the whole list of plots and drops the garden
        // message, not just this plot.
        in("i", i)("stage", stage)("seed", seed)("yield", yld)("plantedAt", plantedAt)("readyAt", readyAt);
        in("needsCare", needsCare)("thirstAt", thirstAt)("wateredAt", wateredAt)("growMs", growMs);
        in("witherAt", witherAt)("owner", owner)("mine", mine)("bonus", bonus)("bonusYield", bonusYield);
    }
};

struct GardenStateMessage {
    std::string objectId;
    int plotCount = 0, cols = 6;
    std::vector<GardenPlotData> plots;
    int64_t now = 0, crossFromMs = 5000, crossToMs = 10000, syncMs = 1000;
    int maxYield = 5;
    int64_t growMs = 1200000;

    void Read(const Fields& in) {
        cols = 1, crossFromMs = crossToMs = syncMs = maxYield = growMs = 0;  // where a key is absent
        in("objectId", objectId)("plotCount", plotCount)("cols", cols)("plots", plots)("now", now);
        in("crossFromMs", crossFromMs)("crossToMs", crossToMs)("syncMs", syncMs);
        in("maxYield", maxYield)("growMs", growMs);
        // A 0 or a negative number that was sent also becomes 1, so that cols can be divided by.
        if (cols < 1) cols = 1;
    }
};

struct GardenGain {
    std::string itemType;
    int evolved = 0, quantity = 0;

    void Read(const Fields& in) { in("itemType", itemType)("evolved", evolved)("quantity", quantity); }
};

struct GardenResultMessage {
    std::string action;
    bool ok = false;
    std::string code, message;
    int plot = -1;
    std::vector<PlayerItem> stacks;
    std::vector<GardenGain> gains;

    void Read(const Fields& in) {
        plot = 0;  // where the key is absent
        in("action", action)("ok", ok)("code", code)("message", message)("plot", plot)("gains", gains);
        // Rows without a type become "stone" by the default of ReadStacks; without "stacks" the
        // list is empty.
        stacks = ReadStacks(in);
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const GardenStateMessage&> OnGardenState;
inline constinit Event<const GardenResultMessage&> OnGardenResult;
}  // namespace NetworkEvents
