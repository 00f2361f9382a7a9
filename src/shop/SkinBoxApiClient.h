#pragma once
// The service of skin boxes: which are on sale, and what was in one.

#include "protocol/Cosmetics.h"
#include "protocol/Price.h"
#include "session/GatewayClient.h"

struct SkinBoxData {
    std::string boxKey, name, description;
    int priceRedDiamond = 0;
    bool isActive = false;  // on sale

    void Read(const Fields& in) {
        in("boxKey", boxKey)("name", name)("description", description)("isActive", isActive);
        if (isActive) priceRedDiamond = PriceIn(in, "priceRedDiamond");
    }
};

struct SkinBoxesResponse {
    std::vector<SkinBoxData> data;

    void Read(const Fields& in) { in("data", data); }
};

struct OpenSkinBoxResponse {
    bool success = false;
    std::string message;  // why not
    std::optional<PlayerSkinData> data;

    void Read(const Fields& in) { in("success", success)("message", message)("data", data); }
};

class SkinBoxApiClient {
public:
    static Task<GatewayAnswer<SkinBoxesResponse>> GetSkinBoxes();
    // The price is the one that the player saw.
    static Task<GatewayAnswer<OpenSkinBoxResponse>> OpenSkinBox(std::string playerId, std::string boxKey,
                                                                int priceRedDiamond);

    // ---- used nowhere else

    static Task<GatewayAnswer<SkinBoxesResponse>> GetSkinInventory(std::string playerId);  // what that player has
};
