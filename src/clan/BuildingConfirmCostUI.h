#pragma once
// What founding, expanding, upgrading or repairing costs. The server names the price and says whether it can be paid;
// only a confirmed price is acted on. Others may build there meanwhile: what costs something else then is priced anew.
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

    // A building's id, or nothing when it is about the whole land. A new question replaces the one before.
    static void Ask(const std::string& action, const std::string& objectId, std::function<void()> onConfirm);

    void OnCreate() override;
    void OnEnable() override;
    void Close() override;

private:
    void OnBuild() override;
    void AskForPrice();
    void HandleQuote(const ClanCostQuoteMessage& quote);
    void HandleConfirm();
    float PricedSize() const;

    std::string _action, _objectId;
    std::function<void()> _onConfirm;
    bool _isAwaited = false;  // its price
    float _pricedSize = 0;    // for which the shown price holds

    Ref<Text> _title;
    Ref<Box> _materials;
    Rows<MaterialCell> _cells;
    Ref<Button> _confirm;
};
