/** The whole sale of `mainRoad` on a project without `backend/additions.sql`, whose writes go out one after another. */
import { sql } from '@backend/testing/rows';
import './mainRoad.journey';

beforeAll(() => sql('drop function commit_writes'));
