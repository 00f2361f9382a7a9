#pragma once
// One of the clan's buildings gets another look: one that was won from a box or by a trade, or its plain one back.
// Looks belong to whoever won them, and each is on one building at a time.
//
//     PanelDirectory::Get<BuildingChangeSkinUI>()->ShowFor(building.ObjectId());

#include <optional>

#include "engine/ScrollList.h"
#include "protocol/ClanTerritory.h"
#include "ui/UIPanelBase.h"

class BuildingChangeSkinUI : public UIPanelBase {
public:
    void ShowFor(const std::string& objectId);

    void OnEnable() override;

private:
    // The id of a won look, "" for the plain one; nothing for what the building wears without its being listed.
    using SkinId = std::optional<std::string>;

    struct Choice {
        SkinId id;
        std::string skinKey, state;
    };
    struct Row {
        Ref<Button> button;
        Ref<Image> picture, mark;
        Ref<Text> name;
        SkinId skinId;
    };

    void OnBuild() override;
    bool IsWaiting() const;
    void RequestList();
    void HandleList(const BuildingSkinListMessage& list);
    void HandleResult(const BuildingSkinResultMessage& result);
    void HandleApply();

    std::vector<Choice> Choices() const;
    SkinId Worn() const;
    bool IsSelectable(const SkinId& skinId) const;
    void Select(const SkinId& skinId);

    void Show();
    void ShowRow(Row& row, const Choice& choice);
    void Refresh();

    std::string _objectId;
    std::optional<BuildingSkinListMessage> _list;
    SkinId _selectedId;
    int _request = 0;  // for a new look

    Ref<Text> _title, _info;
    Rows<Row> _rows;
    Ref<Button> _apply;
};
