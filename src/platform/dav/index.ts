export { DavClient, type DavLogin } from './DavClient';
export { escapeXml, findAll, type Xml } from './davXml';
export { isOpenToOthers } from './isOpenToOthers';
export { serversNamed } from './serversNamed';
