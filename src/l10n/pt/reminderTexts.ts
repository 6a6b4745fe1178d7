import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt');

export const reminderTexts: Partial<Texts> = {
  calendarPermissionNotGrantedCannotDeleteEvent:
    'Sem acesso ao calendário, o evento adicionado não pode ser eliminado.',
  chooseAtLeastOneReminderTarget: 'Escolha pelo menos “Lembrete da app” ou “Calendário”',
  reminderSavedButAppAndCalendarFailed: (time) =>
    `Hora guardada: ${time}, mas o lembrete da app e o calendário falharam`,
  reminderSavedButAppReminderFailed: (time) => `Hora guardada: ${time}, mas o lembrete da app falhou`,
  settingReminder: 'A definir lembrete…',
  clearingReminder: 'A remover lembrete…',
  setReminderForWholeNote: 'Criar lembrete para toda a nota',
  butCalendarEventDeletionFailed: (message) => `${message}, mas o evento do calendário não foi eliminado`,
  calendarEventsStillRemain: (count) => `Verificação após eliminar: ainda restam ${count} eventos no calendário.`,
  deleteCalendarEventFailed: (error) => `Não foi possível eliminar o evento do calendário: ${error}`,
  deletionCheckUnconfirmed: 'Verificação após eliminar: não se sabe se o evento ainda existe.',
  deletionCheckEventStillExists: 'Verificação após eliminar: o evento ainda está no calendário.',
  reminderPresetsRemindIn: (duration) => `Lembrar dentro de ${duration}`,
  reminderCount: (count) => plural(count, { zero: '0 lembretes', one: '1 lembrete', other: `${count} lembretes` }),
  overdueTodosHelp:
    'Toque no círculo para concluir ou deslize para a esquerda para adiar ou ignorar desta vez. (Nas tarefas que se repetem, o círculo conclui apenas este lembrete, não a tarefa; os próximos mantêm-se.)',
  overdueSkipThisTime: 'Ignorar desta vez',
  overdueSkippedReminder: 'Lembrete ignorado',
  snoozeInTenMinutes: 'Em 10 minutos',
  overdueMinutes: (minutes) => `${minutes} min atrasado`,
  overdueHours: (hours) => `${hours} h atrasado`,
  overdueDays: (days) => `${days} d atrasado`,
  reminderAlertApp: 'Lembrete da app',
  reminderCancelledWithNote: 'Os lembretes pendentes desta nota e das suas tarefas também serão cancelados.',
  openForNextReminders: 'Abra o Corvelin para que os seus lembretes recorrentes continuem a tocar.',
  scheduleSettings: 'Definições da agenda',
  scheduleCalendarDisplay: 'Apresentação do calendário',
  inAppReminder: 'Lembrete na app',
  chooseAppReminderOrCalendarSync: 'Escolha o lembrete da app ou o calendário',
  reminderPresetsResetMessage:
    'As predefinições voltam: 1 hora, 1 dia, 1 semana, 1 mês. A sua ordem e os seus tempos serão substituídos.',
  overdueOnlyThisReminderCompleted: 'Só este lembrete foi concluído; a tarefa continua aberta e os próximos mantêm-se',
  reminderRingsWhileOpen: 'Os lembretes na app só tocam enquanto o Corvelin está aberto.',
  allowNotificationsTitle: 'Permitir notificações',
  allowNotificationsHelp:
    'Permita as notificações do Corvelin nas definições do telemóvel ou do navegador e defina o lembrete novamente.',
  connectCalendar: 'Ligar o seu calendário',
  connectCalendarHint:
    'Os lembretes tocam então no telemóvel mesmo com o Corvelin fechado. Serve qualquer servidor de calendário compatível com CalDAV.',
  calendarServerAddress: 'Endereço do servidor',
  calendarConnect: 'Ligar',
  calendarConnected: 'Calendário ligado',
  calendarOnThisDeviceOnly: 'Este calendário está apenas neste dispositivo.',
  calendarOnServer: (server: string) => `No seu calendário em ${server}`,
  phonesFetchCalendarsSlowly: 'O telemóvel pode só saber disto 15 minutos depois.',
  calendarRingsAt: (time: string) => `Aviso do calendário: ${time}`,
  calendarServerUnreachable: 'O servidor não responde. Verifique o endereço e a sua ligação.',
  calendarLoginUnsupported: 'Este servidor só aceita inícios de sessão Digest, que o Corvelin não pode usar.',
  noCalendarsAtAddress: 'Não há calendários neste endereço.',
  repeatEveryDay: 'Todos os dias',
  repeatEveryWeek: 'Todas as semanas',
  repeatEveryMonth: 'Todos os meses',
  repeatEveryYear: 'Todos os anos',
  reminderPresetReorderHint: 'Mantenha premido e arraste para ordenar',
  calendarPermissionOffCannotSync: 'O acesso ao calendário está desativado. Não é possível sincronizar.',
  notificationPermissionOffCannotSetReminders: 'As notificações estão desativadas. Não é possível criar lembretes.',
};
