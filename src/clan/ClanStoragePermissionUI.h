#pragma once
// Which ranks may use one of the clan's storehouses. The leader ticks them; everybody else may look.

#include "engine/ScrollList.h"
#include "ui/UIPanelBase.h"

struct ClanStoragePermissionMessage;

class ClanStoragePermissionUI : public UIPanelBase {
public:
    void ShowFor(const std::string& objectId);

    void OnEnable() override;

private:
    struct RankRow {
        Ref<Text> name;
        Ref<Toggle> toggle;
    };

    void OnBuild() override;
    void HandlePermission(const ClanStoragePermissionMessage& message);
    void Send(const std::string& rank, bool allowed);

    std::string _objectId;
    bool _canEdit = false;
    std::string _alwaysRank;
    std::vector<std::string> _ranks;  // of the rows
    Rows<RankRow> _rows;
};
