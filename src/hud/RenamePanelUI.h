#pragma once
// Changes the name that others see over the figure. The first time is free; the server takes the price of all others
// and tells what is left.

#include <optional>

#include "ui/UIPanelBase.h"

class FeatureCostUI;
struct RenameResponse;

class RenamePanelUI : public UIPanelBase {
public:
    static constexpr int RenameCostRedDiamond = 100;
    static constexpr int NameMinLength = 3, NameMaxLength = 9;

    void OnBuild() override;
    void OnEnable() override;

    // ---- used nowhere else

    bool IsNextRenameFree() const { return _renameCount == 0; }
    int CurrentCost() const { return IsNextRenameFree() ? 0 : RenameCostRedDiamond; }

private:
    Task<> LoadRenameCount();
    void RefreshCost();
    void OnChangeNameClicked();
    std::string FaultOf(const std::string& name) const;  // a key of the texts, empty for a good name
    Task<> Rename(std::string name);
    void Apply(const RenameResponse& response, int purse);

    Ref<Input> _nameInput;
    Ref<Button> _changeNameButton;
    Ref<Text> _firstIsFree;
    Ref<FeatureCostUI> _costUI;
    std::optional<int> _renameCount;  // none: the server has not told yet, so nobody knows the price
    bool _isRequesting = false;
};
