/*
 * Plays the platform's store through the gateway, with one request under /store for each step.
 * Purchase puts the question to the player first and sends the payment only after a yes. It brings
 * back no receipt: that comes from GetUnconfirmed, and the transactionId found there is what
 * Confirm takes.
 */
#include "shop/PlatformStore.h"

#include "session/GatewayClient.h"
#include "shop/LocalizedPriceFormatter.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"

static constexpr GatewayClient Gateway("PlatformStore", Http::UsualSeconds, GatewayClient::Answers::Secret);

namespace {

struct ProductsAnswer {
    // Optional, so that no list at all can be told from an empty one.
    std::optional<std::vector<StoreProduct>> products;
    void Read(const Fields& in) { in("products", products); }
};

struct UnconfirmedAnswer {
    std::optional<std::vector<StorePurchase>> purchases;
    void Read(const Fields& in) { in("purchases", purchases); }
};

// Reads nothing, as Purchase only looks at whether a record came.
struct Done {
    void Read(const Fields&) {}
};

}  // namespace

std::string StoreProduct::PriceText() const {
    return CurrencyFont::FormatStorePrice(localizedPriceString, priceMillionths, isoCurrencyCode);
}

Task<std::optional<std::vector<StoreProduct>>> PlatformStore::GetProducts(std::vector<std::string> productIds) {
    auto answer = co_await Gateway.Post<ProductsAnswer>("/store/products",
                                                        Value::Map({{"productIds", Value::ListOf(productIds)}}));
    if (!answer.record) co_return std::nullopt;
    co_return std::move(answer.record->products);
}

Task<StorePayment> PlatformStore::Purchase(Component& asker, StoreProduct product, std::string title) {
    // Shared with the prompt's callback, so its use count tells when the question is over: at
    // least 2 while the callback lives, 1 once it is gone, answered or not. The lambda for Until
    // captures by reference, as a copy of its own would keep the count above 1 forever.
    const auto isAgreed = std::make_shared<bool>(false);
    PromptManager::ShowConfirm(
        asker, "ui.store.title",
        L10n::Format("ui.store.question", Literal(title).escaped, Literal(product.PriceText()).escaped),
        [isAgreed] { *isAgreed = true; });
    // It may also go without an answer, such as when another question takes its place.
    co_await Until([&isAgreed] { return isAgreed.use_count() == 1; });
    if (!*isAgreed) co_return StorePayment::Cancelled;

    constexpr int PaymentRequired = 402;
    const auto answer = co_await Gateway.Post<Done>("/store/pay", Value::Map({{"productId", product.id}}));
    if (answer.record) co_return StorePayment::Paid;
    // A 402 or an ended login counts as not paid. After any other failure the money may be gone,
    // so GetUnconfirmed has to tell.
    const bool isRefused = answer.error.statusCode == PaymentRequired || answer.error.IsLoginOver();
    co_return isRefused ? StorePayment::Refused : StorePayment::Unclear;
}

Task<std::optional<std::vector<StorePurchase>>> PlatformStore::GetUnconfirmed() {
    auto answer = co_await Gateway.Get<UnconfirmedAnswer>("/store/unconfirmed");
    if (!answer.record) co_return std::nullopt;
    co_return std::move(answer.record->purchases);
}

Task<> PlatformStore::Confirm(std::string transactionId) {
    // The answer is dropped: a purchase that stayed unconfirmed is handed over again.
    co_await Gateway.Post<Done>("/store/confirm", Value::Map({{"transactionId", transactionId}}));
}
