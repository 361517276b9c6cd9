-- Decides what the hero does next. Each key, button and tap gives him an order:
--
--     orders.Give("skill", {id = 112})
--     orders.given.walk                -- the order of this kind, or nil
--     orders.given.walk = nil          -- takes it back
--     function orders.obey.ride(order) ... end
--         -- carries it out: called in each frame in which it is his turn and he is free for it, until it returns true
--     orders.Watch(seconds, hero)      -- every frame

-- He has at most one order of each kind, and carries out the first one of this list.
--     ends: what he doesn't do any more once he has got the order; all others follow later
--     lasts: he also returns to it after a cut-scene, for example, and however long he has to wait
local kinds = {
    {name = "heal", ends = {}},  -- key 4
    {name = "skill", ends = {"ride", "walk"}},  -- keys 1 to 3
    {name = "attack", ends = {"ride", "walk"}},  -- space bar: one attack after another while it is held
    {name = "ride", ends = {"skill", "attack"}},  -- R: mounts the stag, or dismounts
    {name = "steer", ends = {"skill", "attack", "walk"}},  -- W A S D, the stick, or a mouse button held on the ground
    {name = "walk", ends = {"skill", "attack", "steer"}, lasts = true},  -- a tap on the ground, a person or a map
    {name = "alone", ends = {"attack", "walk"}, lasts = true},  -- Tab: automatic play
}
for _, kind in ipairs(kinds) do kinds[kind.name] = kind end

local entities = require "lua.entities"
local Entity, Game = Lua.EntityInterface, Lua.GameInterface
local orders = {given = {}, obey = {}}
local given = orders.given

-- Chooses the order whose turn it is, and returns its kind. If it is another one than before, the hero stops running at an
-- enemy.
local function Next()
    local next
    for _, kind in ipairs(kinds) do next = next or given[kind.name] and kind end
    local order = next and given[next.name]
    if order ~= orders.current and entities.hero then Entity.PlayerAvatar_StopAIModule() end
    orders.current = order
    return next
end

local isNew = false  -- whether the latest order was given in this frame
function orders.Give(name, order)
    for _, other in ipairs(kinds[name].ends) do given[other] = nil end
    order.idle = order.idle or 0  -- seconds for which he could have carried it out
    if given.alone then given.alone.idle = 0 end
    given[name], isNew = order, true
    Next()
end

-- The client itself lets the hero go where the player steers him.
function orders.obey.steer()
    return not Game.IsJoyMove() and not Entity.Creature_IsMoving(entities.hero.id)
end

-- To be called while the hero can't do anything: he is dead, in a cut-scene, between two maps, or disconnected.
local isSteered = false
function orders.Pause()
    isSteered = false
    for _, kind in ipairs(kinds) do
        if not kind.lasts then given[kind.name] = nil end
    end
end

-- A dazed hero can't do anything, and nothing breaks off a skill that he charges. During other casts, the client knows
-- whether the next skill may follow already; everything else waits until they are over.
local function IsFree(id, kind)
    local charge = 14  -- a type of command
    if not Entity.Creature_CanWalk(id) or Entity.Creature_RunningMainCommandType(id) == charge then return false end
    return kind == "heal" or kind == "skill" or not Entity.Creature_IsRunningMainCommand(id)
end
-- Returns whether he casts something or runs at an enemy.
local function IsBusy(id)
    local state = Entity.Creature_CurrentAIState(id)
    return Entity.Creature_IsRunningMainCommand(id) or state == "seek_and_chase" or state == "dart"
end

local patience = 1.5  -- seconds
function orders.Watch(seconds, hero)
    if Entity.Creature_IsDead(hero.id) or StorySystem.Instance:IsPlayStory() then return orders.Pause() end
    local wasSteered = isSteered
    isSteered = Game.IsJoyMove()
    if wasSteered and not isSteered then given.steer = nil end
    -- If the player presses two keys at once, the hero does both.
    if isSteered and not wasSteered and not isNew then orders.Give("steer", {}) end
    isNew = false
    local kind = Next()
    if not kind or not IsFree(hero.id, kind.name) then return end
    local order = orders.current
    order.idle = IsBusy(hero.id) and 0 or order.idle + seconds
    local isOver = orders.obey[kind.name](order) or order.idle > patience and not kind.lasts
    if isOver and given[kind.name] == order then given[kind.name] = nil end
end

return orders
