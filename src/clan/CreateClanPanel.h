#pragma once
// Founds a clan: a good name, and the price of it.

#include "ui/UIPanelBase.h"

class FeatureCostUI;
struct ClanResultMessage;

class CreateClanPanel : public UIPanelBase {
public:
    static constexpr int CreateClanCost = 100;  // green diamonds
    static constexpr int ClanNameMinLen = 3, ClanNameMaxLen = 20;

    void OnCreate() override;
    void OnBuild() override;
    void OnEnable() override;

    // ---- used nowhere else

    static bool IsNameValid(std::string_view name);

private:
    std::string Name() const;  // without blanks round it
    void RefreshConfirmAffordability();
    void OnConfirmClicked();
    void OnClanResultReceived(const ClanResultMessage& result);

    Ref<Input> _clanNameInput;
    Ref<FeatureCostUI> _price;
    Ref<Button> _confirm;
    int _request = 0;
};
