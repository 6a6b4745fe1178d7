// Node runs this before it reads the script itself, which an older one could not even parse.
const wanted = require('../package.json').engines.node.replace('>=', '');
const present = process.versions.node;
if (present.localeCompare(wanted, 'en', { numeric: true }) < 0) {
  console.error(`Corvelin needs Node ${wanted} or newer, and this is ${present}. See https://nodejs.org`);
  process.exit(1);
}
