import { startApp } from '#app';
import { keepAppOffline } from './keepAppOffline';

startApp();
keepAppOffline();
