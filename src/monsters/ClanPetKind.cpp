#include "monsters/ClanPetKind.h"

#include <algorithm>

void ClanPetKind::Read(const Row& in) {
    in("type", type);
    CreatureKind::Read(in, "pet/" + type);
    unit.tag = Constant::TAG_PET;
}

const ClanPetKind* ClanPetKind::Find(std::string_view type) {
    const auto& kinds = Registry<ClanPetKind>::Rows();
    const auto found = std::ranges::find(kinds, type, &ClanPetKind::type);
    return found == kinds.end() ? nullptr : &*found;
}
