// What a map looks like from afar: woods and open land, each on ground of its own, and steps in the slopes between them.
// Each region has its own kinds of ground, its own tree, and a landmark in its middle.
import { between, oneOf, seeded, sequence } from './chance.mjs';

const WOODS = { size: 17, from: 0.56 };   // how far apart they are, and how dense a wood has to be to count as one
const FIELDS = { size: 13, from: 0.62 };  // the same of open ground
const PATCH = { width: 3.5, height: 2.1, small: 0.06 };  // one for each such place; small ones lie along the edges
const STEP = 2;                           // how long a piece of a slope is
const ROW_UP = 1.7;                       // from one step to the next, which is shorter

export const regionAt = ({ regions }, x, y) => regions.reduce((nearest, region) => (
  Math.hypot(region.x - x, region.y - y) < Math.hypot(nearest.x - x, nearest.y - y) ? region : nearest));

// Numbers from 0 to 1 that change smoothly from place to place.
function hills(seed, size) {
  const corners = new Map();
  const corner = (column, row) => {
    const key = column * 1000 + row;
    if (!corners.has(key)) corners.set(key, sequence(seed + key)());
    return corners.get(key);
  };
  const smooth = (share) => share * share * (3 - 2 * share);
  return (x, y) => {
    const [column, row] = [Math.floor(x / size), Math.floor(y / size)];
    const [right, up] = [smooth(x / size - column), smooth(y / size - row)];
    const at = (line) => corner(column, line) * (1 - right) + corner(column + 1, line) * right;
    return at(row) * (1 - up) + at(row + 1) * up;
  };
}

export function landscapeOf(row) {
  const random = seeded(`${row.id} land`);
  const [woods, fields] = [WOODS, FIELDS].map(({ size }) => hills(Math.floor(random() * 1e6), size));
  return { random, woods, fields, isWood: (x, y) => woods(x, y) > WOODS.from, isField: (x, y) => fields(x, y) > FIELDS.from };
}

// Patches that overlap into fields and forest floors. `isKept` says where the ground stays as it is.
export function layGround(row, { random, woods, fields }, isKept) {
  const patches = [];
  const half = row.size / 2 - 4;
  for (let line = 0, y = -half; y < half; line++, y += PATCH.height) {
    for (let x = -half + (line % 2) * PATCH.width / 2; x < half; x += PATCH.width) {
      const place = { x: x + between(-0.6, 0.6, random), y: y + between(-0.4, 0.4, random) };
      const [inWood, inField] = [woods(place.x, place.y) - WOODS.from, fields(place.x, place.y) - FIELDS.from];
      const dense = Math.max(inWood, inField);
      if (dense < 0 || isKept(place.x, place.y)) continue;
      const { wood, field } = regionAt(row, place.x, place.y);
      patches.push({ name: `${inWood > 0 ? wood : field}_${dense < PATCH.small ? 2 : oneOf([0, 1], random)}`, ...place });
    }
  }
  return patches;
}

// Rows of steps, each shorter than the one below, and perhaps something on top: where there is room for the whole slope.
export function laySlopes(row, { random }, isFree) {
  const pieces = [];
  const half = row.size / 2 - 12;
  for (let tries = row.size * row.size * row.slopes.often; tries > 0; tries--) {
    const [x, y] = [between(-half, half, random), between(-half, half, random)];
    const length = Math.floor(between(3, 6, random));
    const rows = Math.min(Math.floor(between(1, row.slopes.rows + 1, random)), length - 2);
    const slope = Array.from({ length: rows }, (_, up) => Array.from({ length: length - up }, (_, piece) => ({
      name: `${row.slopes.kind}${piece === 0 ? '_w' : piece === length - up - 1 ? '_e' : ''}`,
      x: x + piece * STEP + up * STEP * 0.5, y: y + up * ROW_UP,
    }))).flat();
    if (row.slopes.tops) slope.push({ name: oneOf(row.slopes.tops, random), x: x + (length - 1) * STEP * between(0.35, 0.65, random), y: y + (rows - 0.4) * ROW_UP });
    const isApart = (piece) => pieces.every((other) => Math.abs(other.x - piece.x) > STEP * 2 || Math.abs(other.y - piece.y) > 4);
    if (slope.every((piece) => isFree(piece.x, piece.y) && isApart(piece))) pieces.push(...slope);
  }
  return pieces;
}
