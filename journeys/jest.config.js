/** What employees do, walked through in a real browser against the local backend. Needs the web build (`npm test` makes it). */
module.exports = {
  rootDir: '..',
  displayName: 'journeys',
  testMatch: ['<rootDir>/journeys/**/*.journey.ts'],
  testSequencer: '<rootDir>/journeys/support/longestFirst.js',
  testEnvironment: '<rootDir>/journeys/support/environment.ts',
  testEnvironmentOptions: { demo: true },
  globalSetup: '<rootDir>/backend/testing/globalSetup.ts',
  globalTeardown: '<rootDir>/backend/testing/globalTeardown.ts',
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1', '^@backend/(.*)$': '<rootDir>/backend/$1' },
  transform: {
    // A function that a journey hands to the page must run there as written: the phone's preset makes it call helpers.
    '/journeys/.+\\.ts$': [
      'babel-jest',
      {
        configFile: false,
        presets: ['@babel/preset-typescript'],
        plugins: ['@babel/plugin-transform-modules-commonjs'],
      },
    ],
    '\\.[jt]sx?$': 'babel-jest',
  },
  // Babel reads the environment's settings through this module.
  transformIgnorePatterns: ['/node_modules/(?!expo/virtual/)'],
  // Every step has a limit of its own.
  testTimeout: 3_600_000,
  maxWorkers: 4,
};
