#pragma once
// The species of pets, from assets/data/clanPets.json.

#include "monsters/CreatureKind.h"

struct ClanPetKind : CreatureKind {
    static constexpr const char* File = "clanPets";

    std::string type;  // as the server names it: "fox"

    void Read(const Row& in);

    static const ClanPetKind* Find(std::string_view type);  // null when there is no such species
};
