#pragma once
// What lasts for a while: shield and soup, golden hours, poison and stun. One row of icons with the time that is left,
// read from what the session knows, so that it is right however the news came. Others can add rows of their own:
//
//     ExtendViewController::Instance->ShowTimedRow("blessing", icon, 30);

#include <map>

#include "engine/ScrollList.h"
#include "engine/Singleton.h"

class Button;
class Image;
struct Sprite;
struct StatusEffectStateMessage;

class ExtendViewController : public MonoSingleton<ExtendViewController> {
public:
    static constexpr double SOUP_SERVER_GRACE_SEC = 15;  // how long the end of a soup may stay unsaid

    void OnSingletonAwake() override;
    void OnEnable() override;

    // ---- used nowhere else

    // A key that shows already takes the new icon and text.
    void ShowRow(const std::string& key, const Sprite* icon, const std::string& text);
    void ShowTimedRow(const std::string& key, const Sprite* icon, double durationSeconds);  // goes by itself
    void RemoveRow(const std::string& key) { _shown.erase(key); }
    void ToggleGoldenRow(const std::string& key, bool on, const Sprite* icon, const std::string& label) {
        on ? ShowRow(key, icon, label) : RemoveRow(key);
    }
    // Of a row that shows; without one, nothing.
    void UpdateRowText(const std::string& key, const std::string& text) {
        if (_shown.contains(key)) _shown[key].text = text;
    }
    void UpdateRowIcon(const std::string& key, const Sprite* icon) {
        if (_shown.contains(key)) _shown[key].icon = icon;
    }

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

    struct Shown {
        const Sprite* icon = nullptr;
        std::string text;
        std::optional<int64_t> until = {};  // by the server's clock, in place of the text
        bool endsWithDeath = false;
    };
    std::map<std::string, Shown> _shown;  // by key
    std::vector<std::string> _order;      // newcomers last
    double _soupGoneAt = -1;              // since when its end is due
    bool _hadSoup = false;
    const Sprite* _soupIcon = nullptr;
    Rows<Row> _rows;
};
