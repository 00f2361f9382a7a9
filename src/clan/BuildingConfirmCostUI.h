#pragma once
// What founding, expanding, upgrading or repairing costs. The server names the price and says whether it can be paid;
// only a confirmed price is acted on.
//
//     BuildingConfirmCostUI::Ask(BuildingConfirmCostUI::ActionRepair, objectId, [objectId] { … });

#include "clan/MaterialCell.h"
#include "engine/ScrollList.h"
#include "ui/UIPanelBase.h"

struct ClanCostQuoteMessage;

class BuildingConfirmCostUI : public UIPanelBase {
public:
    static constexpr const char *ActionCreateZone = "create_zone", *ActionExpandZone = "expand_zone";
    static constexpr const char *ActionUpgrade = "upgrade", *ActionRepair = "repair";

    // A building's id, or nothing when it is about the whole land. A new question replaces one that waits.
    static void Ask(const std::string& action, const std::string& objectId, std::function<void()> onConfirm);

    void OnCreate() override;

private:
    void OnBuild() override;
    void AskInternal(const std::string& action, const std::string& objectId, std::function<void()> onConfirm);
    void HandleQuote(const ClanCostQuoteMessage& quote);
    void HandleConfirm();

    std::string _pendingAction, _pendingObjectId;  // for which a price is awaited; no action: none
    std::function<void()> _pendingConfirm, _onConfirm;

    Ref<Text> _title;
    Ref<Box> _materials;
    Rows<MaterialCell> _cells;
    Ref<Button> _confirm;
};
