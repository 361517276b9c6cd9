-- Leads the hero to his destination: across this map, through gates, and around the places where enemies live.
--
--     travel.To(2, 56, 58)          -- to the meadow, from any map
--     travel.To(1, 60, 66, "Mara")  -- to Mara, even if she has moved meanwhile
--     travel.To(2, 61, 84, "Boar")  -- to the place of these monsters, apart from friends who are there already
--     travel.Appear()               -- call it whenever the hero has arrived on a map
--     travel.Watch()                -- every frame
local places, entities = require "lua.places", require "lua.entities"
local fight, orders = require "lua.fight", require "lua.orders"
local messages = require "lua.messages"
local Entity, Game = Lua.EntityInterface, Lua.GameInterface
local travel = {}

local function IsNear(a, b, metres) return (a.x - b.x) ^ 2 + (a.z - b.z) ^ 2 < metres ^ 2 end
local function Walk(place)
    local walking = 1
    Entity.Creature_CommandWalkXZ(entities.hero.id, place.x, 0, place.z, walking)
end
local function Stop()
    if entities.hero then Entity.Creature_StopMove(entities.hero.id, true, true) end
end

-- Returns the gate through which the hero leaves this map on his way; nil if he stays here.
local function GateOf(goal)
    if not goal or goal.scene == travel.scene then return end
    local jumps = Lua.MapHelper.FindTeleport(travel.scene, goal.scene, math.floor(goal.x), math.floor(goal.z))
    for _, gate in ipairs(places[travel.scene].gates) do
        if jumps and gate.teleport == jumps[1] then return gate end
    end
end
-- Lets a hero who already stands in his gate pass it.
local function OpenGate()
    local gate = GateOf(orders.given.walk)
    if gate then gate.asked = false end
end

function travel.To(scene, x, z, who)
    fight.PlayAlone(false)
    orders.Give("walk", {scene = scene, x = x, z = z, who = who, turnsView = true})
    OpenGate()
end
-- The player has tapped the ground. The client itself lets the hero walk there, but forgets it if the hero can't walk
-- within half a second, such as during a long cast.
local isTapped = false  -- in this frame
function travel.Tap(place)
    if not entities.hero or Entity.Creature_IsDead(entities.hero.id) or entities.IsOnTrain() then return end
    orders.Give("walk", {scene = travel.scene, x = place.x, z = place.z})
    isTapped = true
end
-- The client lets the hero walk because of a tap, or to the mouse while its button is held.
function entities.onLead()
    if not isTapped and not orders.given.steer then orders.Give("steer", {followsMouse = true}) end
end

local gateWidth = 1.6
local passing  -- the gate that he has last asked to pass, until he appears on a map
function travel.GiveUp() orders.given.walk, passing = nil, nil end
-- A hero who was on his way to the train has arrived. Otherwise, he would board it again after the ride.
Lua.MessageInterface.AddEventListener(GlobalEventType.GAMELOGIC_TRAIN_START, function() travel.GiveUp() end)

local scene  -- the map on which he appeared last
local viewTurns  -- whether the camera turns with him
-- Appearing inside a gate, the hero isn't sent through it, unless the connection was lost while he was passing it.
function travel.Appear()
    if scene ~= travel.scene and not passing then travel.GiveUp() end  -- the server has sent him here on purpose
    scene, viewTurns = travel.scene, nil
    local here = Entity.Creature_GetPosition3D(entities.hero.id)
    for _, gate in ipairs(places[travel.scene].gates) do
        gate.asked = gate ~= passing and IsNear(here, gate, gateWidth)
    end
    passing = nil
    OpenGate()
end

local seen = {x = 0, z = 0}  -- where the hero is
-- The server has moved the hero, which stops him. After a small correction he walks on. If he was moved far, or was
-- near his goal, the server has sent him there on purpose.
function entities.onCorrection(x, z)
    local goal = orders.given.walk
    local isNearGoal = goal and not GateOf(goal) and IsNear(seen, goal, 2)
    if isNearGoal or not IsNear(seen, {x = x, z = z}, 10) then travel.GiveUp() end
end

-- During automatic play, a hero without enemies walks to the next place of the map's `hunt` list.
local stop = {}  -- by scene: index of the place to which he went last
function entities.onNoEnemy()
    local scene = travel.scene
    local round = places[scene].hunt
    if not round or not entities.hero or Entity.Creature_IsMoving(entities.hero.id) then return end
    stop[scene] = (stop[scene] or 0) % #round + 1
    Walk {x = round[stop[scene]][1], z = round[stop[scene]][2]}
end

-- Returns where the hero can stand in front of a person: where he is or, if somebody else is there, the nearest free
-- place. Of two heroes who arrive at once, the one with the higher handle makes room.
local people, handles, int64, handle = 1 + 4, 6, 8, -1  -- people: heroes and villagers
Entity.SetEntityResultAttr(handles, {int64, handle})
local function PlaceBefore(person)
    local others = Entity.CollideEntity(handles, people, true, true, true, 0, 0)
    local function IsFree(place)
        for _, each in ipairs(others) do
            local stays = not Entity.Creature_IsMoving(each.cid)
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

-- Addresses the person to whom the hero was sent, once he stands in front of her. Returns whether he has done so. Without
-- a person, `place` is where monsters live.
local function Meet(place, person)
    local free, hero = PlaceBefore(place), entities.hero.id
    if free ~= seen then return Walk(free) end
    Stop()
    if not person then return true end
    Entity.Creature_TargetDir_set(hero, math.deg(math.atan2(place.x - seen.x, place.z - seen.z)))
    CS.SendNetPacket(messages.system, messages.Ask, 0, person.handle)
    return true
end

-- Lets the hero set out, and walk on if something has stopped him, such as a cast. Returns true once he has arrived or
-- can't get any closer.
local function GoOn(goal, place)
    if goal.from and Entity.Creature_IsMoving(entities.hero.id) then return false end
    if IsNear(seen, place, 0.1) or goal.from and IsNear(seen, goal.from, 0.05) then return true end
    goal.from = seen
    Walk(place)
end
function orders.obey.walk(goal)
    local gate = GateOf(goal)
    if gate then return GoOn(goal, gate) and not IsNear(seen, gate, gateWidth) end
    if goal.scene ~= travel.scene then return true end  -- no way leads there
    local other = goal.who and entities.Find(goal.who)
    local place = other and other.pos or goal
    if goal.who and IsNear(seen, place, 2) then return Meet(place, other) end
    if other and not IsNear(goal, other.pos, 1) then  -- this person has moved
        goal.x, goal.z, goal.from = other.pos.x, other.pos.z, nil
    end
    return GoOn(goal, goal)
end

-- When the hero reaches a gate, asks the server, which decides whether he may pass and where the gate leads.
function travel.Watch()
    isTapped = false
    local hero, goal = entities.hero.id, orders.given.walk
    seen = Entity.Creature_GetPosition3D(hero)
    -- The camera also turns with the hero in automatic play.
    local turns = goal and goal.turnsView or orders.given.alone and Entity.Creature_CurrentAIState(hero) ~= nil or false
    if viewTurns ~= turns then
        viewTurns = turns
        Game.AutomendCamera(turns, 1)
    end
    local isDead = Entity.Creature_IsDead(hero)
    for _, gate in ipairs(places[travel.scene].gates) do
        local isThere = IsNear(seen, gate, gateWidth)
        if isThere and not gate.asked then
            if gate ~= GateOf(goal) then travel.GiveUp() end
            passing = gate
            CS.SendNetPacket(messages.system, messages.PassGate, 0, gate.teleport)
        end
        gate.asked = isThere or isDead  -- a dead hero who revives in the gate isn't sent through it
    end
end

return travel
