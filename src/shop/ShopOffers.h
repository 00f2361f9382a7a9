#pragma once
// What a page of the shop has on sale, below a line that says how it stands with that.

#include "engine/Log.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "session/GatewayClient.h"

template <class Row, class Offer, class Response>
struct ShopOffers {
    const char* request;  // as the log calls it
    Task<GatewayAnswer<Response>> (*ask)();
    std::vector<Offer> Response::* offers;
    const char* hint;  // what the line says when all went well

    Ref<Text> state{};
    Rows<Row> rows{};
    std::function<void(Row&, const Offer&)> fill{};
    Busy fetching{};

    // At every opening, and after a break when there are none.
    void Open(Component& page) {
        page.Listen(NetworkEvents::OnRoomReconnected, [this, &page] {
            if (rows.Count() == 0) page.Run(Fetch());
        });
        page.Run(Fetch());
    }

    // Ends when the shop closes, so that no older list takes the place of a newer one.
    Task<> Fetch() {
        if (fetching) co_return;
        const auto hold = fetching.Take();
        rows.Show(std::vector<Offer>(), fill);
        state->Set("ui.shop.loading");
        auto answer = co_await ask();
        if (!answer.record) {
            Log::Warning(std::string(request) + " failed: " + answer.error.Describe());
            co_return state->Set(answer.error.IsLoginOver() ? "auth.session.expired" : "ui.shop.unreachable");
        }
        std::vector<Offer>& onSale = (*answer.record).*offers;
        std::erase_if(onSale, [](const Offer& offer) { return !offer.isActive; });
        rows.Show(onSale, fill);
        state->Set(onSale.empty() ? "market.empty" : hint);
    }
};
