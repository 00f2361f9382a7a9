#pragma once
// The bosses that live on this map, and where. A tap opens the board of a boss.

#include "engine/ScrollList.h"

class Button;
class Image;

class BossRows : public Component {
public:
    void OnCreate() override;
    void OnEnable() override { Run(Watch()); }

private:
    struct Row {
        Ref<Button> button;
        Ref<Image> face;
        Ref<Text> name, position;
    };
    Task<> Watch();
    void Refresh();

    Rows<Row> _rows;
};
