import { integerIn, parseObject, textIn } from '../remote/remoteRecords';

/** Tells every device by which rules the folder is used. */
export interface CardsSyncV2Format {
  readonly protocolVersion: number;
  readonly layout: string;
  readonly createdAtMicros: number;
  readonly createdByDevice: string;
}

export const CardsSyncV2Format = {
  create(createdAtMicros: number, createdByDevice: string): CardsSyncV2Format {
    return { protocolVersion: 2, layout: 'heads+checkpoint+segment+cas', createdAtMicros, createdByDevice };
  },

  /** Throws when it is none. */
  parse(text: string): CardsSyncV2Format {
    const json = parseObject(text);
    return {
      protocolVersion: integerIn(json, 'protocolVersion'),
      layout: textIn(json, 'layout'),
      createdAtMicros: integerIn(json, 'createdAtMicros'),
      createdByDevice: textIn(json, 'createdByDevice'),
    };
  },
};
