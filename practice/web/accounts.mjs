// Accounts: login, registration and everything the player can change about the account itself.
import crypto from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { promisify } from 'node:util';
import { log } from '../world/logs.mjs';
import { beyond } from './door.mjs';

const scrypt = promisify(crypto.scrypt);
const CODE_LIFETIME_MS = 10 * 60 * 1000;
const CODE_TRIES = 5;
const TOKENS_KEPT = 8;  // how many devices stay logged in
const RENAME_PRICE = 100;

// What one neighbour may do to all.
const REQUESTS_PER_MINUTE = 120;
const CODES_PER_HOUR = 10;         // for forgotten passwords: each gives whoever guesses new tries
const NEW_ACCOUNTS_PER_HOUR = 20;  // ten players behind one address, and the names that they regret
const ACCOUNTS_AT_MOST = 500;

// A refusal that the client can show: a localisation key and a plain text beside the HTTP status.
export class Refusal extends Error {
  constructor(status, messageKey, message) {
    super(message);
    this.status = status;
    this.messageKey = messageKey;
  }
}

// One whose words are the client's own.
export const refuse = (status, key) => { throw new Refusal(status, key, key); };

// What should be a text and is something else counts as none.
export const textOf = (value) => (typeof value === 'string' ? value.trim() : '');

const digest = (text) => crypto.createHash('sha256').update(text).digest('hex');

async function hashPassword(password) {
  const salt = crypto.randomBytes(16);
  const key = await scrypt(password, salt, 32);
  return { salt: salt.toString('hex'), key: key.toString('hex') };
}

async function passwordFits(password, account) {
  const { salt, key } = account.password;
  const given = await scrypt(password, Buffer.from(salt, 'hex'), 32);
  return crypto.timingSafeEqual(given, Buffer.from(key, 'hex')) && account.password.key === key;  // there may be a new one by now
}

function checkNewPassword(password) {
  if (typeof password !== 'string' || password.length < 6 || password.length > 20 || password.includes(' '))
    throw new Refusal(400, 'login.error.invalid_data', 'The password must have 6 to 20 characters without spaces.');
}

export class Accounts {
  #store;
  #codes = new Map();  // "purpose:name" → { code, email, until, triesLeft }
  #isNewTooMany;

  // Tests bring as many players as they like.
  constructor(store, isTested) {
    this.#store = store;
    this.#isNewTooMany = isTested ? () => false : beyond(NEW_ACCOUNTS_PER_HOUR, 3600);
  }

  find(username) {
    return typeof username === 'string' ? this.#store.accounts.get(username.toLowerCase()) : undefined;
  }

  findByToken(token) {
    if (typeof token !== 'string' || token === '') return undefined;
    const wanted = digest(token);
    for (const account of this.#store.accounts.values()) {
      if (account.tokens.includes(wanted)) return account;
    }
    return undefined;
  }

  // The newest token stands first.
  isOlder(token, other) {
    const { tokens } = this.findByToken(token);
    return tokens.slice(0, tokens.indexOf(digest(token))).includes(digest(other));
  }

  async register(username, password, address) {
    if (typeof username !== 'string' || !/^[a-zA-Z0-9_]{3,15}$/.test(username))
      throw new Refusal(400, 'login.error.invalid_data', 'The name must have 3 to 15 letters, digits or underscores.');
    checkNewPassword(password);
    const taken = () => { if (this.find(username)) throw new Refusal(409, 'login.register.username_taken', 'This name is taken.'); };
    taken();
    if (this.#store.accounts.size >= ACCOUNTS_AT_MOST) throw new Refusal(503, 'login.error.server_error', 'There is no room for more accounts.');
    if (this.#isNewTooMany(address)) throw new Refusal(429, 'login.register.too_many', 'Too many new accounts from your network. Try again in an hour.');
    const account = { username, password: await hashPassword(password), tokens: [], email: '', emailVerified: false };
    taken();  // someone may have registered the name while the password was being hashed
    this.#store.accounts.set(username.toLowerCase(), account);
    this.#store.changed();
  }

  async login(username, password) {
    const account = this.find(username);
    if (!account || typeof password !== 'string' || !(await passwordFits(password, account)))
      throw new Refusal(401, 'login.error.invalid_credentials', 'Wrong name or password.');
    const token = crypto.randomBytes(32).toString('base64url');
    account.tokens = [digest(token), ...account.tokens].slice(0, TOKENS_KEPT);
    this.#store.changed();
    return token;
  }

  async checkPassword(account, password) {
    if (typeof password !== 'string' || !(await passwordFits(password, account)))
      throw new Refusal(400, 'auth.password.wrong', 'The current password is wrong.');
  }

  // Ends all logins but the one with this token. Passes to a voice room last until they run out.
  async setPassword(account, password, token = '') {
    checkNewPassword(password);
    account.password = await hashPassword(password);
    account.tokens = account.tokens.filter((kept) => kept === digest(token));
    this.#store.changed();
  }

  // There is no mail here: the code is printed where the server runs.
  sendCode(purpose, account, email) {
    if (typeof email !== 'string' || !/^[^\s@]+@[^\s@]+$/.test(email) || email.length > 200)
      throw new Refusal(400, 'auth.email.invalid', 'That is not an e-mail address.');
    const code = String(crypto.randomInt(1_000_000)).padStart(6, '0');
    this.#codes.set(`${purpose}:${account.username}`, { code, email, until: Date.now() + CODE_LIFETIME_MS, triesLeft: CODE_TRIES });
    console.log(`e-mail to ${account.username}: the code is ${code}`);
  }

  takeCode(purpose, account, code) {
    const key = `${purpose}:${account.username}`;
    const sent = this.#codes.get(key);
    const isRight = sent && sent.until >= Date.now() && sent.triesLeft-- > 0 && sent.code === textOf(code);
    if (!isRight)
      throw new Refusal(400, 'auth.email.code_invalid', 'The code is wrong or too old.');
    this.#codes.delete(key);
    return sent.email;
  }

  // The code last sent for a purpose, so that a test can read its "mail".
  lastCode(purpose, username) {
    return this.#codes.get(`${purpose}:${username}`)?.code;
  }

  findByEmail(email) {
    const wanted = textOf(email).toLowerCase();
    if (wanted === '') return undefined;
    return [...this.#store.accounts.values()].find((account) => account.emailVerified && account.email.toLowerCase() === wanted);
  }

  setEmail(account, email) {
    account.email = email;
    account.emailVerified = email !== '';
    this.#store.changed();
  }

  remove(account) {
    this.#store.accounts.delete(account.username.toLowerCase());
    this.#store.changed();
  }
}

// Routes below a path. Every handler returns its answer or throws a Refusal.
export function routesBelow(path, app, { tests }) {
  const isTooMany = beyond(REQUESTS_PER_MINUTE, 60);
  return (method, end, handler) => app[method](path + end, async (request, response) => {
    try {
      if (isTooMany(request.ip)) throw new Refusal(429, 'login.error.too_many', 'Too many tries. Wait a minute.');
      const answer = await handler(request.body ?? {}, request);
      const { late } = tests;
      if (method !== 'get' && late && (late.path ?? path + end) === path + end) {
        tests.late = null;
        if (late.seconds === undefined) return request.socket.destroy();
        await setTimeout(late.seconds * 1000);
      }
      response.json(answer);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      response.status(error.status).json({ message: error.message, messageKey: error.messageKey });
    }
  });
}

// For handlers that need to know who asks.
export const withAccount = (accounts) => (handler) => (body, request) => {
  const account = accounts.findByToken(bearerToken(request));
  if (!account) throw new Refusal(401, 'auth.session.expired', 'Please log in again.');
  return handler(account, body, request);
};

export function addAccountRoutes(app, accounts, world) {
  const route = routesBelow('/auth', app, world);
  const isCodeTooMany = beyond(CODES_PER_HOUR, 3600);
  const forAccount = withAccount(accounts);
  const success = (more) => ({ success: true, ...more });
  const setPassword = async (account, password, token) => {
    await accounts.setPassword(account, password, token);
    const player = world.players.get(account.username);
    if (player && !accounts.findByToken(player.token)) world.showOut(player, 'auth.password.change_success');
    return success();
  };

  route('post', '/register', async ({ username, password }, { ip }) => {
    await accounts.register(username, password, ip);
    return success();
  });
  route('post', '/login', async ({ username, password }) => ({ accessToken: await accounts.login(username, password) }));

  route('get', '/account/info', forAccount((account) => {
    const player = world.recordOf(account.username);
    return {
      username: account.username, displayName: player.displayName, renameCount: player.renameCount,
      email: account.email, emailVerified: account.emailVerified, hasEmail: account.email !== '',
    };
  }));

  // The first new name is free, every later one costs red diamonds.
  route('post', '/rename', forAccount((account, { displayName }) => {
    const name = textOf(displayName);
    if (!/^[A-Za-z0-9]{3,9}$/.test(name)) throw new Refusal(400, 'rename.error.invalid_chars', 'The name must have 3 to 9 letters or digits.');
    if (world.nameIsTaken(name, account.username)) throw new Refusal(409, 'rename.error.taken', 'This name is taken.');
    const player = world.recordOf(account.username);
    const costPaid = player.renameCount === 0 ? 0 : RENAME_PRICE;
    if (player.red_diamond < costPaid) throw new Refusal(402, 'rename.error.not_enough_red_diamond', 'Not enough red diamonds.');
    player.red_diamond -= costPaid;
    player.renameCount += 1;
    log(world, player, 'rename', { from: player.displayName, to: name });
    player.displayName = name;
    world.profileChanged(account.username);
    return success({ displayName: name, renameCount: player.renameCount, redDiamond: player.red_diamond, costPaid });
  }));

  route('post', '/settings/send-email-verify-code', forAccount((account, { email }) => {
    if (account.emailVerified && account.email === email) return success({ alreadyVerified: true, email });
    accounts.sendCode('verify', account, email);
    return success({ email });
  }));
  route('post', '/settings/verify-email-code', forAccount((account, { code }) => {
    accounts.setEmail(account, accounts.takeCode('verify', account, code));
    return success({ email: account.email });
  }));
  route('post', '/settings/send-email-delete-code', forAccount((account) => {
    accounts.sendCode('unlink', account, account.email);
    return success({ email: account.email });
  }));
  route('post', '/settings/verify-email-delete-code', forAccount((account, { code }) => {
    accounts.takeCode('unlink', account, code);
    accounts.setEmail(account, '');
    return success();
  }));

  route('post', '/settings/verify-current-password', forAccount(async (account, { currentPassword }) => {
    await accounts.checkPassword(account, currentPassword);
    return success();
  }));
  route('post', '/settings/change-password', forAccount(async (account, { currentPassword, newPassword }, request) => {
    await accounts.checkPassword(account, currentPassword);
    return setPassword(account, newPassword, bearerToken(request));
  }));

  // Whether an address belongs to an account is nobody's business, so the answer is the same either way.
  route('post', '/forgot-password/send-code', ({ email, newPassword }, { ip }) => {
    checkNewPassword(newPassword);
    const account = accounts.findByEmail(email);
    if (account && !isCodeTooMany(ip)) accounts.sendCode('forgot', account, account.email);
    return success({ email });
  });
  route('post', '/forgot-password/reset-with-code', async ({ email, code, newPassword }) => {
    checkNewPassword(newPassword);
    const account = accounts.findByEmail(email);
    if (!account) throw new Refusal(400, 'auth.email.code_invalid', 'The code is wrong or too old.');
    accounts.takeCode('forgot', account, code);
    return setPassword(account, newPassword);
  });

  route('delete', '/account', forAccount((account, { confirmUsername }) => {
    if (confirmUsername !== account.username)
      throw new Refusal(400, 'delete.account.error.mismatch', 'The name does not match.');
    world.removeForGood(account.username);
    accounts.remove(account);
    return success();
  }));
}

function bearerToken(request) {
  return /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? '';
}
