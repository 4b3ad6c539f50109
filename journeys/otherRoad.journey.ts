/**
 * Runs `mainRoad` again on a backend with other triggers, words and keys (`backend/testing/otherHabits.sql`).
 *
 * @jest-environment-options {"habits": "other"}
 */
import './mainRoad.journey';
