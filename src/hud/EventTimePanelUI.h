#pragma once
// When the golden hour, the invasion and the mount arena begin and end.

#include "engine/Widgets.h"
#include "protocol/Rankings.h"
#include "ui/UIPanelBase.h"

class EventTimePanelUI : public UIPanelBase {
public:
    static constexpr double InvasionRefreshSeconds = 5;
    static constexpr int64_t AskAgainMs = 5000;  // after a time that has come: the server may be late with what follows

    void OnBuild() override;
    void OnEnable() override;

private:
    struct Row {
        Ref<Image> icon;
        Ref<Text> name, countdown, time, utc;
    };

    void RequestSchedule();
    void HandleSchedule(const EventScheduleMessage& schedule);
    Task<> KeepCurrent();
    bool NeedsNews();
    void RefreshRows();

    std::vector<EventScheduleEntry> _entries;
    int64_t _lookedAt = 0;    // by the server's clock
    double _nextRefresh = 0;  // while an invasion lasts

    Rows<Row> _rows;
    Ref<Text> _emptyState;
};
