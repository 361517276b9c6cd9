-- What the client asks the scripts: rows of monsters and texts of the interface.
local texts = require "base.texts"
local languageLookup, monsterLookup = 6, 8

-- Distances in centimetres, times in milliseconds.
local function Monster(monster)
    return {monster.name, monster.turn or 360, monster.weight or 0, monster.type or 1, 0, 3000, monster.speed,
        monster.volume or 1, monster.ring or 100, 0, 3, 0, 0, 20, 3000, 0, 0, 1, 0, "", 300, 0, {}, {}}
end
local monsters = {
    Monster {name = texts.slime, speed = 110},
    Monster {name = texts.boar, speed = 180, ring = 130},
    Monster {name = texts.golem, speed = 90, type = 3, volume = 2, ring = 80, weight = 90, turn = 120},
}

Lua.PlinthConfigLookup.SetConfigSource(function(kind, key)
    if kind == monsterLookup then return monsters[key] end
    if kind == languageLookup then return texts.interface[key] end
end)
