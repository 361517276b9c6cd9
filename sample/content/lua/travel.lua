-- Leads the hero to his destination: across this map, through gates, and around the places where enemies live.
--
--     travel.To(2, 56, 58)          -- to the meadow, from any map
--     travel.To(1, 60, 66, "Mara")  -- to Mara, even if she has moved meanwhile
--     travel.Appear()               -- continues his way; call it whenever he has arrived on a map
--     travel.Keep()                 -- lets him walk on after a lost connection; call it before he is removed
--     travel.Watch(true)            -- every frame; false during a cut-scene, when the hero must not start to walk
local places, entities, fight = require "lua.places", require "lua.entities", require "lua.fight"
local travel = {}

local valley, passGate, ask = 200, 9, 26

local function IsNear(a, b, metres) return (a.x - b.x) ^ 2 + (a.z - b.z) ^ 2 < metres ^ 2 end

local goal  -- {scene, x, z, who}: the destination; nil once the hero is on its map, where `way` replaces it
local place = {}  -- by scene: index of the `hunt` place to which the hero went last

-- {x, z, who}: where the hero walks on this map, and the villager to meet there, if any. `hasBegun` is set once the
-- walk has started; `isTapped`, if the player has tapped the ground there; `hunts`, if he looks for enemies.
local way
local viewTurns = false
-- sets whether the camera turns with the hero, as on automatic walks and in automatic play
local function TurnView(yes)
    viewTurns = yes
    Lua.GameInterface.AutomendCamera(yes, 1)
end
local blocked, walking = 3, 1
local function WalkTo(x, z, who) way = {x = x, z = z, who = who} end
local function Walk()
    local answer = Lua.EntityInterface.Creature_CommandWalkXZ(entities.hero.id, way.x, 0, way.z, walking)
    way.hasBegun = answer ~= blocked
end
-- Returns whether the hero is on his way, or waits to start. False if the player steers him or has led him elsewhere.
local function IsOnIt()
    if not way or Lua.GameInterface.IsJoyMove() then return false end
    return not way.hasBegun
        or Lua.EntityInterface.Creature_IsWalkingTo(entities.hero.id, Vector3.New(way.x, 0, way.z), 1)
end

-- Walks towards the goal: to its position if it is on this map, otherwise to the gate that leads there. Called again on
-- each map on the way.
function travel.GoOn()
    way = nil
    if not goal or not entities.hero then return end  -- travel.Appear calls this function again when there is a hero
    TurnView(true)
    if goal.scene == travel.scene then
        WalkTo(goal.x, goal.z, goal.who)
        goal = nil
        return
    end
    local jumps = Lua.MapHelper.FindTeleport(travel.scene, goal.scene, math.floor(goal.x), math.floor(goal.z))
    local next = jumps and jumps[1]
    for _, gate in ipairs(places[travel.scene].gates) do
        if gate.teleport == next then
            WalkTo(gate.x, gate.z)
            gate.asked = false  -- lets a hero who already stands in the gate pass it
        end
    end
end

function travel.To(scene, x, z, who)
    if fight.isAlone then fight.PlayAlone(false) end
    fight.Leave()  -- otherwise the hero would stop at the next monster
    goal = {scene = scene, x = x, z = z, who = who}
    travel.GoOn()
end

-- Continues the hero's way on a new map. If he appears inside a gate, he isn't sent through it, unless the connection was
-- lost while he was passing it.
local gateWidth = 1.6
local passing  -- the gate that he has last asked to pass, until he appears on a map
function travel.Appear()
    viewTurns = false  -- each map's camera begins without turning
    local here = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    for _, gate in ipairs(places[travel.scene].gates) do
        gate.asked = gate ~= passing and IsNear(here, gate, gateWidth)
    end
    passing = nil
    travel.GoOn()
end

function travel.GiveUp() goal, way, passing = nil, nil, nil end

-- The player has tapped the ground. The client itself lets the hero walk there, but forgets it if the hero can't walk
-- within half a second, such as during a long cast.
function travel.Tap(place)
    if not entities.hero or Lua.EntityInterface.Creature_IsDead(entities.hero.id) or entities.IsOnTrain() then return end
    fight.Leave()
    goal, way = nil, {x = place.x, z = place.z, isTapped = true}
end

function travel.Keep()
    if entities.hero and IsOnIt() and not way.hunts and not goal then
        goal = {scene = travel.scene, x = way.x, z = way.z, who = way.who}
    end
end

-- Called before something stops the hero. Makes him continue his walk as soon as he can.
function travel.Hold()
    if entities.hero and IsOnIt() then way.hasBegun = false end
end
entities.onMapChange = travel.Hold
fight.onHeal = travel.Hold
fight.onAttack = travel.GiveUp

-- The server has moved the hero, which stops him. After a small correction he walks on. If he was moved far, or was
-- near his goal, the server has sent him there on purpose.
local seen = {x = 0, z = 0}
function entities.onCorrection(x, z)
    if way and IsNear(seen, {x = x, z = z}, 10) and not IsNear(seen, way, 2) then way.hasBegun = false end
end

-- During automatic play, a hero without enemies walks to the next place of the map's `hunt` list.
function entities.onNoEnemy()
    if not entities.hero then return end
    local scene = travel.scene
    local round = places[scene].hunt
    if not round or IsOnIt() then return end
    place[scene] = (place[scene] or 0) % #round + 1
    WalkTo(unpack(round[place[scene]]))
    way.hunts = true
end
-- Automatic play has ended: stops the hero's walk to a place of the `hunt` list.
function fight.onLed()
    if not way or not way.hunts then return end
    if IsOnIt() then Lua.EntityInterface.Creature_StopMove(entities.hero.id, true, true) end
    way = nil
end

-- Returns where the hero can stand in front of a person: where he is or, if somebody else is there, the nearest free
-- place. Of two heroes who arrive at once, the one with the higher handle makes room.
local people, handles, int64, handle = 1 + 4, 6, 8, -1  -- people: heroes and villagers
Lua.EntityInterface.SetEntityResultAttr(handles, {int64, handle})
local function PlaceBefore(person)
    local others = Lua.EntityInterface.CollideEntity(handles, people, true, true, true, 0, 0)
    local function IsFree(place)
        for _, each in ipairs(others) do
            local stays = not Lua.EntityInterface.Creature_IsMoving(each.cid)
            if IsNear(place, each.pos, 0.8) and (stays or each[handle] < entities.hero.handle) then return false end
        end
        return Lua.MapHelper.CanMove(place.x, place.z)
    end
    if IsFree(seen) then return seen end
    local straight = math.atan2(seen.x - person.x, seen.z - person.z)
    for step = 1, 31 do
        local angle = straight + step * (-1) ^ step / 10
        local place = {x = person.x + 1.9 * math.sin(angle), z = person.z + 1.9 * math.cos(angle)}
        if IsFree(place) then return place end
    end
    return seen
end

-- Stops the hero in front of the person he was sent to, and addresses that person. Follows a person who has moved.
local function Meet()
    local other = way and way.who and entities.Find(way.who)
    if not other then return end
    if IsNear(seen, other.pos, 2) then
        local place, hero = PlaceBefore(other.pos), entities.hero.id
        if place ~= seen then return WalkTo(place.x, place.z, way.who) end
        way = nil
        Lua.EntityInterface.Creature_StopMove(hero, true, true)
        Lua.EntityInterface.Creature_TargetDir_set(hero, math.deg(math.atan2(other.pos.x - seen.x, other.pos.z - seen.z)))
        CS.SendNetPacket(valley, ask, 0, other.handle)
    elseif not IsNear(way, other.pos, 1) then
        WalkTo(other.pos.x, other.pos.z, way.who)
    end
end

-- Starts, follows and ends the hero's walks. When he reaches a gate, asks the server, which decides whether he may pass
-- and where the gate leads.
function travel.Watch(mayWalk)
    seen = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    Meet()
    if way and not IsOnIt() then
        if not IsNear(seen, way, gateWidth) then travel.GiveUp() end  -- the player has led the hero elsewhere
        way = nil
    end
    local isLed = way ~= nil
    local mayBegin = mayWalk and way and not way.hasBegun
    -- A dazed hero can't walk.
    if mayBegin and Lua.EntityInterface.Creature_CanWalk(entities.hero.id) then Walk() end
    local isLeft = IsOnIt() and not way.isTapped or fight.IsLeftAlone()
    if viewTurns ~= isLeft then TurnView(isLeft) end
    local isDead = Lua.EntityInterface.Creature_IsDead(entities.hero.id)
    for _, gate in ipairs(places[travel.scene].gates) do
        local isThere = IsNear(seen, gate, gateWidth)
        if isThere and not gate.asked then
            if not isLed then travel.GiveUp() end
            passing = gate
            CS.SendNetPacket(valley, passGate, 0, gate.teleport)
        end
        gate.asked = isThere or isDead  -- a dead hero who revives in the gate isn't sent through it
    end
end

return travel
