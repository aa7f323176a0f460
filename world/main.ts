import { battleServer, gameServer } from './server/servers.ts';

const port = (name: string) => Number(process.env[name] ?? 0);

const game = gameServer();
const battle = battleServer();
const addresses = {
  gameServer: await game.listen(port('GAME_PORT')),
  battleServer: await battle.listen(port('BATTLE_PORT')),
};
// Whoever starts the world reads where it is from this line.
console.log(JSON.stringify(addresses));

const stop = () => Promise.all([game.close(), battle.close()]).then(() => process.exit());
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
