// One telling sample of every message that the room can send, to test how a client reads them.
//
// A sample is the payload itself, or a function of the player it goes to where the client would refuse a stranger's.
import { clans } from './samples/clan.mjs';
import { possessions } from './samples/possessions.mjs';
import { world } from './samples/world.mjs';

export const samples = { ...world, ...possessions, ...clans };

// These end the visit and are only sent when they are asked for by name.
export const farewells = ['anotherDeviceLogin', 'pause_kick', 'server_maintenance_kick'];
