#pragma once
// What the clan can put up on its land, and what each building takes from the bag. It is open in build mode only.

#include "clan/MaterialCell.h"
#include "engine/ScrollList.h"
#include "ui/UIPanelBase.h"

struct ClanBuildCatalogMessage;

class ClanBuildPanelUI : public UIPanelBase {
public:
    void OnEnable() override;

private:
    struct Cost {
        MaterialCell cell;
        std::string itemType;
        int need = 0;
    };
    struct Building {
        Ref<Image> picture;
        Ref<Text> name;
        Rows<Cost> costs;
        Ref<Button> build;
    };

    void OnBuild() override;
    void HandleCatalog(const ClanBuildCatalogMessage& catalog);
    void RefreshCostColors();

    Rows<Building> _rows;
};
