-- Answers the client's queries for data that only the scripts have: monsters, items, and texts of the interface.
local texts = require "base.texts"
local itemLookup, buffLookup, awardLookup, moneyLookup, languageLookup, monsterLookup = 0, 2, 3, 4, 6, 8

-- The values of a monster's row in the order that the client expects, and their defaults. Distances are in centimetres,
-- times in milliseconds, angles in degrees, sizes in percent. Behaviours are rows of the client's table
-- common_behavior_config.
local values = {"name", "turnSpeed", "bodySpeedWeight", "monsterType", "camp", "delayRemove", "moveSpeed", "volume",
    "selectionScale", "bornBehavior", "deadBehavior", "playTime", "shadowType", "disappear", "disappear_time", "isBaiShi",
    "dropDelay", "showlevel", "footEffect", "shader", "lootRange", "lootCD", "falseDrop", "clientBornBuff"}
local usual = {turnSpeed = 360, bodySpeedWeight = 0, monsterType = 1, camp = 0, delayRemove = 3000, volume = 1,
    selectionScale = 100, bornBehavior = 0, deadBehavior = 3, playTime = 0, shadowType = 0, disappear = 20,
    disappear_time = 3000, isBaiShi = 0, dropDelay = 0, showlevel = 1, footEffect = 0, shader = "", lootRange = 300,
    lootCD = 0, falseDrop = {}, clientBornBuff = {}}
local function Monster(monster)
    local row = {}
    for place, value in ipairs(values) do
        row[place] = monster[value] or usual[value] or error("a monster has no value for " .. value, 2)
        monster[value] = nil
    end
    if next(monster) then error("unknown field of a monster: " .. next(monster), 2) end
    return row
end
local monsters = {
    Monster {name = texts.slime, moveSpeed = 110},
    Monster {name = texts.boar, moveSpeed = 180, selectionScale = 130},
    Monster {name = texts.golem, moveSpeed = 90, monsterType = 3, selectionScale = 240, bodySpeedWeight = 90,
        turnSpeed = 120, lootRange = 400},
    Monster {name = texts.fox, moveSpeed = 380, selectionScale = 60},
    Monster {name = texts.egg, moveSpeed = 0, selectionScale = 60},
}

-- The values of an item's row: icon (unused), quality, what it looks like on the ground (`coins` or `things`), an
-- unused value, name.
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
setmetatable(items, {__index = function(_, id) print("lua/config.lua has no item " .. tostring(id)) end})
-- By type of award: pairs of an award's id and the item that stands for it. Award 1 of the type `money` is item 1001,
-- the coins.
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
