#pragma once
// A list that scrolls, and rows that are made once and filled again.
//
//     struct Row { Ref<Text> name, level; };
//     Rows<Row> _rows;
//
//     _rows.In(box.List({.height = 900}), [](Box& list) {           // at the panel's building
//         auto& row = list.Row({.frame = "ui/page"});
//         return Row{row.Text({.width = Fill}), row.Text()};
//     });
//     _rows.Show(members, [](Row& row, const Member& member) {      // whenever there is something new
//         row.name->Set(Literal(member.name));
//         row.level->Set(std::to_string(member.level));
//     });

#include "engine/Box.h"
#include "engine/Pointer.h"

class ScrollList : public Box, public DragHandler, public WheelHandler {
public:
    explicit ScrollList(const ListOptions& options = {});

    Box& Content() { return *_content; }  // rows and cells are made in it

    float Position() const { return -_shift; }  // from its beginning
    void ScrollTo(float position);
    void ScrollTo(Element& row);  // as far as needed to see it
    void ScrollToEnd();

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;
    bool TakesDrag(const Touch& touch) override;
    void OnTouchDown() override;
    void OnDragBegin(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;
    void OnWheel(Vec2 notches) override;

protected:
    float NaturalWidth() override;
    float NaturalHeight(float width) override;
    float LeastHeight(float width) override;
    void Arrange(Vec2 size) override;
    void DrawAbove(Painter& painter, const Rect& pixels) override;

private:
    float Reach() const;  // how far it can be scrolled
    void Shift(float to);

    ListOptions _options;
    Ref<Box> _content;
    float _shift = 0, _lastShift = 0, _speed = 0, _reach = 0;
    bool _dragged = false;
};

// Rows of one kind in a list: more are made when they are needed, spare ones are hidden.
template <class Parts>
class Rows {
public:
    void In(Box& box, std::function<Parts(Box&)> make) { _box = box, _make = std::move(make); }
    void In(ScrollList& list, std::function<Parts(Box&)> make) { In(list.Content(), std::move(make)); }

    template <class Items, class Fill>
    void Show(const Items& items, Fill fill) {
        size_t count = 0;
        for (auto& item : items) {
            if (count == _rows.size()) Make();
            _rows[count].element->Show();
            if constexpr (std::is_invocable_v<Fill, Parts&, decltype(item), int>)
                fill(_rows[count].parts, item, int(count));
            else
                fill(_rows[count].parts, item);
            ++count;
        }
        for (size_t i = count; i < _rows.size(); ++i) _rows[i].element->Hide();
        _shown = int(count);
    }

    int Count() const { return _shown; }
    Parts& operator[](int row) { return _rows[size_t(row)].parts; }

private:
    struct Made {
        Ref<Element> element;
        Parts parts;
    };
    void Make() {
        Parts parts = _make(*_box);
        _rows.push_back({_box->node.Children().back()->element, std::move(parts)});
    }

    Ref<Box> _box;
    std::function<Parts(Box&)> _make;
    std::vector<Made> _rows;
    int _shown = 0;
};
