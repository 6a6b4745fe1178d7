/** Where the user's own names of priorities are stored, for all cards. */
export const priorityLabelsKey = 'cards_note_todo_priority_labels_global_v1';

/** What earlier versions stored when nobody had chosen a label: high, medium, low, none. */
export const usualPriorityLabels: readonly (readonly [string, string, string, string])[] = [
  ['高', '中', '低', '无'],
  ['High', 'Medium', 'Low', 'None'],
  ['高的', '中等的', '低的', '無'],
  ['高い', '中くらい', '低い', 'なし'],
  ['높은', '중간', '낮은', '없음'],
  ['Alto', 'Medio', 'Bajo', 'Ninguno'],
  ['Élevé', 'Moyen', 'Faible', 'Aucun'],
  ['Hoch', 'Mittel', 'Niedrig', 'Keine'],
  ['Alto', 'Médio', 'Baixo', 'Nenhum'],
  ['عالي', 'واسطة', 'قليل', 'لا أحد'],
  ['उच्च', 'मध्यम', 'कम', 'कोई नहीं'],
  ['Tinggi', 'Sedang', 'Rendah', 'Tidak ada'],
];
