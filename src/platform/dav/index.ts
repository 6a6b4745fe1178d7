export { DavClient, pageFailure } from './DavClient';
export { escapeXml, findAll, type Xml } from './davXml';
export { isOpenToOthers } from './isOpenToOthers';
export { readable } from './readable';
export { serversNamed } from './serversNamed';
