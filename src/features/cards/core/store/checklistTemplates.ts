import type { FirstTexts } from '#l10n';
import { CardTemplate } from '../records/CardTemplate';

/** A stored template with this id prefix hides the built-in one whose id follows. */
const hiddenPrefix = '__hidden_builtin_template__:';

export const builtinTemplateIds: ReadonlySet<string> = new Set(['travel_packing_v1', 'business_trip_v1']);

export function hiddenBuiltinTemplate(id: string): CardTemplate {
  return CardTemplate.fromJson({ id: hiddenPrefix + id });
}

/** What the user can choose from, by name. The built-in templates speak the shown language. */
export function visibleChecklistTemplates(stored: readonly CardTemplate[], texts: FirstTexts): readonly CardTemplate[] {
  const storedIds = new Set(stored.map((template) => template.id));
  const builtin = builtinChecklistTemplates(texts).filter(({ id }) => !storedIds.has(hiddenPrefix + id));
  const builtinIds = new Set(builtin.map((template) => template.id));
  const own = stored.filter(({ id }) => !id.startsWith(hiddenPrefix) && !builtinIds.has(id));
  return [...builtin, ...own].sort((a, b) => a.name.localeCompare(b.name));
}

function builtinChecklistTemplates(texts: FirstTexts): readonly CardTemplate[] {
  return [
    CardTemplate.fromJson({
      id: 'travel_packing_v1',
      name: texts.templateTravelPackingList,
      items: [
        texts.templateTravelIdPassport,
        texts.templateTravelTickets,
        texts.templateTravelWallet,
        texts.templateBusinessPhone,
        texts.templateTravelEarphones,
        texts.templateBusinessCables,
        texts.templateTravelClothes,
        texts.templateTravelToiletries,
        texts.templateTravelMedicine,
        texts.templateTravelUmbrella,
      ],
    }),
    CardTemplate.fromJson({
      id: 'business_trip_v1',
      name: texts.templateBusinessTripEssentials,
      items: [
        texts.templateBusinessLaptop,
        texts.templateBusinessBadge,
        texts.templateBusinessPhone,
        texts.templateBusinessCables,
        texts.templateBusinessDocuments,
        texts.templateBusinessCards,
        texts.templateBusinessSpareClothes,
        texts.templateBusinessMeetingInfo,
      ],
    }),
  ];
}
