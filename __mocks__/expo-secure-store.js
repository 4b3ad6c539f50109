const kept = new Map();

module.exports = {
  getItemAsync: async (name) => kept.get(name) ?? null,
  setItemAsync: async (name, value) => void kept.set(name, value),
  deleteItemAsync: async (name) => void kept.delete(name),
};
