#pragma once
// What a quest is called and asks for, in the player's language, with icons of Icons/Inline. These texts have markup.

#include "protocol/Quests.h"

class QuestTextBuilder {
public:
    static std::string BuildName(const QuestEntryData& quest);
    static std::string BuildDescription(const QuestEntryData& quest);

    // "50 ◆": the currency's icon, or its name where it has none.
    static std::string CurrencyAmountToken(const std::string& currency, int64_t amount);
    static std::string QuestPointToken();

    // An icon for a text with markup; nothing where there is no such picture.
    static std::string Icon(const std::string& name);
};
