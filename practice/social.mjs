// Chat, saved settings and gift codes.
import { giveLoot } from './loot.mjs';
import { newMount, ride } from './items.mjs';

const LONGEST_CHAT = 200;

const GIFT_CODES = {
  WELCOME: [
    { kind: 'currency', key: 'gold', quantity: 500, evolved: 0 },
    { kind: 'currency', key: 'red_diamond', quantity: 50, evolved: 0 },
    { kind: 'item', key: 'weapon', quantity: 1, evolved: 3 },
  ],
  FRIENDS: [{ kind: 'mount', key: 'unicorn', quantity: 1, evolved: 0 }],
};

const share = (value) => Math.min(Math.max(Number(value) || 0, 0), 1);

// The device's own settings count until the player saves some.
export const newRecord = () => ({ settings: null, usedCodes: [] });

export const info = ({ record }) => ({ playerSetting: record.settings });

export const answers = {
  sendChat(world, player, { message }) {
    const text = String(message ?? '').trim().slice(0, LONGEST_CHAT);
    if (text !== '') world.tell(player.map, 'remotePlayerChat', { username: player.username, message: text }, player);
  },

  save_player_setting(world, player, { settings }) {
    const { language, soundVolume, musicVolume } = settings ?? {};
    if (language !== 'en' && language !== 'vi') return player.send('save_player_setting_result', { success: false, message: 'invalid_language' });
    player.record.settings = { language, soundVolume: share(soundVolume), musicVolume: share(musicVolume) };
    world.store.changed();
    player.send('save_player_setting_result', { success: true, settings: player.record.settings });
  },

  redeem_giftcode(world, player, { code }) {
    const name = String(code ?? '').trim().toUpperCase();
    const rewards = Object.hasOwn(GIFT_CODES, name) ? GIFT_CODES[name] : null;
    const refuse = (message) => player.send('giftcode_result', { success: false, message, code: name, rewards: [] });
    if (!rewards) return refuse('giftcode_invalid');
    if (player.record.usedCodes.includes(name)) return refuse('giftcode_used');
    player.record.usedCodes.push(name);
    player.send('giftcode_result', { success: true, message: '', code: name, rewards });
    for (const { key, evolved } of rewards.filter(({ kind }) => kind === 'mount')) {
      const mount = newMount(player.username, key, { evolved });
      player.record.mounts.push(mount);
      ride(player, mount);
    }
    giveLoot(player, rewards.filter(({ kind }) => kind !== 'mount').map(({ kind, key, quantity, evolved }) => (
      { kind: kind === 'currency' ? 'currency' : 'item_drop', type: key, amount: quantity, evolved })));
  },
};
