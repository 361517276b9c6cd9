-- The valley: the way into it, from map to map, and what the server tells beside its creatures.
local places, link, texts = require "lua.places", require "lua.link", require "base.texts"
local entities, fight, loot, chat = require "lua.entities", require "lua.fight", require "lua.loot", require "lua.chat"
local notices, story, tale = require "lua.notices", require "lua.story", require "lua.tale"
local windows = require "lua.windows"
local maps, hero, travel = require "lua.maps", require "lua.hero", require "lua.travel"
local game = {}

local SceneInterface = Lua.SceneInterface
-- What we and the server say to each other: sample/content/config/protocol/protocols.protocol.
local valley = 200
local login, welcome, leave, arrived, skills, reward, boss = 1, 2, 3, 4, 10, 11, 12

local plans = {}  -- what to do in a while
local here  -- this map: {scene, x, z}, and whether it is there yet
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
    travel.scene = scene
    plans = {}
    tale.Leave()
    entities.hero = nil
    SceneInterface.SetSceneAllReady(false)
    SceneInterface.LoadSceneMap(0, scene, math.floor(x), math.floor(z), 0, places[scene].name, places[scene].map, 0)
end

-- A few steps into the meadow the golem wakes; who comes to the elder hears of it.
local elder, hasListened = {x = 61.3, z = 67.7}, false
local function HearStories()
    local place = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    if here.scene == 2 and place.z > 45 then story.Tell("GolemWakes") end
    local isNear = here.scene == 1 and (place.x - elder.x) ^ 2 + (place.z - elder.z) ^ 2 < 2.5 ^ 2
    if isNear and not hasListened then tale.Tell(Later) end
    hasListened = isNear
end

-- ---- from the server

local function Appear(self)
    Lua.MapHelper.ShowSelectiveObstacle(3, 1)  -- our camp may pass
    SceneInterface.SetSceneAllReady(true)
    fight.Equip()
    hero.Strengthen(self.id)
    loot.Collect(self.handle)
    travel.GoOn()
end

function OnRecvPacket(system, message, ...)
    link.Hear()
    if system == 0 and (message == 3 or message == 4) then
        local handle, name, id, kind, record = ...
        local met = entities.Meet(message, handle, record)
        if message == 3 then Appear(met) end
    elseif system == valley and message == welcome then
        print((...))
    elseif system == valley and message == reward then
        notices.Reward(...)
    elseif system == valley and message == boss then
        notices.Boss(...)
    elseif system == valley and message == skills then
        fight.Learn(select(2, ...))
    elseif system == valley and message == leave then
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
    notices.Watch(seconds, entities.hero)
    if not entities.hero then return end
    travel.Watch()
    HearStories()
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
    maps.Enter(here.scene, travel.To)
    hero.Close()
    if here.scene == 2 then Later(4, function() Hint(texts.how_to_fight, 6) end) end
    if isConnected then CS.SendNetPacket(valley, arrived, 0) end
    if not first then return end
    first = false
    ApplicationStateController.ChangeState(5)  -- in the game
    chat.Start()
    windows.Open("Menu")
    UpdateBeat:Add(Live)
    Join()
    notices.Start()
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- at the login
    Lua.MessageInterface.AddEventListener(GlobalEventType.ARPG_MAPLOAD_FINISH, OnMap)
    GoThere(1, places[1].x, places[1].z)
end

return game
