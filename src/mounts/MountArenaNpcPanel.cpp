/*
 * Runs the window in which a mount is registered for the arena, withdrawn, and its points spent.
 * What it shows is worked out anew in Refresh from the server's last word in MountArenaState and
 * from the bag: the chosen tab yields a View, and Show draws it with the same widgets for both
 * tabs. A request goes out through Send, which keeps its number, and IsWaiting holds back further
 * ones until a result or a lost answer leads to AskAnew. Apart from that, OnFrame looks at the
 * schedule once a second and asks the server again when its phase changes or its times grow stale.
 */
#include "mounts/MountArenaNpcPanel.h"

#include "actors/StaticNpcController.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "items/CellFrame.h"
#include "items/EntryTexts.h"
#include "items/InventoryController.h"
#include "items/StatRowUI.h"
#include "mounts/MountArenaStatChoice.h"
#include "session/LostAnswers.h"
#include "session/MountArenaState.h"
#include "session/NetworkSender.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"

constexpr Colour Dormant{255, 158, 51};  // a line that sleeps

// The test for null comes first, since Picked() also passes in what FindMount gives when nothing
// is found.
bool MountArenaEligibleFilter::Accept(const BagEntry& entry) const {
    const PlayerMount* mount = entry.Mount();
    return mount && !mount->isPet && !mount->IsBaby() && mount->arenaEligible && mount->LineCount() > 0 &&
           !mount->isEquipped && !entry.IsLocked();
}

// Without a bag, or with an empty id, this is an empty entry, which tests as false. Mounts are
// looked up by id each time, as they may have left the bag since the last look.
static BagEntry FindMount(const std::string& id) {
    const auto bag = InventoryController::Instance;
    return bag && !id.empty() ? bag->FindMount(id) : BagEntry();
}

// Empty as well when the server has a registration but the bag does not hold that mount, so
// callers must test the entry and not just `registered`.
static BagEntry RegisteredMount() {
    const MountArenaNpcInfo* info = MountArenaState::Npc();
    return info && info->registered ? FindMount(info->mountId) : BagEntry();
}

// An empty entry counts as 0 points, so `PointsOf(RegisteredMount()) > 0` also proves that there
// is a registered mount and info from the server.
static int PointsOf(const BagEntry& mount) { return mount ? mount.Mount()->arenaPoints : 0; }

// ---- how it looks

void MountArenaNpcPanel::OnBuild() {
    auto& box = Window(*this, "ui.mb.npc.title", {.width = 1000, .name = "arenaPanel"});
    // The callback uses _choice, which is set at the end of this method, so it may run only after
    // building.
    _tabs = box.Tabs({"ui.mb.tab.register", "ui.mb.tab.claim"}, [this](int) {
        _choice->Close();
        Refresh();
    });
    constexpr float Height = 1140;  // of all that it can show, or the window would jump
    auto& page = box.Layers({.height = Height});
    // Lies in the same layers as the service column; Refresh shows one of the two and hides the
    // other.
    _nothing = page.Text({.align = Align::Centre, .at = At::TopEdge, .margin = {.top = 60}, .name = "nothing"});
    auto& service = page.Column({.at = At::Everywhere});
    _service = service;
    BuildMount(service);
    auto& strip = service.Row({.frame = "ui/strip", .gap = 12});
    strip.Image("Icons/Inline/clock");
    _schedText = strip.Text({.minSize = TextSize::Small, .lines = 2, .width = Fill, .name = "sched"});
    _sched = strip;

    auto& overview = service.Column({.height = Fill});
    _overview = overview;
    BuildLines(overview);
    _note = overview.Text({.colour = Palette::Quiet, .align = Align::Centre, .name = "note"});
    _action = overview.Button("", {}, {.width = Fill, .name = "action"});
    _choice = MountArenaStatChoice::In(service, [this](const std::string& key) { SendClaim(key); });
    // Opening, closing and picking a stat all raise this event, so the choice needs no drawing of
    // its own: Refresh calls its Show.
    Listen(_choice->OnChanged, &MountArenaNpcPanel::Refresh);
}

void MountArenaNpcPanel::BuildMount(Box& box) {
    constexpr float Size = 144;
    auto& head = box.Row({.frame = "ui/page", .padding = All(24), .gap = 28});
    _slot = head.Button([this] { OpenPicker(); },
                        {.frame = "ui/cell/empty", .width = Size, .height = Size, .name = "pickMount"});
    _icon = _slot->Image("", {.at = At::Centre});
    _plus =
        _slot->Text(Literal("+"), {.colour = Palette::Gold, .size = TextSize::Large, .at = At::Centre, .width = Fit});
    auto& words = head.Column({.gap = 8, .width = Fill});
    _name = words.Heading({}, {.minSize = TextSize::Normal, .lines = 1, .name = "mountName"});
    _about = words.Text({.name = "about"});
}

void MountArenaNpcPanel::BuildLines(Box& box) {
    constexpr float Width = 284, Height = 88;
    auto& lines = box.List({.columns = 3, .gap = 16, .align = Align::Left, .height = Fill, .name = "lines"});
    _lines.In(lines, [](Box& grid) {
        return Ref(StatRowUI::In(
            grid, {.frame = "ui/page", .padding = Sides(20, 8), .gap = 12, .width = Width, .height = Height}));
    });
    // Shares the list's content with the stat rows, which is why Show moves it behind them each
    // time.
    _claimSlot = lines.Content().Button("ui.mb.claim_slot", [this] { OpenStatChoice(); },
                                        {.width = Width, .height = Height, .name = "claimSlot"});
}

void MountArenaNpcPanel::OnEnable() {
    StaticNpcController::NotifyServiceOpened();
    Listen(MountArenaState::OnNpcChanged, &MountArenaNpcPanel::Refresh);
    Listen(MountArenaState::OnActionResult, &MountArenaNpcPanel::HandleActionResult);
    Listen(InventoryController::OnInventoryChanged, &MountArenaNpcPanel::Refresh);
    Listen(LostAnswers::OnGivenUp, &MountArenaNpcPanel::HandleLostAnswer);
    Listen(L10n::OnLanguageChanged, &MountArenaNpcPanel::Refresh);
    _choice->Close();
    // Noted before asking, so that OnFrame does not take the present phase for a change and ask a
    // second time.
    _lastPhase = MountArenaState::Sched().Phase();
    AskAnew();
}

void MountArenaNpcPanel::OnDisable() {
    // If the text were kept, AskToConvert would take the same question for one that still stands
    // and return without asking.
    _convertQuestion.clear();
    PromptManager::Withdraw(*this);
}

// ---- what it shows

void MountArenaNpcPanel::Refresh() {
    const MountArenaNpcInfo* info = MountArenaState::Npc();
    const bool isClaim = _tabs->Selected() == Claim;
    // Before the server has answered, info is null. That does not count as closed: the register
    // tab then offers a candidate, while the claim tab has no registered mount and shows the hint
    // instead.
    const bool isClosed = info && !info->available, needsMount = isClaim && !RegisteredMount();
    _nothing->Set(isClosed ? "msg.mb.unavailable" : "ui.mb.claim_need_register");
    _nothing->Show(isClosed || needsMount);
    _service->Show(!isClosed && !needsMount);
    // Has to come before the return below, so that the question is also withdrawn when the mount
    // or its points are gone and the tab has nothing to show.
    if (!_convertQuestion.empty()) AskToConvert();
    if (isClosed || needsMount) return;

    ShowSched();
    // On the claim tab info cannot be null here, because needsMount would have been true without
    // it.
    if (isClaim)
        Show(PointsView(*info));
    else
        Show(info && info->registered ? RegisteredView(*info) : CandidateView());
    // The overview and the stat choice take the same place, so exactly one of them is shown.
    const bool isChoosing = isClaim && _choice->IsOpen();
    _overview->Show(!isChoosing);
    _choice->node.SetActive(isChoosing);
    if (isChoosing) _choice->Show(info->keys, !IsWaiting() && PointsOf(RegisteredMount()) > 0);
}

void MountArenaNpcPanel::Show(const View& view) {
    const PlayerMount* mount = view.mount.Mount();
    _slot->SetFace(mount ? CellFrame(view.mount) : "ui/cell/empty");
    _icon->Set(mount ? IconLoader::LoadMountOrPetIcon(*mount) : nullptr);
    _plus->Show(!mount);
    // A mount that has evolved twice gets "  +2" behind its name; at 0 nothing is added.
    const std::string tier = mount && mount->evolved > 0 ? Filled("  +{0}", mount->evolved) : "";
    _name->Set(mount ? GetDisplayName(view.mount).Resolved() + tier : "ui.mb.no_mount");
    _about->Set(view.about);

    std::vector<std::pair<std::string, std::optional<float>>> lines;  // without a value: it sleeps
    if (mount) {
        for (const Stat& line : mount->ext_effect) lines.emplace_back(line.key, line.value);
        for (const std::string& key : mount->arenaDormant) lines.emplace_back(key, std::nullopt);
    }
    _lines.Show(lines, [](Ref<StatRowUI>& row, const auto& line) {
        if (line.second)
            row->Set(line.first, *line.second);
        else
            row->SetRaw(line.first, "!!!", Dormant);
    });
    // Only PointsView sets hasRoom, so the button stays hidden on the register tab.
    _claimSlot->Show(view.hasRoom);
    const bool hasPoints = PointsOf(view.mount) > 0;
    _claimSlot->SetStyle(hasPoints ? ButtonStyle::Green : ButtonStyle::Gold);
    _claimSlot->opacity = hasPoints ? 1 : 0.5f;  // else it only says that there are none
    // Rows that were added just now would otherwise stand behind the button.
    _claimSlot->node.SetAsLastSibling();

    _action->SetLabel(view.action);
    _action->SetStyle(view.style);
    _action->reacts = view.canAct && !IsWaiting();
    // The view does not outlive this call, so the click keeps a copy of the method pointer. It
    // tests IsWaiting again, since a request may have gone out after the button was drawn.
    _action->onClick = [this, act = view.act] {
        if (!IsWaiting()) (this->*act)();
    };
    _note->Set(view.note);
}

void MountArenaNpcPanel::ShowSched() {
    const MountArenaSched& sched = MountArenaState::Sched();
    _sched->Show(sched.Known() && _tabs->Selected() == Register);
    _schedText->Set(sched.StatusLine());
    _schedText->SetColour(sched.IsLive() ? Palette::GoodOnDark : Palette::OnDark);
}

// The schedule's phases come by themselves; what they mean for the player is asked.
void MountArenaNpcPanel::OnFrame() {
    constexpr double StaleAskSeconds = 5;  // between two questions for the next cycle's times
    if (Clock::RealTime() < _nextCheck) return;
    _nextCheck = Clock::RealTime() + 1;
    const MountArenaSched& sched = MountArenaState::Sched();
    // Stale times are asked for at most every five seconds. If a question goes out at 100 s and
    // the phase stays the same, the checks up to 105 s only redraw the strip, and the first one
    // after that asks again.
    const bool isNextDue = sched.Stale() && Clock::RealTime() >= _nextStaleAsk;
    if (sched.Phase() == _lastPhase && !isNextDue) return ShowSched();
    // Both marks are set whichever of the two reasons led here, so a phase that changes while the
    // times are stale costs one question, not two.
    _lastPhase = sched.Phase();
    _nextStaleAsk = Clock::RealTime() + StaleAskSeconds;
    NetworkSender::RequestMountArenaNpc();
    Refresh();
}

// ---- requests

bool MountArenaNpcPanel::IsWaiting() const { return LostAnswers::IsAwaited(_request); }

// The number has to be stored before Refresh, which greys out the action button and the claim by
// asking IsWaiting.
void MountArenaNpcPanel::Send(const std::function<void()>& send) {
    _request = LostAnswers::NumberOf(send);
    Refresh();
}

// The result of a request may be lost, though it was done: the player sees what there is before they ask again.
void MountArenaNpcPanel::HandleLostAnswer() {
    // Read before AskAnew sets it to 0. With no request of this panel under way, the choice stays
    // as it is.
    if (_request) _choice->Close();
    AskAnew();
}

void MountArenaNpcPanel::AskAnew() {
    // Gives up waiting before the redraw, so that the buttons react again in the same Refresh.
    _request = 0;
    NetworkSender::RequestMountArenaNpc();
    Refresh();
}

// The server tells a refusal itself.
void MountArenaNpcPanel::HandleActionResult(const std::string& kind, bool ok) {
    // Once registered, the pick has done its work; kept, it would come back as the candidate after
    // a withdrawal. After a refusal both the pick and the stat choice stay, so the player can try
    // again.
    if (ok && kind == "register") _pickedId.clear();
    if (ok && kind == "claim") _choice->Close();
    AskAnew();
}

// ---- registering

// It may have been sold, ridden or listed since.
BagEntry MountArenaNpcPanel::Picked() {
    // Tests the mount with the same filter as the picker and forgets a pick that no longer passes,
    // which is why this method is not const.
    const BagEntry mount = FindMount(_pickedId);
    if (MountArenaEligibleFilter().Accept(mount)) return mount;
    _pickedId.clear();
    return {};
}

MountArenaNpcPanel::View MountArenaNpcPanel::CandidateView() {
    const MountArenaSched& sched = MountArenaState::Sched();
    const BagEntry mount = Picked();
    const std::string days = sched.Known() ? sched.DaysLine() + "\n" : "";
    return {.mount = mount,
            .about = L10n::Get(mount ? "ui.mb.pick_change" : "ui.mb.pick_hint"),
            .note = days + L10n::Get("ui.mb.rules"),
            .action = "ui.mb.btn.register",
            .canAct = mount && sched.CanRegister(),
            .act = &MountArenaNpcPanel::AskToRegister};
}

void MountArenaNpcPanel::OpenPicker() {
    const auto bag = InventoryController::Instance;
    const MountArenaNpcInfo* info = MountArenaState::Npc();
    // The slot is a button in both tabs, so a registered mount has to be kept from being exchanged
    // here.
    if (!bag || (info && info->registered)) return;
    bag->ShowMountInventoryUIOnly(Filter<MountArenaEligibleFilter>(), [this](const BagEntry& mount) {
        _pickedId = mount.Id();
        Refresh();
    });
}

void MountArenaNpcPanel::AskToRegister() {
    const BagEntry mount = Picked();
    if (!mount) return;
    // The button was drawn at the last Refresh, and the registration may have closed since then.
    if (!MountArenaState::Sched().CanRegister()) return Notify(L10n::Get("msg.mb.reg_closed"));
    // The id is bound to the question, so that a yes counts for the mount that was asked about and
    // not for a later pick.
    PromptManager::ShowConfirm(*this, "ui.mb.btn.register", "ui.mb.register_confirm",
                               [this, id = mount.Id()] { SendRegister(id); });
}

// A while may have passed over the question.
void MountArenaNpcPanel::SendRegister(const std::string& id) {
    if (IsWaiting() || Picked().Id() != id) return;
    if (!MountArenaState::Sched().CanRegister()) return Notify(L10n::Get("msg.mb.reg_closed"));
    Send([&] { NetworkSender::SendMountArenaRegister(id); });
}

static std::string WithdrawNote(const MountArenaNpcInfo& info, int points) {
    const MountArenaSched& sched = MountArenaState::Sched();
    // The order matters: a fight under way outranks the schedule, and a running schedule outranks
    // the points. A waiting mount with 30 points in phase "off" gets the hint about its points;
    // with an unknown schedule it gets the short rules.
    if (info.status == "fighting") return L10n::Get("ui.mb.withdraw_fighting");
    if (sched.Known() && sched.Phase() != "off")
        return L10n::Format("ui.mb.withdraw_after", MountArenaSched::Clock(sched.endAt));
    return sched.Known() && points > 0 ? L10n::Format("ui.mb.withdraw_merit", points) : L10n::Get("ui.mb.rules_short");
}

// The mount may be empty if the bag does not hold it. The record and the status still come from
// the server's info, the points read 0, and withdrawing stays possible.
MountArenaNpcPanel::View MountArenaNpcPanel::RegisteredView(const MountArenaNpcInfo& info) const {
    const MountArenaSched& sched = MountArenaState::Sched();
    const BagEntry mount = RegisteredMount();
    const int points = PointsOf(mount);
    const std::string status = info.status == "fighting" ? L10n::Get("ui.mb.status_fighting")
                                                         : L10n::Format("ui.mb.status_waiting", info.ahead);
    return {.mount = mount,
            .about = status + "\n" + L10n::Format("ui.mb.record", info.wins, info.losses) + "\n" +
                     L10n::Format("ui.mb.points", points),
            .note = WithdrawNote(info, points),
            .action = "ui.mb.btn.withdraw",
            .style = ButtonStyle::Gold,
            .canAct = info.status == "waiting" && sched.Known() && sched.Phase() == "off",
            .act = &MountArenaNpcPanel::SendWithdraw};
}

// Only a registered mount can spend its points.
void MountArenaNpcPanel::SendWithdraw() {
    const int points = PointsOf(RegisteredMount());
    // Withdrawal is sent only at 0 points. A mount with 30 stays registered, and the player is
    // told and led to the claim tab.
    if (points <= 0) return Send(NetworkSender::SendMountArenaWithdraw);
    Notify(L10n::Format("msg.mb.spend_merit", points));
    _tabs->Select(Claim);
}

// ---- the points

static int64_t MeritFor(int points) { return int64_t(points) * MountArenaState::Npc()->meritToWar; }

// Needs a registered mount in the bag, since its lines are read without a test; Refresh returns
// early when there is none.
MountArenaNpcPanel::View MountArenaNpcPanel::PointsView(const MountArenaNpcInfo& info) const {
    const BagEntry mount = RegisteredMount();
    const int points = PointsOf(mount), rate = info.meritToWar;
    // Dormant lines take up room too: with a cap of 6, four awake and two dormant lines leave
    // none.
    const bool hasRoom = mount.Mount()->LineCount() + mount.Mount()->DormantCount() < info.cap;
    return {.mount = mount,
            .about = L10n::Format("ui.mb.points", points),
            .note = points <= 0 ? L10n::Get("ui.mb.claim_no_points")
                    : hasRoom   ? L10n::Format("ui.mb.claim_hint2", rate)
                                : L10n::Format("ui.mb.claim_full", info.cap, rate),
            .action = L10n::Format("ui.mb.btn.convert", Grouped(double(MeritFor(points)))),
            .style = ButtonStyle::Blue,
            .canAct = points > 0,
            .act = &MountArenaNpcPanel::AskToConvert,
            .hasRoom = hasRoom};
}

void MountArenaNpcPanel::OpenStatChoice() {
    // The claim slot can be pressed without points, only dimmed, so the reason is given here.
    if (PointsOf(RegisteredMount()) <= 0) return Notify(L10n::Get("msg.mb.no_points"));
    _choice->Open();
}

void MountArenaNpcPanel::SendClaim(const std::string& key) {
    const BagEntry mount = RegisteredMount();
    // The choice stays open while the answer is awaited; HandleActionResult closes it on success.
    if (!IsWaiting() && PointsOf(mount) > 0) Send([&] { NetworkSender::SendMountArenaClaimLine(mount.Id(), key); });
}

// All points go at once, so the question follows them while it stands.
void MountArenaNpcPanel::AskToConvert() {
    // Runs when the button is pressed and again from each Refresh while the question stands.
    const int points = PointsOf(RegisteredMount());
    if (points <= 0) {
        _convertQuestion.clear();
        return PromptManager::Withdraw(*this);
    }
    // MeritFor reads the server's info without a test, which the points above 0 allow. It
    // multiplies in 64 bits: 50,000 points at a rate of 50,000 are 2,500,000,000, more than an int
    // holds.
    const std::string question = L10n::Format("ui.mb.convert_ask", points, Grouped(double(MeritFor(points))));
    // The same text means that nothing has changed, so a Refresh does not put the question up
    // again.
    if (question == _convertQuestion) return;
    _convertQuestion = question;
    PromptManager::ShowConfirm(
        *this, "ui.mb.convert", question, [this] { SendConvert(); }, [this] { _convertQuestion.clear(); });
}

void MountArenaNpcPanel::SendConvert() {
    constexpr int AllOfThem = 0;
    // Cleared before Send, whose Refresh would otherwise go on following a question that has been
    // answered.
    _convertQuestion.clear();
    const BagEntry mount = RegisteredMount();
    if (!IsWaiting() && PointsOf(mount) > 0) Send([&] { NetworkSender::SendMountArenaConvert(mount.Id(), AllOfThem); });
}
