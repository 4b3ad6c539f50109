/**
 * Runs `mainRoad` again on a backend without the procedure `commit_writes` from `backend/additions.sql`. The app then sends its
 * writes one after another.
 */
import { sql } from '@backend/testing/rows';
import './mainRoad.journey';

beforeAll(() => sql('drop function commit_writes'));
