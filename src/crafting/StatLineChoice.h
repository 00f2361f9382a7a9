#pragma once
// The stat lines of a thing, of which the player chooses one.
//
//     _lines.In(page, [this] { RefreshAll(); });              // told whenever a line was chosen
//     _lines.Show(StoneEnhanceRules::Lines(*item.Item()));    // none is chosen yet
//     if (const StoneEnhanceLine* line = _lines.Chosen()) …

#include <functional>

#include "engine/ScrollList.h"
#include "items/StoneEnhanceRules.h"

class Button;
class StatRowUI;

class StatLineChoice {
public:
    void In(Box& page, std::function<void()> onChosen);

    void Show(std::vector<StoneEnhanceLine> lines);
    void Follow(std::vector<StoneEnhanceLine> lines);  // the same thing as it is now: the choice stands
    const StoneEnhanceLine* Chosen() const { return _chosen < 0 ? nullptr : &_lines[size_t(_chosen)]; }
    int ChosenIndex() const { return _chosen; }  // −1 for none
    void SetTierOfChosen(int tier);

private:
    struct Row {
        Ref<Button> button;
        Ref<StatRowUI> stat;
        Ref<Image> highlight;
    };
    void Refresh();

    std::vector<StoneEnhanceLine> _lines;
    int _chosen = -1;  // none
    std::function<void()> _onChosen;
    Rows<Row> _rows;
};
