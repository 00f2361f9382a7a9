// What the client asks before it joins: may this version play, which servers are there, which maps.
import { routesBelow, withAccount } from './accounts.mjs';

const NEWEST_VERSION = '1.0.0';

// The address by which this client reached us, so that a player on another machine gets one that works there.
const baseAddress = (request) => `http://${request.headers.host}`;

export function addDirectoryRoutes(app, accounts, world) {
  app.post('/api/app-version/check', (request, response) => {
    response.json({
      platform: request.body?.platform ?? 'android',
      latestVersion: world.tests.mustUpdate || NEWEST_VERSION,
      forceUpdate: Boolean(world.tests.mustUpdate),
      outdated: Boolean(world.tests.mustUpdate),
      mustUpdate: Boolean(world.tests.mustUpdate),
      storeUrl: '',
    });
  });

  app.get('/api/servers', (request, response) => {
    const base = baseAddress(request);
    const server = (id, name, more) => ({
      id, name, status: 'online', players: world.players.size, maxPlayers: 1000, maintenance: false,
      gatewayUrl: base, gameUrl: base.replace('http:', 'ws:'), ...more,
    });
    response.json({
      regions: [
        { id: 'home', name: 'Home', servers: [server('practice', 'Practice')] },
        {
          id: 'far', name: 'Far away', servers: [
            server('busy', 'Busy', { players: 1000, status: 'full' }),
            // Its own address answers every request with 503.
            server('closed', 'Closed', { maintenance: true, status: 'maintenance', players: 0, gatewayUrl: `${base}/closed` }),
          ],
        },
      ],
    });
  });

  app.use('/closed', (request, response) => {
    response.status(503).json({ message: 'Under maintenance.', messageKey: 'server.maintenance.login_blocked' });
  });

  routesBelow('/api/maps', app, world)('get', '', withAccount(accounts)(({ username }) => ({
    maps: [...world.maps.values()].map((map) => ({
      id: map.id, name: map.row.title, description: map.row.description ?? '', width: map.size, height: map.size,
      mode: map.mode, spawnX: map.spawn.x, spawnY: map.spawn.y, ...map.rules,
    })),
    currentMapId: world.recordOf(username).mapId,
  })));
}
