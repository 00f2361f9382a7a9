#pragma once
// What the arena's keeper offers: a mount is registered for the next fights and withdrawn again, and the points that it
// earns become stat lines or war merit.

#include "engine/Widgets.h"
#include "items/BagEntry.h"
#include "items/IInventoryFilter.h"
#include "ui/UIPanelBase.h"

class MountArenaStatChoice;
class StatRowUI;
struct MountArenaNpcInfo;

class MountArenaNpcPanel : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    enum Tab { Register, Claim };

    // What a tab says of a mount, and the one thing that can be done with it.
    struct View {
        BagEntry mount;
        std::string about, note;
        Label action;
        ButtonStyle style = ButtonStyle::Green;
        bool canAct = false;
        void (MountArenaNpcPanel::*act)() = nullptr;
        bool hasRoom = false;  // for another line
    };

    void BuildMount(Box& box);
    void BuildLines(Box& box);
    void Refresh();
    void Show(const View& view);
    void ShowSched();

    // ---- registering
    View CandidateView();
    View RegisteredView(const MountArenaNpcInfo& info) const;
    BagEntry Picked();
    void OpenPicker();
    void AskToRegister();
    void SendRegister(const std::string& id);
    void SendWithdraw();

    // ---- the points
    View PointsView(const MountArenaNpcInfo& info) const;
    void OpenStatChoice();
    void SendClaim(const std::string& key);
    void AskToConvert();
    void SendConvert();

    bool IsWaiting() const;
    void Send(const std::function<void()>& send);
    void AskAnew();
    void HandleLostAnswer();
    void HandleActionResult(const std::string& kind, bool ok);

    std::string _pickedId;
    std::string _convertQuestion;  // while it stands before the player
    int _request = 0;              // the last, until it has a result
    std::string _lastPhase;        // of the schedule
    double _nextCheck = 0, _nextStaleAsk = 0;

    Ref<Tabs> _tabs;
    Ref<Element> _service, _overview, _sched;
    Ref<Text> _nothing, _plus, _name, _about, _schedText, _note;
    Ref<Button> _slot, _claimSlot, _action;
    Ref<Image> _icon;
    Rows<Ref<StatRowUI>> _lines;
    Ref<MountArenaStatChoice> _choice;
};

// Who may fight: a grown mount with lines that the arena accepts and that nothing else holds.
class MountArenaEligibleFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};
