/*
 * Reads a species' row, the type first because the picture folder is named after it, and finds
 * species by type.
 */
#include "monsters/ClanPetKind.h"

void ClanPetKind::Read(const Row& in) {
    in("type", type);
    CreatureKind::Read(in, "pet/" + type);
    unit.tag = Constant::TAG_PET;
}

const ClanPetKind* ClanPetKind::Find(std::string_view type) {
    return Registry<ClanPetKind>::Find(&ClanPetKind::type, type);
}
