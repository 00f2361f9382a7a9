// A pet that somebody has along takes its time to follow him to another map. Until it comes, he sees it there from afar.
import { between } from '../world/chance.mjs';
import { clanOf } from './clans.mjs';
import { stepTowards } from '../world/movement.mjs';
import { describePet, isStraggling } from './pets.mjs';

const FOLLOWS_AFTER_SECONDS = 20;
const STROLL = 2;  // units round where it was left

const petOf = (player) => clanOf(player)?.pets.find(({ carrier }) => carrier === player.username);
const soon = () => Date.now() + FOLLOWS_AFTER_SECONDS * 1000;

export function left(player) {
  const pet = player.isTravelling && petOf(player);
  if (!pet || isStraggling(pet)) return;
  const { x, y } = player.map.pets.get(pet.id) ?? player;
  pet.straggles = { mapId: player.map.id, x, y, until: soon() };
}

function lookBack(player) {
  const pet = petOf(player);
  if (!pet || !isStraggling(pet)) return;
  const { x, y, mapId } = pet.straggles;
  pet.straggles.until = mapId === player.map.id ? 0 : soon();
  if (!isStraggling(pet)) return;
  const map = player.world.maps.get(mapId);
  player.straggler = { pet, map, x, y, goal: null };
  player.send('remote_map_chunk', { mapId, ...map.around({ x, y }) });
  player.send('clan_pet_spawned', { ...describePet(player, pet), x, y, remoteMap: true });
}

export const replay = [{ progress: 0.89, tell: lookBack }];

function stroll(player) {
  const { straggler } = player;
  const { pet } = straggler;
  const { x, y } = pet.straggles;
  straggler.goal ??= { x: x + between(-STROLL, STROLL), y: y + between(-STROLL, STROLL) };
  if (stepTowards(straggler, straggler.goal, 1)) straggler.goal = null;
  const { directionX: dirX, directionY: dirY } = straggler;
  player.send('clan_pet_positions_batch', { updates: [{ id: pet.id, x: straggler.x, y: straggler.y, state: 'move', dirX, dirY }] });
}

// When it comes, or has been sent home, it is one of the pets on some map again.
export function step(world, map) {
  for (const player of world.on(map).filter(({ straggler }) => straggler)) {
    const { pet } = player.straggler;
    if (isStraggling(pet) && petOf(player) === pet) {
      stroll(player);
      continue;
    }
    player.straggler = null;
    if (petOf(player) !== pet && !map.pets.has(pet.id)) player.send('clan_pet_despawned', { id: pet.id });
  }
}
