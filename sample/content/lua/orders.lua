-- Decides what the hero does next. Each key, button and tap gives him an order:
--
--     orders.Give("skill", {id = 112})
--     orders.given.walk                -- the order of this kind, or nil
--     orders.given.walk = nil          -- takes it back
--     function orders.obey.ride(order) ... end
--         -- carries it out: called in each frame in which it is his turn and he is free for it, until it returns true
--     orders.Watch(seconds, hero)      -- every frame

-- The hero has at most one order of each kind. He carries out the one that comes first in this list; the others wait.
--     cancels: a new order of this kind cancels his orders of these kinds
--     expires: he forgets the order if he has been free for it for `patience` seconds and still couldn't carry it out, or
--         if he is interrupted, for example by a cut-scene
local kinds = {
    {name = "heal", cancels = {}, expires = true},  -- key 4
    {name = "skill", cancels = {"ride", "walk"}, expires = true},  -- keys 1 to 3
    {name = "attack", cancels = {"ride", "walk"}, expires = true},  -- space bar: one attack after another while it is held
    {name = "ride", cancels = {"skill", "attack"}, expires = true},  -- R: mounts the stag, or dismounts
    {name = "steer", cancels = {"skill", "attack", "walk"}},  -- W A S D, the stick, or a mouse button held on the ground
    {name = "walk", cancels = {"skill", "attack", "steer"}},  -- a tap on the ground, a person or a map
    {name = "alone", cancels = {"attack", "walk"}},  -- Tab: automatic play
}
local patience = 1.5  -- seconds
for _, kind in ipairs(kinds) do kinds[kind.name] = kind end

local entities = require "lua.entities"
local Entity, Game = Lua.EntityInterface, Lua.GameInterface
local orders = {given = {}, obey = {}}
local given = orders.given

local function FirstKind()
    for _, kind in ipairs(kinds) do
        if given[kind.name] then return kind end
    end
end

-- Sets `orders.current` to the order whose turn it is, and returns its kind. If it is another one than before, the hero
-- stops running at an enemy.
local function Choose()
    local kind = FirstKind()
    local order = kind and given[kind.name]
    if order ~= orders.current and entities.hero then Entity.PlayerAvatar_StopAIModule() end
    orders.current = order
    return kind
end

local wasAnyGiven = false  -- whether he has got an order in this frame
function orders.Give(name, order)
    for _, other in ipairs(kinds[name].cancels) do given[other] = nil end
    order.idle = order.idle or 0  -- seconds for which he was free for it
    if given.alone then given.alone.idle = 0 end
    given[name], wasAnyGiven = order, true
    Choose()
end

-- The client itself lets the hero go where the player steers him. He only gets an order so that others wait meanwhile:
-- here for the stick and the keys, in travel.lua for the mouse.
local isSteered = false
local function WatchStick()
    local wasSteered = isSteered
    isSteered = Game.IsJoyMove()
    if isSteered == wasSteered then return end
    if not isSteered then
        given.steer = nil
    elseif wasAnyGiven then
        given.steer = {idle = 0}  -- the player has pressed two keys at once: the hero does both
    else
        orders.Give("steer", {})
    end
end
function orders.obey.steer()
    return not isSteered and not Entity.Creature_IsMoving(entities.hero.id)
end

-- A dazed hero can't do anything, and nothing breaks off a skill that he charges. During other casts, the client knows
-- whether the next skill may follow already; everything else waits until they are over.
local function IsFree(id, kind)
    local charge = 14  -- a type of command
    if not Entity.Creature_CanWalk(id) or Entity.Creature_RunningMainCommandType(id) == charge then return false end
    return kind == "heal" or kind == "skill" or not Entity.Creature_IsRunningMainCommand(id)
end
-- Returns whether he casts something or runs at an enemy, which he doesn't do while the player steers him.
local function IsBusy(id)
    local state = Entity.Creature_CurrentAIState(id)
    local runs = not isSteered and (state == "seek_and_chase" or state == "dart")
    return Entity.Creature_IsRunningMainCommand(id) or runs
end

-- To be called while the hero can't do anything: he is dead, in a cut-scene, between two maps, or disconnected.
function orders.Pause()
    isSteered, given.steer = false, nil
    for _, kind in ipairs(kinds) do
        if kind.expires then given[kind.name] = nil end
    end
end

function orders.Watch(seconds, hero)
    if Entity.Creature_IsDead(hero.id) or StorySystem.Instance:IsPlayStory() then return orders.Pause() end
    WatchStick()
    wasAnyGiven = false
    local kind = Choose()
    if not kind or not IsFree(hero.id, kind.name) then return end
    local order = orders.current
    order.idle = IsBusy(hero.id) and 0 or order.idle + seconds
    local isOver = orders.obey[kind.name](order) or kind.expires and order.idle > patience
    if isOver and given[kind.name] == order then given[kind.name] = nil end
end

return orders
