import type { Texts } from '#l10n';

export const iconTexts: Partial<Texts> = {
  iconLabelMenuBook: 'Menú Reservar',
  iconLabelKanban: 'Kanban',
  iconLabelTask: 'tarea',
  iconLabelRule: 'regla',
  iconLabelLightbulb: 'bombilla',
  iconLabelScience: 'ciencia',
  iconLabelMail: 'correo',
  iconLabelCall: 'llamar',
  iconLabelVideocam: 'videocámara',
  iconLabelMic: 'micrófono',
  iconLabelHeadphones: 'auriculares',
  iconLabelPerson: 'persona',
};
