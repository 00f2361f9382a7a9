#pragma once
// What a picker offers. The bag shows what the filter accepts; everything else looks like empty cells.
//
//     InventoryController::Instance->ShowInventoryUIOnly(
//         {.filter = Filter<HerbFilter>(), .onItemSelected = [this](const BagEntry& herb) { … }});

#include <memory>
#include <string>
#include <vector>

#include "items/BagEntry.h"

class IInventoryFilter {
public:
    virtual ~IInventoryFilter() = default;
    virtual bool Accept(const BagEntry& entry) const = 0;
};

using FilterPtr = std::shared_ptr<const IInventoryFilter>;

template <class Kind, class... Arguments>
FilterPtr Filter(Arguments... arguments) {
    return std::make_shared<Kind>(std::move(arguments)...);
}

class ItemTypeFilter : public IInventoryFilter {
public:
    explicit ItemTypeFilter(std::string_view allowedType) : _allowedTypes{std::string(allowedType)} {}
    explicit ItemTypeFilter(std::vector<std::string> allowedTypes) : _allowedTypes(std::move(allowedTypes)) {}
    bool Accept(const BagEntry& entry) const override;

private:
    std::vector<std::string> _allowedTypes;
};

// Blanks, out of which the smith makes equipment.
class CraftEquipmentFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};

// Grown mounts that are free to go anywhere.
class BackpackMountFilter : public IInventoryFilter {
public:
    bool Accept(const BagEntry& entry) const override;
};

class MountGenderFilter : public BackpackMountFilter {
public:
    static constexpr int FEMALE = 0, MALE = 1;

    explicit MountGenderFilter(int gender) : _gender(gender) {}
    bool Accept(const BagEntry& entry) const override;

private:
    int _gender;
};

// What a clan of this level keeps in its storehouse.
class ClanStorageItemFilter : public ItemTypeFilter {
public:
    ClanStorageItemFilter(int clanLevel, std::vector<std::string> allowedTypes)
        : ItemTypeFilter(std::move(allowedTypes)), _clanLevel(clanLevel) {}
    bool Accept(const BagEntry& entry) const override;

private:
    int _clanLevel;
};
