// Accounts, players and what they share, kept in one JSON file.
//
// The file is always whole: it is written beside the old one, flushed to the disk and then renamed over it.
import fs from 'node:fs';
import path from 'node:path';

const SAVE_DELAY_MS = 1000;

export class Store {
  accounts = new Map();  // lower-case name → account
  players = new Map();   // username → what the game remembers of the player
  shared = {};           // what belongs to nobody alone, such as a market; each part of the game has its own keys
  #file;
  #timer = null;

  constructor(folder) {
    fs.mkdirSync(folder, { recursive: true, mode: 0o700 });
    this.#file = path.join(folder, 'practice.json');
    if (!fs.existsSync(this.#file)) return;
    const saved = JSON.parse(fs.readFileSync(this.#file, 'utf8'));
    for (const account of saved.accounts) this.accounts.set(account.username.toLowerCase(), account);
    for (const player of saved.players) this.players.set(player.username, player);
    Object.assign(this.shared, saved.shared);
  }

  // Call after every change; many changes in a row are written once. On a full disk the game goes on, and the next change
  // tries again.
  changed() {
    this.#timer ??= setTimeout(() => {
      try {
        this.save();
      } catch (error) {
        console.error(`nothing is saved: ${error.message}`);
      }
    }, SAVE_DELAY_MS);
  }

  save() {
    clearTimeout(this.#timer);
    this.#timer = null;
    const saved = { accounts: [...this.accounts.values()], players: [...this.players.values()], shared: this.shared };
    const text = JSON.stringify(saved, null, 1);
    const fresh = `${this.#file}.new`;
    const handle = fs.openSync(fresh, 'w', 0o600);
    try {
      fs.writeFileSync(handle, text);  // all of it, or it throws: writeSync may stop where the disk is full
      fs.fsyncSync(handle);
    } finally {
      fs.closeSync(handle);
    }
    fs.renameSync(fresh, this.#file);
  }
}
