import 'react-native-get-random-values';
import '@/platform/start/globals';
import { registerRootComponent } from 'expo';
import { App } from '@/app/App';

registerRootComponent(App);
