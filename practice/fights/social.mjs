// Chat and saved settings.
import { distance } from './combat.mjs';

const LONGEST_CHAT = 200;
const EARSHOT = 8;

const share = (value) => Math.min(Math.max(Number(value) || 0, 0), 1);

// The device's own settings count until the player saves some.
export const newRecord = () => ({ settings: null });

export const info = ({ record }) => ({ playerSetting: record.settings });

// The nearest bot that hears a person says something, too.
function letBotAnswer(world, player) {
  const heard = world.bots.filter(({ player: bot }) => bot.map === player.map && !bot.isDead && distance(bot, player) < EARSHOT);
  heard.sort((one, other) => distance(one.player, player) - distance(other.player, player))[0]?.chatBack();
}

export const answers = {
  sendChat(world, player, { message }) {
    const text = String(message ?? '').trim().slice(0, LONGEST_CHAT);
    if (text === '') return;
    world.tell(player.map, 'remotePlayerChat', { username: player.username, message: text }, player);
    if (!player.isBot) letBotAnswer(world, player);
  },

  save_player_setting(world, player, { settings }) {
    const { language, soundVolume, musicVolume } = settings ?? {};
    if (language !== 'en' && language !== 'vi') return player.send('save_player_setting_result', { success: false, message: 'invalid_language' });
    player.record.settings = { language, soundVolume: share(soundVolume), musicVolume: share(musicVolume) };
    world.store.changed();
    player.send('save_player_setting_result', { success: true, settings: player.record.settings });
  },
};
