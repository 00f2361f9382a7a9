// Top-ups: red diamonds for money. The platform's store is played, too: it takes no money, but keeps account of it like a
// real one. It hands a payment over until that is confirmed, and the shop credits each payment once.
import crypto from 'node:crypto';
import { refuse, routesBelow, withAccount } from './accounts.mjs';
import { today } from '../world/days.mjs';
import { log } from '../world/logs.mjs';

// Prices are in dollars. The hoard is no longer in the store.
const PACKAGES = [
  { id: 'handful', productId: 'red_diamonds_100', name: 'Handful of diamonds', amount: 100, price: 1 },
  { id: 'pouch', productId: 'red_diamonds_500', name: 'Pouch of diamonds', amount: 500, bonus: 50, price: 5 },
  { id: 'chest', productId: 'red_diamonds_1200', name: 'Chest of diamonds', amount: 1200, price: 9.5 },
  { id: 'hoard', productId: 'red_diamonds_9000', name: 'Hoard of diamonds', amount: 9000 },
  { id: 'taste', name: 'A taste of diamonds', amount: 10, priceUsd: '0.00' },  // once a day
];
const FOR_A_DOLLAR = { USD: 1, VND: 26_000, EUR: 0.87, JPY: 153, SAR: 3.75 };

export const newRecord = () => ({ tasteDate: '' });  // when the free diamonds were taken

const paymentsOf = ({ store }) => (store.shared.payments ??= []);

// Who registers under the same name is somebody else.
export function removed(world, username) {
  world.store.shared.payments = paymentsOf(world).filter(({ customer }) => customer !== username);
}

const hasHadTaste = (world, { tasteDate }) => tasteDate === today(world).date;

export const topUps = (world, record) => PACKAGES.map(({ id, productId = '', name, amount, bonus = 0, priceUsd = '' }) => ({
  id, productId, name, description: '', redDiamondAmount: amount, bonusAmount: bonus, priceUsd, isSandbox: !productId,
  isActive: productId !== '' || !hasHadTaste(world, record),
}));

// However often it is asked for the same payment.
export function creditTopUp({ world, username, record }, { iapPackageId, receipt }) {
  const { productId, amount, bonus = 0 } = PACKAGES.find(({ id }) => id === iapPackageId) ?? refuse(404, 'msg.refused');
  if (!productId && hasHadTaste(world, record)) refuse(409, 'msg.shop.come_back_tomorrow');
  if (!productId) record.tasteDate = today(world).date;
  const payment = productId && (paymentsOf(world).find((one) => one.receipt === receipt && one.productId === productId) ?? refuse(400, 'msg.refused'));
  const alreadyProcessed = Boolean(payment?.creditedTo);
  if (!alreadyProcessed) {
    record.red_diamond += amount + bonus;
    log(world, record, 'topup', { rd: amount + bonus });
  }
  if (payment) payment.creditedTo ??= username;
  return { success: true, redDiamondAdded: amount + bonus, alreadyProcessed, newRedDiamondBalance: record.red_diamond };
}

function pay(world, customer, productId) {
  if (!PACKAGES.some((one) => one.productId === productId && one.price)) refuse(404, 'msg.refused');
  const isWaiting = paymentsOf(world).some((one) => one.customer === customer && one.productId === productId && !one.isConfirmed);
  if (isWaiting) refuse(409, 'msg.refused');
  const payment = { transactionId: crypto.randomUUID(), receipt: crypto.randomUUID(), customer, productId, isConfirmed: false };
  paymentsOf(world).push(payment);
  world.store.changed();
  return payment;
}

export function addStoreRoutes(app, accounts, world) {
  const store = routesBelow('/store', app, world);
  const forCustomer = withAccount(accounts);

  store('post', '/products', ({ productIds }) => {
    const { locale = 'en-US', currency = 'USD' } = world.tests.store ?? {};
    const writer = new Intl.NumberFormat(locale, { style: 'currency', currency });
    const products = PACKAGES.filter(({ productId, price }) => price && [productIds].flat().includes(productId)).map(({ productId, price }) => {
      const cents = Math.round(100 * price * FOR_A_DOLLAR[currency]);
      return { id: productId, localizedPriceString: writer.format(cents / 100), priceMillionths: cents * 10_000, isoCurrencyCode: currency };
    });
    return { products };
  });
  store('post', '/pay', forCustomer(({ username }, { productId }) => {
    if (world.tests.store?.refuses) refuse(402, 'msg.refused');
    return { transactionId: pay(world, username, productId).transactionId };
  }));
  store('get', '/unconfirmed', forCustomer(({ username }) => ({
    purchases: paymentsOf(world).filter(({ customer, isConfirmed }) => customer === username && !isConfirmed)
      .map(({ transactionId, productId, receipt }) => ({ transactionId, productId, receipt })),
  })));
  store('post', '/confirm', forCustomer(({ username }, { transactionId }) => {
    const payment = paymentsOf(world).find((one) => one.transactionId === transactionId && one.customer === username) ?? refuse(404, 'msg.refused');
    payment.isConfirmed = true;
    world.store.changed();
    return {};
  }));
}

export const controls = {
  // {locale?, currency?, refuses?}: how the store asks for money, and that it gets none.
  store(world, settings) { world.tests.store = settings; },
};
