/* Every command loads this file first, and a Node.js of any age can read it: no newer words here. */
var version = process.versions.node.split('.').map(Number)
if (version[0] < 20 || (version[0] === 20 && version[1] < 19)) {
  console.error('\nTovalen needs Node.js 20.19 or newer; this is ' + process.versions.node + '.\n')
  process.exit(1)
}
