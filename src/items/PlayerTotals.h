/*
 * Pairs each stat with the member of PlayerObject that holds its total, so that one loop can read
 * them by player.*total.
 */
#pragma once
// A player's stats in all, in the order in which his own panels show them.

#include "items/StatRarity.h"
#include "protocol/Players.h"

// Health leads to maxHealth; current health has to be read from the player itself.
// PlayerStatsManager has a row for each stat name, so no stat may stand here twice.
constexpr std::pair<PlayerStatType, float PlayerObject::*> PlayerTotals[] = {
    {PlayerStatType::Health, &PlayerObject::maxHealth},    {PlayerStatType::Damage, &PlayerObject::atk},
    {PlayerStatType::Speed, &PlayerObject::speed},         {PlayerStatType::AttackSpeed, &PlayerObject::atkSpeed},
    {PlayerStatType::Armor, &PlayerObject::armor},         {PlayerStatType::Accuracy, &PlayerObject::accuracy},
    {PlayerStatType::LifeSteal, &PlayerObject::lifeSteal}, {PlayerStatType::Counter, &PlayerObject::counter},
    {PlayerStatType::Critical, &PlayerObject::critical},   {PlayerStatType::WoodUp, &PlayerObject::wood_up},
    {PlayerStatType::MatUp, &PlayerObject::mat_up},        {PlayerStatType::IronUp, &PlayerObject::iron_up}};
