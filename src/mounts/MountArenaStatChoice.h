#pragma once
// Which stat a mount's new line shall have.

#include "engine/Widgets.h"

class MountArenaStatChoice : public Component {
public:
    // Confirming calls `take`; the choice stays open until somebody closes it.
    static MountArenaStatChoice& In(Box& box, std::function<void(const std::string& key)> take);

    Event<> OnChanged;  // opened, closed, or another stat chosen

    void Open();
    void Close();
    bool IsOpen() const { return _isOpen; }
    void Show(const std::vector<std::string>& keys, bool canTake);

private:
    void Choose(const std::string& key);

    struct Cell {
        Ref<Button> button;
        Ref<Image> icon;
        Ref<Text> name;
    };

    bool _isOpen = false;
    std::string _picked;  // a stat key, empty: none yet
    Rows<Cell> _keys;
    Ref<Button> _confirm;
};
