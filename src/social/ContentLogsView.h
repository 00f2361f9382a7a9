#pragma once
// What the player has done and what befell him, newest first, and the same of his clan while he has one: a tab of the
// character's panel.

#include "engine/Widgets.h"
#include "protocol/Quests.h"

class ContentLogsView : public Component {
public:
    static constexpr size_t MAX_ROWS = 50;

    void OnCreate() override;
    void OnEnable() override;

private:
    void SelectTab(int tab);
    void RequestLogs();
    void HandleLogsList(const std::string& scope, const std::vector<GameLogEntry>& entries);
    void HandleLogNew(const std::string& scope, const GameLogEntry& entry);
    void HandleClanChanged();
    void ShowRows();

    std::string _scope;
    std::vector<GameLogEntry> _entries;
    Ref<ScrollList> _list;
    Rows<Ref<Text>> _rows;
    Ref<Text> _nothing;
    Ref<Tabs> _tabs;
};
