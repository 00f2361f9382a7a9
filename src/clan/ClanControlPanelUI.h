#pragma once
// The one panel about what belongs to the player's clan: a building or a pet, what it is and what can be done with it.
// It keeps an id, and looks the thing up whenever there is news of it. Whoever is no longer in that clan has no say
// here: the panel closes.
//
//     PanelDirectory::Get<ClanControlPanelUI>()->ShowForBuilding(building.ObjectId());

#include "clan/ClanControlInfo.h"
#include "clan/ClanControlTabs.h"
#include "engine/ScrollList.h"
#include "ui/UIPanelBase.h"

class ClanLevelSection;
class ClanStorageSection;
class StatRowUI;

class ClanControlPanelUI : public UIPanelBase {
public:
    void ShowForBuilding(const std::string& objectId);
    void ShowForPet(const std::string& petId);

    void OnEnable() override;

private:
    struct Special {
        Ref<Text> name, value;
    };

    void OnBuild() override;
    void Show();
    void ShowBuilding(const ClanObjectBase& building);
    void ShowPet(const ClanPetController& pet);
    void ShowHeader(const std::string& name, Vec2 position, const Sprite* picture);
    void ShowStats(const std::vector<ClanControlInfo::StatRow>& rows);
    void ShowSpecial(const std::vector<ClanControlInfo::SpecialRow>& rows);
    void ShowTabs(const std::vector<ClanControlTab>& tabs);
    Task<> CountDown();

    std::string _objectId, _petId;  // of what it is about; the other one is empty
    std::string _clanName;

    Ref<Text> _name;
    Ref<Image> _picture;
    Rows<Ref<StatRowUI>> _stats;
    Rows<Special> _special;
    Ref<Box> _statSection;
    Ref<ClanStorageSection> _storage;
    Ref<ClanLevelSection> _level;
    Rows<Ref<Button>> _tabs;
};
