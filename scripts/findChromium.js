import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome.exe', 'msedge.exe'];

/**
 * The browser that the tests run in: the one that the setting CHROMIUM names, else one on PATH.
 * Undefined leaves the choice to the test tool, which has a download of its own.
 */
export function findChromium() {
  return process.env.CHROMIUM || findProgram(names);
}

/** Chromium without its own windows, which needs half the work for each page. It grants pages nothing. */
export function findPlainChromium() {
  return process.env.CHROMIUM || findProgram(['chromium-headless-shell']);
}

function findProgram(/** @type {readonly string[]} */ names) {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram);
}

function isProgram(/** @type {string} */ path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
