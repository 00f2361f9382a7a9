/*
 * Asks the player to confirm a sale and hands the chosen quantity to the caller's function. Ask is
 * for one piece and SetupSplit for a stack; under a canvas both open this dialog, and elsewhere
 * Ask falls back to a plain prompt. The slider and the input field both lead to ApplyQuantity,
 * which keeps the one valid quantity and brings the controls and the price into line with it.
 * Confirm passes that quantity on.
 */
#include "items/SellConfirmDialog.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"
#include "ui/UIFrontOverlay.h"

static std::string Question(const Label& itemName) {
    return L10n::Format("ui.sell.confirm", "<b>" + itemName.Resolved() + "</b>");
}

void SellConfirmDialog::Ask(Component& owner, Label itemName, const SellPriceResult& price,
                            std::function<void()> onConfirm) {
    // SetupSplit reads the owner's canvas, so an owner without one takes the other way, where the
    // price is not shown. A maximum of 1 leaves out the quantity controls, and the wrapper drops
    // the number that `onConfirm` does not take.
    if (owner.node.GetAbove<Canvas>())
        SetupSplit(owner, std::move(itemName), price, 1, [confirm = std::move(onConfirm)](int) { confirm(); });
    else
        PromptManager::ShowConfirm(owner, "ui.sell.title", Question(itemName), std::move(onConfirm));
}

// The owner must be below a canvas: its order is read without a test.
void SellConfirmDialog::SetupSplit(Component& owner, Label itemName, const SellPriceResult& unitPrice, int maxQuantity,
                                   std::function<void(int)> onConfirm) {
    const auto& dialog = OpenFor<SellConfirmDialog>(owner, "SellConfirm", std::move(itemName), unitPrice, maxQuantity,
                                                    Bound(owner, std::move(onConfirm)));
    // Whoever asks may have been raised above the canvas.
    const int order = owner.node.element ? owner.node.element->Order() : 0;
    if (order > owner.node.GetAbove<Canvas>()->Order()) UIFrontOverlay::Apply(dialog.node.element, order);
}

// The maximum is at least 1, even for a stack of 0, because std::clamp in ApplyQuantity needs an
// upper bound that is not below the lower one.
SellConfirmDialog::SellConfirmDialog(Label itemName, const SellPriceResult& unitPrice, int maxQuantity,
                                     std::function<void(int)> onConfirm)
    : _itemName(std::move(itemName)),
      _unitPrice(unitPrice),
      _max(std::max(1, maxQuantity)),
      _onConfirm(std::move(onConfirm)) {
    closeOnOutsideClick = false;
}

void SellConfirmDialog::OnBuild() {
    auto& box = Window(*this, "ui.sell.title", {.closes = false, .gap = 28, .width = 880, .name = "sell"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    page.Row({.frame = "ui/toast", .padding = Sides(28, 12)})  // names may be white
        .Text(Question(_itemName), {.align = Align::Centre, .markup = true, .width = Fill, .name = "question"});
    // For a single piece the slider, the amount and the input stay unset, which is why
    // ApplyQuantity tests them.
    if (_max > 1) BuildSplit(page);
    _priceValueText =
        page.Row({.frame = "ui/toast", .padding = Sides(36, 12), .width = Fit}).Text({.markup = true, .name = "price"});

    auto& answers = box.Row({.gap = 32});
    answers.Button("ui.common.cancel", [this] { Close(); }, {.style = ButtonStyle::Blue, .name = "cancelSale"});
    // Without a price the button does not react, and the price reads "--".
    answers.Button("ui.sell.sell", [this] { Confirm(); }, {.name = "confirmSale"}).reacts = _unitPrice.Found;
    // Has to come last: it fills the price text, which must exist by then.
    ApplyQuantity(1, false);
}

void SellConfirmDialog::BuildSplit(Box& page) {
    auto& amount = page.Row({.gap = 24});
    _splitSlider = amount.Slider({.from = 1,
                                  .to = float(_max),
                                  .value = 1,
                                  .whole = true,
                                  .onChange = [this](float value) { ApplyQuantity(int64_t(value), true); },
                                  .name = "quantitySlider"});
    _splitAmountText = amount.Text({.align = Align::Right, .width = 120, .name = "quantity"});
    // The limit is the number of digits of the maximum. With 250 the player can still type 999,
    // which is then cut to 250. When editing ends the kept quantity is written back, so a field
    // left empty shows a valid number again.
    _splitInput = page.Input({.hint = "ui.sell.enter_amount",
                              .limit = int(std::to_string(_max).size()),
                              .digits = true,
                              .onChange = [this](auto& text) { OnInputChanged(text); },
                              .onEnd = [this](auto&) { ApplyQuantity(_quantity, true); },
                              .width = Fill,
                              .name = "quantityInput"});
}

// ---- how many, and what they bring

void SellConfirmDialog::OnInputChanged(const std::string& text) {
    int64_t quantity = 0;
    // While the player types, the field is rewritten just when the number is too large: 300 of 250
    // becomes 250. An empty text or 0 changes nothing, so the old digits can be deleted before new
    // ones are typed.
    if (ParseWhole(text, quantity) && quantity > 0) ApplyQuantity(quantity, quantity > _max);
}

static std::string PriceText(const SellPriceResult& price, int quantity) {
    if (!price.Found) return "--";
    constexpr const char* colours[] = {"#FFD700", "#00E676", "#FF5252", "#FFD700"};  // by SellCurrency
    const bool hasCoin = price.Currency != SellCurrency::Token;
    // Multiplied as double, since a price of 3,000,000 times 1,000 would not fit into an int.
    // Tokens get no icon behind the number.
    return Filled("<color={0}>{1}</color>", colours[size_t(price.Currency)], Grouped(double(price.Price) * quantity)) +
           (hasCoin ? Filled(" <sprite name=\"{0}\">", price.CurrencyLabel()) : "");
}

void SellConfirmDialog::ApplyQuantity(int64_t quantity, bool writesInput) {
    // Clamped while still 64 bits wide; narrowed first, a huge typed number could wrap to a wrong
    // quantity.
    _quantity = int(std::clamp<int64_t>(quantity, 1, _max));
    const std::string digits = std::to_string(_quantity);
    // Set silently, so that the controls do not report the change and call this method again.
    if (_splitSlider) _splitSlider->SetSilently(float(_quantity));
    if (_splitAmountText) _splitAmountText->Set(Literal(digits));
    if (_splitInput && writesInput) _splitInput->SetSilently(digits);
    _priceValueText->Set(L10n::Get("ui.sell.price") + ": " + PriceText(_unitPrice, _quantity));
}

void SellConfirmDialog::Confirm() {
    // Function and quantity are copied before Close, because the dialog may not outlive it. After
    // that no member is touched.
    const auto sell = _onConfirm;
    const int quantity = _quantity;
    Close();
    sell(quantity);
}
