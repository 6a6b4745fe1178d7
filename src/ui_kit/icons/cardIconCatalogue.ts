import accessTime from 'icon:ic:outline-access-time';
import accountBalanceWallet from 'icon:ic:outline-account-balance-wallet';
import alarm from 'icon:ic:outline-alarm';
import alternateEmail from 'icon:ic:outline-alternate-email';
import article from 'icon:ic:outline-article';
import assignment from 'icon:ic:outline-assignment';
import attachFile from 'icon:ic:outline-attach-file';
import audiotrack from 'icon:ic:outline-audiotrack';
import autoAwesome from 'icon:ic:outline-auto-awesome';
import barChart from 'icon:ic:outline-bar-chart';
import bolt from 'icon:ic:outline-bolt';
import book from 'icon:ic:outline-book';
import brush from 'icon:ic:outline-brush';
import bugReport from 'icon:ic:outline-bug-report';
import build from 'icon:ic:outline-build';
import calendarMonth from 'icon:ic:outline-calendar-month';
import call from 'icon:ic:outline-call';
import campaign from 'icon:ic:outline-campaign';
import cloud from 'icon:ic:outline-cloud';
import cloudDone from 'icon:ic:outline-cloud-done';
import code from 'icon:ic:outline-code';
import colorLens from 'icon:ic:outline-color-lens';
import dashboardCustomize from 'icon:ic:outline-dashboard-customize';
import description from 'icon:ic:outline-description';
import directionsCar from 'icon:ic:outline-directions-car';
import draw from 'icon:ic:outline-draw';
import editNote from 'icon:ic:outline-edit-note';
import emojiObjects from 'icon:ic:outline-emoji-objects';
import eventNote from 'icon:ic:outline-event-note';
import factCheck from 'icon:ic:outline-fact-check';
import fitnessCenter from 'icon:ic:outline-fitness-center';
import flag from 'icon:ic:outline-flag';
import flightTakeoff from 'icon:ic:outline-flight-takeoff';
import folder from 'icon:ic:outline-folder';
import forum from 'icon:ic:outline-forum';
import groupWork from 'icon:ic:outline-group-work';
import groups from 'icon:ic:outline-groups';
import headphones from 'icon:ic:outline-headphones';
import home from 'icon:ic:outline-home';
import image from 'icon:ic:outline-image';
import insights from 'icon:ic:outline-insights';
import inventory2 from 'icon:ic:outline-inventory-2';
import key from 'icon:ic:outline-key';
import labelIcon from 'icon:ic:outline-label';
import lightbulb from 'icon:ic:outline-lightbulb';
import link from 'icon:ic:outline-link';
import localCafe from 'icon:ic:outline-local-cafe';
import localHospital from 'icon:ic:outline-local-hospital';
import locationOn from 'icon:ic:outline-location-on';
import lock from 'icon:ic:outline-lock';
import map from 'icon:ic:outline-map';
import medication from 'icon:ic:outline-medication';
import menuBook from 'icon:ic:outline-menu-book';
import micNone from 'icon:ic:outline-mic-none';
import monitorHeart from 'icon:ic:outline-monitor-heart';
import movieCreation from 'icon:ic:outline-movie-creation';
import musicNote from 'icon:ic:outline-music-note';
import notifications from 'icon:ic:outline-notifications';
import palette from 'icon:ic:outline-palette';
import payments from 'icon:ic:outline-payments';
import photoCamera from 'icon:ic:outline-photo-camera';
import psychology from 'icon:ic:outline-psychology';
import pushPin from 'icon:ic:outline-push-pin';
import questionAnswer from 'icon:ic:outline-question-answer';
import recordVoiceOver from 'icon:ic:outline-record-voice-over';
import restaurantMenu from 'icon:ic:outline-restaurant-menu';
import rocketLaunch from 'icon:ic:outline-rocket-launch';
import rule from 'icon:ic:outline-rule';
import savings from 'icon:ic:outline-savings';
import schedule from 'icon:ic:outline-schedule';
import school from 'icon:ic:outline-school';
import science from 'icon:ic:outline-science';
import selfImprovement from 'icon:ic:outline-self-improvement';
import settingsSuggest from 'icon:ic:outline-settings-suggest';
import shield from 'icon:ic:outline-shield';
import shoppingBag from 'icon:ic:outline-shopping-bag';
import shoppingCart from 'icon:ic:outline-shopping-cart';
import speakerNotes from 'icon:ic:outline-speaker-notes';
import stickyNote2 from 'icon:ic:outline-sticky-note-2';
import taskAlt from 'icon:ic:outline-task-alt';
import terminal from 'icon:ic:outline-terminal';
import timeline from 'icon:ic:outline-timeline';
import tipsAndUpdates from 'icon:ic:outline-tips-and-updates';
import today from 'icon:ic:outline-today';
import travelExplore from 'icon:ic:outline-travel-explore';
import videocam from 'icon:ic:outline-videocam';
import viewKanban from 'icon:ic:outline-view-kanban';
import workspacePremium from 'icon:ic:outline-workspace-premium';
import bookmarkBorder from 'icon:ic:round-bookmark-border';
import chatBubbleOutline from 'icon:ic:round-chat-bubble-outline';
import checkCircleOutline from 'icon:ic:round-check-circle-outline';
import checklist from 'icon:ic:round-checklist';
import doneAll from 'icon:ic:round-done-all';
import favoriteBorder from 'icon:ic:round-favorite-border';
import mailOutline from 'icon:ic:round-mail-outline';
import personOutline from 'icon:ic:round-person-outline';
import pieChartOutline from 'icon:ic:round-pie-chart-outline';
import starOutline from 'icon:ic:round-star-outline';
import workOutline from 'icon:ic:round-work-outline';
import type { ShownTexts } from '#l10n';
import type { IconShape } from '#ui_kit';

type Row = readonly [key: string, icon: IconShape, label: keyof ShownTexts, direction?: 'mirrored'];

/** The icons that a card can have, in the order in which they are offered. Cards store the keys: never rename one. */
export const cardIconCatalogue: readonly Row[] = [
  ['auto', autoAwesome, 'auto'],
  ['note', stickyNote2, 'iconLabelNote'],
  ['memo', description, 'iconLabelMemo'],
  ['article', article, 'iconLabelArticle'],
  ['edit_note', editNote, 'iconLabelEditNote'],
  ['event_note', eventNote, 'iconLabelEventNote', 'mirrored'],
  ['menu_book', menuBook, 'iconLabelMenuBook'],
  ['book', book, 'book'],
  ['folder', folder, 'iconLabelFolder'],
  ['inventory', inventory2, 'iconLabelInventory'],
  ['dashboard', dashboardCustomize, 'iconLabelDashboard'],
  ['kanban', viewKanban, 'iconLabelKanban'],
  ['checklist', checklist, 'checklist'],
  ['todo', checkCircleOutline, 'toDo'],
  ['task', taskAlt, 'iconLabelTask'],
  ['assignment', assignment, 'iconLabelAssignment', 'mirrored'],
  ['fact_check', factCheck, 'iconLabelFactCheck'],
  ['rule', rule, 'iconLabelRule'],
  ['done_all', doneAll, 'iconLabelDoneAll'],
  ['idea', emojiObjects, 'iconLabelIdeas'],
  ['lightbulb', lightbulb, 'iconLabelLightbulb'],
  ['sparkles', autoAwesome, 'iconLabelSparkles'],
  ['tips', tipsAndUpdates, 'iconLabelTips'],
  ['psychology', psychology, 'iconLabelPsychology'],
  ['science', science, 'iconLabelScience'],
  ['chat', chatBubbleOutline, 'iconLabelChat'],
  ['forum', forum, 'iconLabelForum'],
  ['question_answer', questionAnswer, 'iconLabelQuestionAnswer'],
  ['speaker_notes', speakerNotes, 'iconLabelSpeakerNotes'],
  ['campaign', campaign, 'iconLabelCampaign'],
  ['record_voice', recordVoiceOver, 'attachmentRecordVoice'],
  ['mail', mailOutline, 'iconLabelMail'],
  ['alternate_email', alternateEmail, 'iconLabelAlternateEmail'],
  ['call', call, 'iconLabelCall'],
  ['videocam', videocam, 'iconLabelVideocam'],
  ['mic', micNone, 'iconLabelMic'],
  ['headphones', headphones, 'iconLabelHeadphones'],
  ['groups', groups, 'iconLabelGroups'],
  ['person', personOutline, 'iconLabelPerson'],
  ['group_work', groupWork, 'iconLabelGroupWork'],
  ['link', link, 'iconLabelLink'],
  ['attachment', attachFile, 'iconLabelAttachment'],
  ['bookmark', bookmarkBorder, 'iconLabelBookmark'],
  ['flag', flag, 'iconLabelFlag'],
  ['label', labelIcon, 'iconLabelLabel', 'mirrored'],
  ['pin', pushPin, 'iconLabelPin'],
  ['star', starOutline, 'iconStar'],
  ['favorite', favoriteBorder, 'iconFavorite'],
  ['bolt', bolt, 'iconBolt'],
  ['shield', shield, 'iconShield'],
  ['lock', lock, 'iconLock'],
  ['key', key, 'iconKey'],
  ['palette', palette, 'iconPalette'],
  ['color_lens', colorLens, 'iconColorLens'],
  ['brush', brush, 'brush'],
  ['draw', draw, 'iconDraw'],
  ['image', image, 'imageLabel'],
  ['camera', photoCamera, 'iconCamera'],
  ['movie', movieCreation, 'iconMovie'],
  ['music', musicNote, 'music'],
  ['audio', audiotrack, 'audio'],
  ['calendar', calendarMonth, 'iconCalendar'],
  ['today', today, 'dateToday'],
  ['schedule', schedule, 'iconSchedule'],
  ['alarm', alarm, 'iconAlarm'],
  ['notifications', notifications, 'iconNameNotifications'],
  ['time', accessTime, 'iconNameTime'],
  ['location', locationOn, 'iconNameLocation'],
  ['map', map, 'iconNameMap'],
  ['home', home, 'home'],
  ['travel', travelExplore, 'travel'],
  ['flight', flightTakeoff, 'iconNameFlight', 'mirrored'],
  ['car', directionsCar, 'iconNameCar'],
  ['restaurant', restaurantMenu, 'iconNameRestaurant'],
  ['cafe', localCafe, 'cafe'],
  ['shopping_bag', shoppingBag, 'shoppingBag'],
  ['shopping_cart', shoppingCart, 'iconNameShoppingCart'],
  ['payments', payments, 'iconNamePayments'],
  ['wallet', accountBalanceWallet, 'wallet'],
  ['savings', savings, 'iconNameSavings'],
  ['health', monitorHeart, 'iconNameHealth'],
  ['fitness', fitnessCenter, 'iconNameFitness'],
  ['medication', medication, 'iconNameMedication'],
  ['hospital', localHospital, 'iconNameHospital'],
  ['school', school, 'iconNameSchool'],
  ['workspace', workOutline, 'iconNameWorkspace'],
  ['badge', workspacePremium, 'iconNameBadge'],
  ['cloud', cloud, 'iconNameCloud'],
  ['cloud_done', cloudDone, 'iconNameCloudDone'],
  ['code', code, 'iconNameCode'],
  ['terminal', terminal, 'iconNameTerminal'],
  ['bug', bugReport, 'iconNameBug'],
  ['build', build, 'iconNameBuild'],
  ['settings', settingsSuggest, 'settingsLabel'],
  ['insights', insights, 'iconNameInsights'],
  ['bar_chart', barChart, 'iconNameBarChart'],
  ['timeline', timeline, 'iconNameTimeline'],
  ['pie_chart', pieChartOutline, 'iconNamePieChart'],
  ['rocket', rocketLaunch, 'iconNameRocket'],
  ['self_care', selfImprovement, 'iconNameSelfCare'],
];
