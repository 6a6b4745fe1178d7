export { DavClient, type DavLogin } from './DavClient';
export { escapeXml, findAll, readXml, type Xml } from './davXml';
