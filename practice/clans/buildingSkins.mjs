// New looks for clans' buildings. They belong to whoever has won them, and each is on one building at a time.
import crypto from 'node:crypto';
import { oneOf } from '../world/chance.mjs';
import { allClans, clanOf, logAsMember } from './clans.mjs';
import { findBuilding, mapOf, mayBuild } from './clanLand.mjs';

const SKINS = ['ember', 'frost'];
const DRESSED = ['main', 'storage'];  // boxes hold looks for what every clan has

export const newRecord = () => ({ buildingSkins: [] });

// Somebody's new one.
export function winBuildingSkin({ buildingSkins }, fields = {}) {
  const skin = { id: crypto.randomUUID(), skinKey: oneOf(SKINS), buildingType: oneOf(DRESSED), ...fields };
  buildingSkins.push(skin);
  return skin;
}

// Its owner may have changed clans since he put it on.
function stateOf(world, skin, building) {
  if (building.skinId === skin.id) return 'here';
  return allClans(world).some(({ zone }) => zone?.objects.some(({ skinId }) => skinId === skin.id)) ? 'used' : 'free';
}

export const answers = {
  building_skin_list(world, player, { objectId }) {
    const building = findBuilding(clanOf(player), objectId);
    if (!building) return player.send('building_skin_list', { objectId, objectType: '', currentSkin: '', canApply: false, skins: [] });
    const fitting = player.record.buildingSkins.filter(({ buildingType }) => buildingType === building.type);
    player.send('building_skin_list', {
      objectId, objectType: building.type, currentSkin: building.skin, canApply: mayBuild(player),
      skins: fitting.map((skin) => ({ id: skin.id, skinKey: skin.skinKey, state: stateOf(world, skin, building) })),
    });
  },

  // Without a skin, the building looks plain again.
  building_skin_apply(world, player, { objectId, skinId }) {
    const clan = clanOf(player);
    const building = findBuilding(clan, objectId);
    const skin = player.record.buildingSkins.find(({ id, buildingType }) => id === skinId && buildingType === building?.type);
    const answer = (code) => {
      player.send('building_skin_result', { ok: code === 'ok', code, objectId });
      if (code !== 'ok') player.notify(`clan.zone.${code}`);
    };
    if (!building) return answer('gone');
    if (!mayBuild(player)) return answer('rank');
    if (skinId && (!skin || stateOf(world, skin, building) !== 'free')) return answer('skin_used');
    Object.assign(building, { skinId: skin?.id ?? '', skin: skin?.skinKey ?? '' });
    world.tell(mapOf(world, clan), 'clan_object_skin', { id: building.id, skin: building.skin });
    logAsMember(player, 'building_skin', { building: building.type, skin: building.skin });
    answer('ok');
  },
};

export const refusals = {
  building_skin_apply: (player, { objectId }) => player.send('building_skin_result', { ok: false, code: 'refused', objectId }),
};

export const controls = {
  // {username, skinKey?, buildingType?}: a new look for a kind of building.
  giveBuildingSkin(world, { skinKey, buildingType }, { record }) {
    world.store.changed();
    return winBuildingSkin(record, { ...(skinKey && { skinKey }), ...(buildingType && { buildingType }) });
  },
};
