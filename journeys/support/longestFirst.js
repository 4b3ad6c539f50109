const Sequencer = require('@jest/test-sequencer').default;

const isMainRoad = ({ path }) => path.endsWith('Road.journey.ts');

/** Starts the three walks of `mainRoad` together before all others, since each takes the longest. */
module.exports = class extends Sequencer {
  sort(tests) {
    return super.sort(tests).sort((one, other) => isMainRoad(other) - isMainRoad(one));
  }
};
