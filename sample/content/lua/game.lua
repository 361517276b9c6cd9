-- The valley: the way into it, from map to map, and what the server tells beside its creatures.
local places, link, texts = require "lua.places", require "lua.link", require "base.texts"
local entities, fight, loot, chat = require "lua.entities", require "lua.fight", require "lua.loot", require "lua.chat"
local notices, story = require "lua.notices", require "lua.story"
local game = {}

local SceneInterface = Lua.SceneInterface
-- What we and the server say to each other: sample/content/config/protocol/protocols.protocol.
local valley = 200
local login, welcome, travel, arrived, passGate, skills, reward = 1, 2, 3, 4, 9, 10, 11

local plans = {}  -- what to do in a while
local here  -- this map: {scene, x, z}, and whether it is there yet
local goal  -- where the hero travels by himself
local isConnected = false

local function Later(seconds, action) plans[#plans + 1] = {seconds = seconds, action = action} end

-- At the lower edge of the screen, for some seconds.
local function Hint(text, seconds)
    local panel = SceneObject.Find("Hint"):transform():Find("Panel")
    panel:Find("Text"):sceneObject():SetText(text)
    panel:sceneObject():SetActive(true)
    Later(seconds, function() panel:sceneObject():SetActive(false) end)
end

loot.onFound = function(what) Hint(texts.picked_up .. what, 3) end

-- ---- travelling

local function GoThere(scene, x, z)
    here = {scene = scene, x = x, z = z}
    plans = {}
    entities.hero = nil
    SceneInterface.SetSceneAllReady(false)
    SceneInterface.LoadSceneMap(0, scene, math.floor(x), math.floor(z), 0, places[scene].name, places[scene].map, 0)
end

local function WalkTo(x, z)
    local hero = entities.hero
    if hero and hero.legs then
        Lua.ReflectionInterface.InvokeMethod("sample.Player", "WalkTo", 4 + 16, hero.legs, {"float", x, "float", z})
    end
end

-- Toward the goal: on this map, or to the gate that leads there.
local function GoOn()
    if not goal then return end
    if goal.scene == here.scene then
        local hunt = goal.hunt
        WalkTo(goal.x, goal.z)
        goal = nil
        return hunt and Later(5, function() game.Hunt(hunt) end)
    end
    local next = Lua.MapHelper.FindTeleport(here.scene, goal.scene, goal.x, goal.z)[1]
    for _, gate in ipairs(places[here.scene].gates) do
        if gate.teleport == next then WalkTo(gate.x, gate.z) end
    end
end

-- Once there he may hunt: whom he meets on a round of places.
function game.TravelTo(scene, x, z, hunt)
    Lua.GameInterface.AutomendCamera(true, 1)  -- the view turns with him
    goal = {scene = scene, x = x, z = z, hunt = hunt}
    GoOn()
end

function game.Hunt(round)
    local next = 0
    entities.onNoEnemy = function()
        next = next % #round + 1
        WalkTo(round[next][1], round[next][2])
    end
    fight.PlayAlone(true)
end

-- The server decides who may pass, and tells where to.
local function PassGates()
    local place = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    for _, gate in ipairs(places[here.scene].gates) do
        local isThere = (place.x - gate.x) ^ 2 + (place.z - gate.z) ^ 2 < 1.6 ^ 2
        if isThere and not gate.asked then CS.SendNetPacket(valley, passGate, 0, gate.teleport) end
        gate.asked = isThere
    end
end

-- A few steps into the meadow.
local function MeetTheGolem()
    if here.scene == 2 and Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id).z > 47 then
        story.Tell("GolemWakes")
    end
end

-- ---- from the server

local function Appear(hero)
    Lua.MapHelper.ShowSelectiveObstacle(3, 1)  -- our camp may pass
    SceneInterface.SetSceneAllReady(true)
    fight.Equip()
    loot.Collect(hero.handle)
    GoOn()
end

function OnRecvPacket(system, message, ...)
    link.Hear()
    if system == 0 and (message == 3 or message == 4) then
        local handle, name, id, kind, record = ...
        local hero = entities.Meet(message, handle, record)
        if message == 3 then Appear(hero) end
    elseif system == valley and message == welcome then
        print((...))
    elseif system == valley and message == reward then
        notices.Reward(...)
    elseif system == valley and message == skills then
        fight.Learn(select(2, ...))
    elseif system == valley and message == travel then
        local scene, x, z = ...
        if scene ~= here.scene or entities.hero then return GoThere(scene, x, z) end
        if here.isReady then CS.SendNetPacket(valley, arrived, 0) end
    end
end

local function Join()
    Lua.NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
    link.Keep {
        ready = function()
            isConnected = true
            CS.SendNetPacket(valley, login, 0, texts.traveller)
            Later(4, function() chat.Say(texts.hello) end)
            Later(2, function() chat.Open(chat.all) end)
        end,
        lost = function(why)
            isConnected = false
            Hint(why, 4)
        end,
    }
end

-- ---- life

local function Live(seconds)
    link.Watch(seconds)
    for i = #plans, 1, -1 do
        local plan = plans[i]
        plan.seconds = plan.seconds - seconds
        if plan.seconds < 0 then
            table.remove(plans, i)
            plan.action()
        end
    end
    if not entities.hero then return end
    PassGates()
    MeetTheGolem()
end

local first = true
local function OnMap(scene, worked, info)
    if not worked then
        print("the map can't be reached: " .. info)
        return Hint(texts.no_way .. info, 8)
    end
    here.isReady = true
    if not first then notices.Arrive(places[here.scene].name) end
    Hint(first and texts.how_to_walk or places[here.scene].name, first and 8 or 4)
    if here.scene == 2 then Later(4, function() Hint(texts.how_to_fight, 6) end) end
    if isConnected then CS.SendNetPacket(valley, arrived, 0) end
    if not first then return end
    first = false
    ApplicationStateController.ChangeState(5)  -- in the game
    chat.Start()
    UpdateBeat:Add(Live)
    Join()
    notices.Start()
    -- Whoever only watches is shown the valley.
    Later(12, function() if entities.hero then game.TravelTo(2, 51, 52, {{56, 60}, {60, 68}, {62, 82}, {54, 62}}) end end)
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- at the login
    Lua.MessageInterface.AddEventListener(GlobalEventType.ARPG_MAPLOAD_FINISH, OnMap)
    GoThere(1, places[1].x, places[1].z)
end

return game
