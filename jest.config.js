const preset = require('jest-expo/android/jest-preset');

// Where days are mistaken for instants it shows in New York, which lies west of Greenwich and changes its clocks.
process.env.TZ ??= 'America/New_York';

const [packages, ...rest] = preset.transformIgnorePatterns;
const common = {
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1', '^@backend/(.*)$': '<rootDir>/backend/$1' },
  modulePathIgnorePatterns: ['<rootDir>/android/', '<rootDir>/dist/', '<rootDir>/.local/'],
  globalSetup: '<rootDir>/backend/testing/globalSetup.ts',
  globalTeardown: '<rootDir>/backend/testing/globalTeardown.ts',
};

const services = {
  ...common,
  displayName: 'services',
  testEnvironment: 'node',
  testMatch: ['<rootDir>/{src,backend}/**/*.test.ts'],
  // Babel reads the environment's settings through this module.
  transformIgnorePatterns: ['/node_modules/(?!expo/virtual/)'],
};

/**
 * These walk the main paths, so they also run as in a project where nobody has run `backend/additions.sql` yet, and on a backend whose
 * triggers, words and keys are others (`backend/testing/otherHabits.sql`). Any other file of service tests runs there with
 * `--selectProjects services --testEnvironmentOptions='{"habits":"other"}'`.
 */
const mainPaths = [
  'accounting/invoices/invoices',
  'accounting/posting/transactionChanges',
  'app/company/modules/companyModules',
  'crm/leads/leads',
  'deliveries/settlement/everyOrder',
  'frontoffice/sessions/sessions',
  'payables/billing/billing',
  'purchasing/inspection/inspection',
  'purchasing/wizard/refusedLines',
  'quotes/service/quoteConversion',
  'quotes/service/quotes',
  'sales/sessions/sessions',
];

/** These depend on keys, joined sessions, kept discounts or open notices, so they run on that other backend too. */
const habitsMatter = [
  'approvals/decisions/approvalAction',
  'inventory/stock/stock',
  'inventory/suppliers/suppliers',
  'sales/cartScreen/cartStore',
  'sales/sessions/sessionStore',
];

/** Fails where a file has been renamed. It would silently no longer run there. */
const testsAt = (paths) =>
  paths.map((path) => {
    require.resolve(`./src/${path}.test.ts`);
    return `<rootDir>/src/${path}.test.ts`;
  });

module.exports = {
  // A busy machine is no fault of the code.
  testTimeout: 600_000,
  projects: [
    services,
    {
      ...services,
      displayName: 'without additions',
      testMatch: testsAt(mainPaths),
      testEnvironmentOptions: { additions: false },
    },
    {
      ...services,
      displayName: 'other habits',
      testMatch: testsAt([...mainPaths, ...habitsMatter]),
      testEnvironmentOptions: { habits: 'other' },
    },
    {
      ...common,
      preset: 'jest-expo/android',
      displayName: 'screens',
      testMatch: ['<rootDir>/src/**/*.test.tsx'],
      setupFiles: ['<rootDir>/jest.setup.ts'],
      // Under the "react-native" condition these packages are ES modules, so babel must handle them too.
      transformIgnorePatterns: [
        packages.replace('(?!(', '(?!(react-redux|@reduxjs/toolkit|immer|reselect|redux|'),
        ...rest,
      ],
    },
  ],
};
