#pragma once
// The arena's board: when the mounts fight, which of them do so now, and who comes next. The server keeps hundreds of
// entries, so only the lines in sight have rows.

#include "engine/Widgets.h"
#include "mounts/MountArenaLines.h"
#include "ui/UIPanelBase.h"

class MountArenaListPanel : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    // A mount: its picture, its owner and the server that they come from.
    struct Side {
        Ref<Element> all;
        Ref<Image> icon;
        Ref<Text> owner, tag;
    };
    struct Row {
        Ref<Box> card;
        Ref<Image> outline;  // round what is the player's
        Ref<Text> header, words, number, versus, info, clock;
        Side a, b;
    };

    static Side BuildSide(Box& row, bool iconFirst);
    static Row BuildRow(Box& list);
    static void Show(Side& side, const MountArenaBoardEntry* entry);
    static void Show(Row& row, const MountArenaLine& line);

    void Refresh();
    void ShowLinesInSight();
    void ShowTimes();

    MountArenaBoard _board;  // which the lines point into
    std::vector<MountArenaLine> _lines;
    size_t _first = 0;      // of the lines that have rows
    bool _isStale = false;  // the rows show other lines
    std::string _lastPhase;
    double _nextAsk = 0;

    Ref<ScrollList> _list;
    Ref<Element> _all, _window;
    Rows<Row> _rows;
};
