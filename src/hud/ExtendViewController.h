#pragma once
// What lasts for a while: shield and soup, golden hours, poison and stun. One row of icons with the time that is left,
// read from what the session knows, so that it is right however the news came.

#include "engine/ScrollList.h"

class Button;
class Image;
struct Sprite;
struct StatusEffectStateMessage;

class ExtendViewController : public Component {
public:
    static constexpr double SOUP_SERVER_GRACE_SEC = 15;  // how long the end of a soup may stay unsaid

    void OnCreate() override;
    void OnEnable() override;

private:
    struct Lasting {
        std::string key;
        const Sprite* icon = nullptr;
        std::string text;
        std::function<void()> onClick = {};
    };
    struct Row {
        Ref<Button> button;
        Ref<Image> icon;
        Ref<Text> text;
    };

    void HandleStatusEffect(const StatusEffectStateMessage& state);
    Task<> Watch();
    void Refresh();
    std::vector<Lasting> Now();
    void AddSoup(std::vector<Lasting>& rows);
    void AddShield(std::vector<Lasting>& rows);
    void AddGoldenHour(std::vector<Lasting>& rows);
    void AskToEndShield();

    std::map<std::string, int64_t> _timed;  // the player's status effects, and until when by the server's clock
    std::vector<std::string> _order;        // newcomers last
    double _soupGoneAt = -1;                // since when its end is due
    bool _hadSoup = false;
    Rows<Row> _rows;
};
