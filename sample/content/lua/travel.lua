-- The hero's ways: over this map, through its gates, and round the places where enemies live.
--
--     travel.To(2, 56, 58)          -- the meadow, from wherever he is
--     travel.To(1, 60, 66, "Mara")  -- to her, wherever she has gone meanwhile
--     travel.Appear()               -- whenever he has come onto a map
--     travel.Keep()                 -- before he vanishes with a lost connection: he goes on when he is back
--     travel.Watch(true)            -- every frame
local places, entities, fight = require "lua.places", require "lua.entities", require "lua.fight"
local travel = {}

local valley, passGate, ask = 200, 9, 26

local function IsNear(a, b, metres) return (a.x - b.x) ^ 2 + (a.z - b.z) ^ 2 < metres ^ 2 end

local goal  -- {scene, x, z, who}, while he isn't there
local place = {}  -- of the hunt

local way  -- {x, z, who} on this map; a skill may hold him at first
local viewTurns = false
local function TurnView(yes)  -- with him, while he finds his way or fights by himself
    viewTurns = yes
    Lua.GameInterface.AutomendCamera(yes, 1)
end
local blocked, walking = 3, 1
local function WalkTo(x, z, who) way = {x = x, z = z, who = who} end
local function Walk()
    local answer = Lua.EntityInterface.Creature_CommandWalkXZ(entities.hero.id, way.x, 0, way.z, walking)
    way.hasBegun = answer ~= blocked
end
-- Who is steered by hand goes elsewhere.
local function IsOnIt()
    if not way then return false end
    return not way.hasBegun
        or Lua.EntityInterface.Creature_IsWalkingTo(entities.hero.id, Vector3.New(way.x, 0, way.z), 1)
end

-- Toward the goal: on this map, or to the gate that leads there. Each map that he comes to goes on with it.
function travel.GoOn()
    way = nil
    if not goal or not entities.hero then return end  -- he will, as soon as he is back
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
            gate.asked = false  -- he may stand in it already
        end
    end
end

function travel.To(scene, x, z, who)
    fight.Leave()  -- or the next beast would be his way's end
    goal = {scene = scene, x = x, z = z, who = who}
    travel.GoOn()
end

-- Who comes back to the game in a gate stays on this side of it.
local gateWidth = 1.6
function travel.Appear()
    viewTurns = false  -- by this map's camera
    local here = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    for _, gate in ipairs(places[travel.scene].gates) do gate.asked = IsNear(here, gate, gateWidth) end
    travel.GoOn()
end

function travel.GiveUp() goal = nil end

-- To where a finger taps the client leads him by itself.
local tapped = {x = 0, z = 0}
function travel.Tap(place) tapped = place end

function travel.Keep()
    if not entities.hero then return end
    local isTapped = Lua.EntityInterface.Creature_IsWalkingTo(entities.hero.id, Vector3.New(tapped.x, 0, tapped.z), 1)
    local now = IsOnIt() and not way.hunts and way or isTapped and tapped
    if now and not goal then goal = {scene = travel.scene, x = now.x, z = now.z, who = now.who} end
end

-- Something is about to stop him: he walks on as soon as he may.
function travel.Hold()
    if entities.hero and IsOnIt() then way.hasBegun = false end
end
entities.onMapChange = travel.Hold

-- The server had him a little elsewhere, and stopped him there: he walks on. Farther off, or at his goal, that was no
-- correction: he was sent there.
local seen = {x = 0, z = 0}
function entities.onCorrection(x, z)
    if way and IsNear(seen, {x = x, z = z}, 10) and not IsNear(seen, way, 2) then way.hasBegun = false end
end

-- Who fights by himself and meets nobody looks at the next place.
function entities.onNoEnemy()
    if not entities.hero then return end
    local scene = travel.scene
    local round = places[scene].hunt
    if not round or IsOnIt() then return end
    place[scene] = (place[scene] or 0) % #round + 1
    WalkTo(unpack(round[place[scene]]))
    way.hunts = true
end
-- ... until he is led again.
function fight.onLed()
    if not way or not way.hunts then return end
    if IsOnIt() then Lua.EntityInterface.Creature_StopMove(entities.hero.id, true, true) end
    way = nil
end

-- He stops before whom he goes to, and speaks to him.
local function Meet()
    local other = way and way.who and entities.Find(way.who)
    if not other then return end
    if IsNear(seen, other.pos, 2) then
        local hero = entities.hero.id
        way = nil
        Lua.EntityInterface.Creature_StopMove(hero, true, true)
        Lua.EntityInterface.Creature_TargetDir_set(hero, math.deg(math.atan2(other.pos.x - seen.x, other.pos.z - seen.z)))
        CS.SendNetPacket(valley, ask, 0, other.handle)
    elseif not IsNear(way, other.pos, 1) then
        WalkTo(other.pos.x, other.pos.z, way.who)
    end
end

-- The server decides who may pass, and tells where to.
function travel.Watch(mayWalk)
    seen = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    Meet()
    if way and not IsOnIt() then
        if not IsNear(seen, way, gateWidth) then travel.GiveUp() end  -- somebody led him elsewhere
        way = nil
    end
    local isLed = way ~= nil
    local mayBegin = mayWalk and way and not way.hasBegun
    if mayBegin and Lua.EntityInterface.Creature_CanWalk(entities.hero.id) then Walk() end  -- not while he is dazed
    local isLeft = IsOnIt() or fight.isAlone
    if viewTurns ~= isLeft then TurnView(isLeft) end
    local isDead = Lua.EntityInterface.Creature_IsDead(entities.hero.id)
    for _, gate in ipairs(places[travel.scene].gates) do
        local isThere = IsNear(seen, gate, gateWidth)
        if isThere and not gate.asked then
            if not isLed then travel.GiveUp() end
            CS.SendNetPacket(valley, passGate, 0, gate.teleport)
        end
        gate.asked = isThere or isDead  -- he may rise in it
    end
end

return travel
