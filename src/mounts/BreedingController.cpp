/*
 * Lets the player pick a father and a mother, tells price and odds, sends the pair to the server
 * and shows the baby that comes back. The two cells hold the choice, and the checks, the price and
 * the request read it from there each time, so there is no second copy to keep in step.
 * ValidateBreedingPair decides whether the pair may breed, and the server's answer arrives in
 * HandleBreedingResult. The frame around this is WorkshopPanelBase, whose hooks are filled in
 * here.
 */
#include "mounts/BreedingController.h"

#include <algorithm>
#include <span>

#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/StatRowUI.h"
#include "protocol/Breeding.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/StatIconRegistry.h"

void BreedingController::BuildInputs(Box& page) {
    Box& pair = page.Row({.gap = 40, .width = Fit});
    AddParent(pair, _father, "pickMale");
    pair.Image("Icons/Stat/Health");
    AddParent(pair, _mother, "pickFemale");
    page.Text("ui.breeding.hint", {.colour = Palette::Quiet, .align = Align::Centre});
}

// Builds one side of the pair. The callbacks hold a reference to parent, so it must outlive the
// cell, as the members _father and _mother do; a local would not.
void BreedingController::AddParent(Box& row, Parent& parent, const char* name) {
    Box& place = row.Column({.gap = 8, .align = Align::Centre, .width = Fit});
    parent.cell = AddPicker(place, name, "Icons/EquipmentSlots/mount", [this, &parent] {
        if (const auto bag = InventoryController::Instance)
            bag->ShowMountInventoryUIOnly(Filter<MountGenderFilter>(parent.gender),
                                          [this, &parent](const BagEntry& mount) { OnMountSelected(parent, mount); });
    });
    const bool isMale = parent.gender == MountGenderFilter::MALE;
    Box& gender = place.Row({.gap = 8, .width = Fit});
    gender.Image(isMale ? "Icons/Inline/male" : "Icons/Inline/female", {.width = 36});
    gender.Text(isMale ? "ui.mount.male" : "ui.mount.female", {.width = Fit});
}

void BreedingController::BuildResult(Box& result) {
    Box& about = result.Row({.frame = "ui/input", .gap = 28, .width = Fit});
    _iconStats.In(about.Row({.gap = 12, .width = Fit}), [](Box& row) { return Ref(row.Image("", {.width = 36})); });
    _evoRewardRow = StatRowUI::In(about, {.gap = 8, .width = Fit});
}

void BreedingController::OnEnable() {
    WorkshopPanelBase::OnEnable();
    // The two rates in the event are ignored, because RateText reads them from SessionCaches.
    Listen(NetworkEvents::OnEvolveRatesUpdated, [this](float, float) { RefreshAll(); });
}

// ---- the pair

static std::string SpeciesOf(const PlayerMount& mount) { return mount.mount ? mount.mount->type : ""; }

// Returns the first fault found, or an empty text when there is none, so the order decides which
// reason is given. The null test must come first, as the later ones dereference both mounts.
std::string BreedingController::ValidateBreedingPair(const PlayerMount* a, const PlayerMount* b) {
    if (!a || !b) return "Chưa chọn đủ 2 thú cưỡi.";
    if (a->id == b->id) return "Không thể lai một con với chính nó.";
    if (a->IsBaby()) return "Thú A (" + SpeciesOf(*a) + ") còn là thú non.";
    if (b->IsBaby()) return "Thú B (" + SpeciesOf(*b) + ") còn là thú non.";
    if (a->isMarketListed || b->isMarketListed) return "Thú đang đăng bán trên chợ không lai tạo được.";
    if (a->IsSeasonLocked() || b->IsSeasonLocked()) return L10n::Get("msg.mount.season_locked_breed");
    if (a->IsArenaLocked() || b->IsArenaLocked()) return L10n::Get("msg.mount.arena_locked");
    // Letter case doesn't count: "Wolf" and "wolf" are one species.
    if (!Utf8::EqualsIgnoringCase(SpeciesOf(*a), SpeciesOf(*b)))
        return "Khác loài: " + SpeciesOf(*a) + " ≠ " + SpeciesOf(*b) + ".";
    if (a->gender == b->gender)
        return std::string("Phải khác giới tính. Cả 2 đều là ") +
               (a->gender == MountGenderFilter::MALE ? "đực" : "cái") + ".";
    // The lines of both parents together may reach the cap but not pass it: with a cap of 8, 4 + 4
    // is accepted and 5 + 4 is refused.
    const int lines = a->LineCount() + b->LineCount(), cap = SessionCaches::BabyLineCap;
    if (lines > cap)
        return Filled("Tổng dòng chỉ số {0} vượt trần {1} ({2} + {3}).", lines, cap, a->LineCount(), b->LineCount());
    return "";
}

std::string BreedingController::PairFault() const {
    return ValidateBreedingPair(_father.cell->GetItem().Mount(), _mother.cell->GetItem().Mount());
}

// Two filled cells aren't enough; the pair must also pass the checks of ValidateBreedingPair.
bool BreedingController::HasSelection() const { return PairFault().empty(); }

// What has no picture leaves its cell empty.
void BreedingController::OnMountSelected(Parent& parent, const BagEntry& mount) {
    if (!mount.Mount() || !IconLoader::LoadMountOrPetIcon(*mount.Mount())) return;
    HideOutcome();
    parent.cell->SetData(mount);
    RefreshAll();
    // After the first pick one cell is still empty, which is no fault worth a warning. A pair that
    // fails stays in its cells, and HasSelection says no to it.
    const bool isPair = !_father.cell->IsEmpty() && !_mother.cell->IsEmpty();
    if (isPair && !HasSelection()) Log::Warning("[BreedingController] Validation thất bại: " + PairFault());
}

// A mount may be sold, ridden or locked after it was picked; and the bag may know it better by now.
void BreedingController::DropWhatIsGone() {
    for (const Parent* parent : {&_father, &_mother}) {
        if (parent->cell->IsEmpty()) continue;
        // The id finds the bag's present entry, which then replaces the one in the cell, so checks
        // and price work on current data. A mount that is ridden or refused by the filter empties
        // the cell.
        const BagEntry known = InventoryController::Instance->FindMount(parent->cell->GetItem().Id());
        const bool isFree = !known.IsEquipped() && MountGenderFilter(parent->gender).Accept(known);
        parent->cell->SetData(isFree ? known : BagEntry());
    }
}

// ---- what it takes, and what may come of it

CurrencyType BreedingController::Currency() const {
    const PlayerMount *father = _father.cell->GetItem().Mount(), *mother = _mother.cell->GetItem().Mount();
    // With a parent missing there are no tiers to compare, and the currency stays green. Tiers 0
    // and 1 cost 20 red diamonds, tiers 1 and 1 cost 500 green ones.
    const bool isCrossTier = father && mother && father->evolved != mother->evolved;
    return isCrossTier ? CurrencyType::red_diamond : CurrencyType::green_diamond;
}

int BreedingController::Cost() const {
    // Derived from Currency, so that the amount and its kind can't disagree.
    return Currency() == CurrencyType::red_diamond ? COST_CROSS_TIER_RD : COST_SAME_TIER_GD;
}

std::string BreedingController::RateText() const {
    // A negative percent leaves its line out together with the line break, while 0 is still shown.
    // The line cap comes last and has no break after it.
    const auto rate = [](const char* key, float percent) {
        return percent < 0 ? "" : L10n::Format(key, Filled("{0:0.#}", percent)) + "\n";
    };
    return rate("label.evolve_ratio", SessionCaches::BreedEvolveRate) +
           rate("label.twin_ratio", SessionCaches::BreedTwinRate) +
           L10n::Format("ui.breeding.line_cap", SessionCaches::BabyLineCap);
}

// ---- the request

void BreedingController::OnActionClicked() {
    // Taken from the cells once, so that the ids sent and the entries given as used are the same
    // two mounts.
    const BagEntry father = _father.cell->GetItem(), mother = _mother.cell->GetItem();
    SendRequest(NetworkEvents::OnBreedingResult, &BreedingController::HandleBreedingResult,
                [&] { NetworkSender::SendBreeding(father.Id(), mother.Id()); }, {.used = {father, mother}});
}

// What it will learn as it grows, and what it has from its tier.
void BreedingController::ShowResult(const PlayerMount& baby) {
    constexpr size_t Most = 5;
    const std::vector<Stat>& lines = baby.baby_effect;
    // A span's first may not ask for more than there is, hence the min: seven lines give five
    // icons, three give three.
    _iconStats.Show(std::span(lines).first(std::min(lines.size(), Most)),
                    [](Ref<Image>& icon, const Stat& line) { icon->Set(StatIconRegistry::GetSmall(line.key)); });
    // The second test guards evo_effect[0] below. Without a reward the row is switched off, so
    // that an earlier baby's doesn't stay in sight.
    const bool hasReward = baby.evolved > 0 && !baby.evo_effect.empty();
    _evoRewardRow->node.SetActive(hasReward);
    if (hasReward) _evoRewardRow->SetMountEvolved(baby.evo_effect[0].key, baby.evo_effect[0].value, baby.evo_rarity);
}

// Bag and purse have taken it already, and the parents' cells are empty with that.
void BreedingController::HandleBreedingResult(const BreedingResultMessage& result) {
    if (!result.success) {
        Log::Warning("[BreedingController] Breed thất bại: " + result.message);
        // A refusal empties the choice too, so the next try starts with new picks.
        ClearSelection();
        ShowError(Refusal(result.message, "msg.breed_fail"));
    } else if (result.babyMount) {
        // A twin joins the list of what was gained, but ShowResult tells of the first baby alone.
        // A success without babyMount shows nothing.
        std::vector<BagEntry> babies{BagEntry(*result.babyMount)};
        if (result.babyMountTwin) babies.emplace_back(*result.babyMountTwin);
        ShowGained(result.isTwin ? "ui.breeding.twins" : "ui.breeding.baby", babies);
        ShowResult(*result.babyMount);
    }
}
