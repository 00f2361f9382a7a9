// Seats in rooms: whoever loses the connection finds his own again.
const KEPT_SECONDS = 30;
const FIRST_OWN_CODE = 4000;  // lower close codes come from the network

// Somebody with the same name has come in by another door.
export const ANOTHER_DEVICE = 4011;

// For a connection that broke. Whoever was removed keeps no seat.
export function keepSeat(room, client, code) {
  if (code < FIRST_OWN_CODE) room.allowReconnection(client, KEPT_SECONDS).catch(() => {});
}
