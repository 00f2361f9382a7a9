// The shop: things and boxes of skins for red diamonds. Its orders come over HTTP and are charged to the same record that
// the room keeps; the room says nothing of them by itself.
import { refuse, routesBelow, withAccount } from './accounts.mjs';
import { winBuildingSkin } from '../clans/buildingSkins.mjs';
import { today } from '../world/days.mjs';
import { addToBag } from '../things/items.mjs';
import { log } from '../world/logs.mjs';
import { dbIdOf } from '../world/player.mjs';
import { creditTopUp, topUps } from './topups.mjs';
import { BOX_SETS, openBox, tellPurseFirst } from '../things/wardrobe.mjs';

const OFFERS = [
  { id: 'food', name: 'Travel food', price: 40, itemType: 'food', evolved: 4, quantity: 5 },
  { id: 'potions', name: 'Healing potions', price: 300, itemType: 'potion', evolved: 1, quantity: 3 },
  { id: 'box', name: 'Rare box', price: 250, boxKey: 'box-rare', quantity: 1 },
  { id: 'buildingBox', name: 'Building box', price: 300, boxKey: 'box-legend', isForBuildings: true, quantity: 1 },
  { id: 'snack', name: 'Daily snack', price: 0, itemType: 'food', evolved: 0, quantity: 1 },  // the last, as it goes for the day once it is taken
];
const BOX_PRICES = { 'box-common': 100, 'box-rare': 250, 'box-epic': 600 };

export const newRecord = () => ({ snackDate: '' });  // when the free offer was taken

function checkPurse({ record }, price) {
  if (record.red_diamond < price) refuse(402, 'msg.shop.not_enough_red_diamond');
}

const hasHadSnack = (world, { snackDate }) => snackDate === today(world).date;

function giveItem({ world, ...buyer }, { price, itemType, quantity, evolved }) {
  if (price === 0 && hasHadSnack(world, buyer.record)) refuse(409, 'msg.shop.come_back_tomorrow');
  if (!addToBag(buyer, itemType, quantity, evolved)) refuse(409, 'msg.bag_full');
  if (price === 0) buyer.record.snackDate = today(world).date;
  return { type: 'item', quantity };
}

function giveSkin(buyer, { boxKey }) {
  const { id, skinType, evolved } = openBox(buyer, boxKey);
  return { type: 'skin_box', quantity: 1, skinId: id, skinType, evolved, boxKey };
}

function giveBuildingSkin({ record }) {
  const { id: buildingSkinId, ...skin } = winBuildingSkin(record);
  return { type: 'building_skin', quantity: 1, buildingSkinId, ...skin };
}

function give(buyer, offer) {
  if (offer.isForBuildings) return giveBuildingSkin(buyer);
  return offer.boxKey ? giveSkin(buyer, offer) : giveItem(buyer, offer);
}

// As lines of the log name what was bought.
function namedInLog({ type, skinType, evolved, skinKey, buildingType }, offer) {
  if (type === 'building_skin') return { k: 'bskin', t: buildingType, s: skinKey };
  if (type === 'skin_box') return { k: 'skin', t: skinType, e: evolved };
  return { t: offer.itemType, e: offer.evolved, q: offer.quantity };
}

// A box of skins for its price.
function sellBox(buyer, boxKey) {
  const { world, record } = buyer;
  record.red_diamond -= BOX_PRICES[boxKey];
  const skin = openBox(buyer, boxKey);
  log(world, record, 'shop_buy', { items: [{ k: 'skin', t: skin.skinType, e: skin.evolved }], price: BOX_PRICES[boxKey] });
  world.store.changed();
  return skin;
}

export const answers = {
  open_skin_box(world, player, { boxKey }) {
    const answer = (result) => player.send('open_skin_box_result', { success: false, message: '', ...result });
    if (!Object.hasOwn(BOX_PRICES, boxKey)) return answer({ message: 'msg.refused' });
    if (player.record.red_diamond < BOX_PRICES[boxKey]) return answer({ message: 'msg.shop.not_enough_red_diamond' });
    answer({ success: true, skin: sellBox(player, boxKey) });
    player.sendProfile();
  },
};

export function addShopRoutes(app, accounts, world) {
  const shop = routesBelow('/api/shop', app, world);
  const skins = routesBelow('/skin', app, world);
  // Nobody buys for somebody else.
  const forBuyer = (handler) => withAccount(accounts)(({ username }, order) => {
    if (order.playerId !== dbIdOf(username)) refuse(403, 'msg.refused');
    const answer = handler({ world, username, record: world.recordOf(username) }, order);
    world.store.changed();
    return answer;
  });

  shop('get', '/items', withAccount(accounts)(({ username }) => ({
    shopItems: OFFERS.map(({ id, name, price, itemType, evolved, boxKey, quantity }) => ({
      id, name, description: '', priceRedDiamond: price, quantity, isActive: price > 0 || !hasHadSnack(world, world.recordOf(username)),
      ...(boxKey ? { shopItemType: 'skin_box', skinBoxId: boxKey } : { shopItemType: 'item', itemId: `${itemType}_${evolved}` }),
    })),
  })));
  shop('post', '/purchase/red-diamond', forBuyer((buyer, { shopItemId }) => {
    const offer = OFFERS.find(({ id }) => id === shopItemId) ?? refuse(404, 'msg.refused');
    checkPurse(buyer, offer.price);
    const itemsReceived = give(buyer, offer);
    buyer.record.red_diamond -= offer.price;
    log(world, buyer.record, 'shop_buy', { items: [namedInLog(itemsReceived, offer)], price: offer.price });
    return { success: true, newRedDiamondBalance: buyer.record.red_diamond, itemsReceived };
  }));
  shop('get', '/iap-packages', withAccount(accounts)(({ username }) => ({ iapPackages: topUps(world, world.recordOf(username)) })));
  shop('post', '/purchase/iap', forBuyer(creditTopUp));

  skins('get', '/boxes', () => ({
    success: true,
    data: Object.entries(BOX_PRICES).map(([boxKey, priceRedDiamond]) => (
      { id: boxKey, boxKey, name: boxKey, description: '', evolvedPool: BOX_SETS[boxKey], isActive: true, priceRedDiamond })),
  }));
  // The player pays what he saw, or nothing.
  skins('post', '/open-box', forBuyer((buyer, { boxKey, priceRedDiamond }) => {
    if (!Object.hasOwn(BOX_PRICES, boxKey) || priceRedDiamond !== BOX_PRICES[boxKey]) refuse(409, 'msg.refused');
    checkPurse(buyer, priceRedDiamond);
    const skin = sellBox(buyer, boxKey);
    tellPurseFirst(buyer);
    return { success: true, message: '', data: skin };
  }));
}
