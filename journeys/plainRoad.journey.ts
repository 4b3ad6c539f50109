/**
 * Runs `mainRoad` again on a backend without `backend/additions.sql`. The app then sends its writes one after another.
 *
 * @jest-environment-options {"additions": false}
 */
import './mainRoad.journey';
