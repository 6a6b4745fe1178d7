export { forgetUnneededLogin, type LoginKeepers } from './forgetUnneededLogin';
export { askForHostLogin, wantsHostLogin, withHostLogin } from './withHostLogin';
