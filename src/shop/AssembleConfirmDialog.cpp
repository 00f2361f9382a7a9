/*
 * A question with a price that runs a stored callback if the player agrees. Ask opens it with that
 * callback, OnBuild lays out the price and the two answers, and from OnEnable on every change of
 * the currencies decides anew whether the confirm button reacts. OnBuild has to come first,
 * because the refresh uses the cost and the button it stores. The dialog itself neither pays nor
 * sends anything.
 */
#include "shop/AssembleConfirmDialog.h"

#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"

void AssembleConfirmDialog::Ask(Component& owner, std::function<void()> onConfirm) {
    OpenFor<AssembleConfirmDialog>(owner, "AssembleConfirm", std::move(onConfirm));
}

AssembleConfirmDialog::AssembleConfirmDialog(std::function<void()> onConfirm) : _onConfirm(std::move(onConfirm)) {
    closeOnOutsideClick = false;
}

void AssembleConfirmDialog::OnBuild() {
    auto& box = Window(*this, "ui.assemble.title", {.closes = false, .gap = 28, .width = 880, .name = "assembling"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    page.Text("ui.assemble.confirm_msg", {.align = Align::Centre, .width = Fill});
    _cost = FeatureCostUI::In(page);
    auto& answers = box.Row({.gap = 32});
    answers.Button("ui.common.cancel", [this] { Close(); }, {.style = ButtonStyle::Blue, .name = "cancelAssembling"});
    _confirmButton = answers.Button("ui.common.confirm",
                                    [this] {
                                        // A copy on the stack, so that the call after Close no
                                        // longer reads a member of the dialog.
                                        const auto confirm = _onConfirm;
                                        Close();
                                        confirm();
                                    },
                                    {.name = "confirmAssembling"});
}

void AssembleConfirmDialog::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &AssembleConfirmDialog::RefreshAffordability);
    RefreshAffordability();
}

void AssembleConfirmDialog::RefreshAffordability() {
    // One call both shows the price and answers whether the button may react, so the two can't
    // disagree.
    _confirmButton->reacts = _cost->SetCost(AssembleCost, CurrencyType::green_diamond);
}
