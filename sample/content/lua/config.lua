-- What the client asks the scripts: rows of monsters and texts of the interface.
local texts = require "base.texts"
local itemLookup, buffLookup, awardLookup, moneyLookup, languageLookup, monsterLookup = 0, 2, 3, 4, 6, 8

-- Distances in centimetres, times in milliseconds.
local function Monster(monster)
    return {monster.name, monster.turn or 360, monster.weight or 0, monster.type or 1, 0, 3000, monster.speed,
        monster.volume or 1, monster.ring or 100, 0, 3, 0, 0, 20, 3000, 0, 0, 1, 0, "", 300, 0, {}, {}}
end
local monsters = {
    Monster {name = texts.slime, speed = 110},
    Monster {name = texts.boar, speed = 180, ring = 130},
    Monster {name = texts.golem, speed = 90, type = 3, volume = 2, ring = 80, weight = 90, turn = 120},
    Monster {name = texts.fox, speed = 380, ring = 60},
    Monster {name = texts.egg, speed = 0, ring = 60},
}

-- Each with its icon, colour, kind of drop, sort and name. Awards of the type "money" stand for an item.
local coins, things = 1, 2
local items = {
    [1001] = {0, 1, coins, 0, texts.coins},
    [2001] = {0, 1, things, 0, texts.jelly},
    [2002] = {0, 2, things, 0, texts.tusk},
    [2003] = {0, 3, things, 0, texts.heart},
    [3001] = {0, 1, things, 0, texts.wares.potion},
    [3002] = {0, 1, things, 0, texts.wares.bread},
    [3003] = {0, 2, things, 0, texts.wares.shield},
    [3004] = {0, 3, things, 0, texts.wares.sword},
    [3005] = {0, 1, things, 0, texts.wares.herb},
}
local money = 1
local awards = {[money] = {1, 1001}}

Lua.PlinthConfigLookup.SetConfigSource(function(kind, key)
    if kind == buffLookup then return texts.buffs[key] end
    if kind == itemLookup then return items[key] end
    if kind == awardLookup then return awards[key] end
    if kind == moneyLookup then return 1 end
    if kind == monsterLookup then return monsters[key] end
    if kind == languageLookup then return texts.interface[key] end
end)

return {items = items}
