// What is left to chance in workshops, unless a test has said how it ends.
export const roll = (player, percent) => {
  const isLucky = player.nextRoll ?? Math.random() * 100 < percent;
  player.nextRoll = null;
  return isLucky;
};

export const controls = {
  // {username, lucky}: how the player's next roll ends.
  roll(world, { lucky }, player) {
    player.nextRoll = Boolean(lucky);
  },
};
