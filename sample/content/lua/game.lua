-- The valley: who is there, where they go, and what they say.
local Person, Child = require "lua.person", require "lua.child"
local places = require "lua.places"
local game = {}

local ResourceHelper, NetworkHelper, SceneInterface = Lua.ResourceHelper, Lua.NetworkHelper, Lua.SceneInterface
local figures = "actor/figure.ab"
local looks = {[1001] = "Smith", [1002] = "Gardener", [1003] = "Elder", [1004] = "Traveller"}
local village = 1
local villagers = {}  -- whom the server has named, by handle as text
local people = {}  -- those who stand on this map
local player
local plans = {}  -- what to do in a while
local here, from  -- this map, and where one came from: {scene, x, z}
local goal  -- where the player travels by himself

local function Later(seconds, action) plans[#plans + 1] = {seconds = seconds, action = action} end

-- At the lower edge of the screen, for some seconds.
local function Hint(text, seconds)
    local panel = SceneObject.Find("Hint"):transform():Find("Panel")
    panel:Find("Text"):sceneObject():SetText(text)
    panel:sceneObject():SetActive(true)
    Later(seconds, function() panel:sceneObject():SetActive(false) end)
end

-- ---- people

local function Appear(handle)
    local known = villagers[handle]
    local look = looks[tonumber(handle)] or "Figure"
    ResourceHelper.LoadAssetAsGameObjectInstantiate(figures, look, "", function(_, object)
        people[handle] = Person.New(object, known.name, known.x, known.z, known.heading)
    end, true)
end

local function Meet(handle, name, record)
    villagers[handle] = {name = name, x = record.x / 100, z = record.z / 100, heading = record.dir}
    local person, known = people[handle], villagers[handle]
    if person then return person:Move(known.x, known.z, known.heading, 0) end  -- the line was cut
    if here.scene == village then Appear(handle) end
end

function OnRecvPacket(system, message, ...)
    if system == 0 and message == 2 then
        local handle, name, id, kind, record, handleText = ...
        Meet(handleText, name, record)
    elseif system == 1 and message == 2 then
        print((...))
    elseif system == 1 and message == 3 then
        local handle, x, z, heading, speed = ...
        local known, person = villagers[tostring(handle)], people[tostring(handle)]
        if known then known.x, known.z, known.heading = x, z, heading end
        if person then person:Move(x, z, heading, speed) end
    elseif system == 1 and message == 5 then
        local handle, text = ...
        local person = people[tostring(handle)]
        if person then person:Say(text, 5) end
    end
end

local function Connect()
    local address, port = ConfigData.AppDataModel.AppConfig_GetString("sample.game"):match("(.+):(%d+)")
    NetworkHelper.Connect(address, tonumber(port), 0)
end

local function Join()
    NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
    NetworkHelper.SetOnSocketCommunicateDelegate(function()
        CS.SendNetPacket(1, 1, 0, "云游者")
        Later(9, function()
            if player then player:Say("你好!", 3) end
            CS.SendNetPacket(1, 4, 0, "你好")
        end)
    end)
    NetworkHelper.SetOnSocketErrorEventDelegate(function(_, kind, text)
        print("the server is gone: " .. tostring(text))
        if player then player:Say("与服务器的连接断开了, 正在重连...", 4) end
        for _, person in pairs(people) do person.speed = 0 end
        Later(3, Connect)
    end)
    Connect()
end

-- ---- travelling

local function Travel(scene, x, z)
    from = here
    here = {scene = scene, x = x, z = z}
    player, people = nil, {}
    plans = {}
    SceneInterface.SetSceneAllReady(false)
    SceneInterface.LoadSceneMap(0, scene, math.floor(x), math.floor(z), 0, places[scene].name, places[scene].map, 0)
end

local function WalkTo(x, z)
    Lua.ReflectionInterface.InvokeMethod("sample.Player", "WalkTo", 4 + 16, player.legs, {"float", x, "float", z})
end

-- Toward the goal: on this map, or to the gate that leads there.
local function GoOn()
    if not goal then return end
    if goal.scene == here.scene then
        WalkTo(goal.x, goal.z)
        goal = nil
        return
    end
    local next = Lua.MapHelper.FindTeleport(here.scene, goal.scene, goal.x, goal.z)[1]
    for _, gate in ipairs(places[here.scene].gates) do
        if gate.teleport == next then WalkTo(gate.x, gate.z) end
    end
end

function game.TravelTo(scene, x, z)
    goal = {scene = scene, x = x, z = z}
    GoOn()
end

local function PassGates()
    local place = player.place:position()
    for _, gate in ipairs(places[here.scene].gates) do
        if (place.x - gate.x) ^ 2 + (place.z - gate.z) ^ 2 < 1.6 ^ 2 then
            return Travel(gate.to, gate.arriveX, gate.arriveZ)
        end
    end
end

-- ---- life

local function Live(seconds)
    for i = #plans, 1, -1 do
        local plan = plans[i]
        plan.seconds = plan.seconds - seconds
        if plan.seconds < 0 then
            table.remove(plans, i)
            plan.action()
        end
    end
    if not player then return end
    player:Live(seconds)
    for _, person in pairs(people) do person:Live(seconds) end
    PassGates()
end

local function Arrive()
    Person.LookAnew()
    local object = ResourceHelper.CloneGameObject(figures, nil, "", false)
    player = Person.New(object, "云游者", here.x, here.z, places[here.scene].heading)
    player.walksAlone = false
    player.legs = object:AddComponent("Player")
    if here.scene == village then
        ResourceHelper.LoadAssetAsGameObjectInstantiate(figures, "Gardener", "", function(_, child)
            people.child = Child.New(child, "小豆", 61, 64)
        end, true)
        for handle in pairs(villagers) do Appear(handle) end
    end
    Lua.MapHelper.ShowSelectiveObstacle(3, 1)  -- our camp may pass
    SceneInterface.SetSceneAllReady(true)
    GoOn()
end

local first = true
local function OnMap(scene, worked, info)
    if not worked then
        print("the map can't be reached: " .. info)
        if not from then return end
        local back, text = from, info
        from = nil
        Travel(back.scene, back.x, back.z)
        here.trouble = text
        return
    end
    if first then ApplicationStateController.ChangeState(5) end  -- in the game
    ResourceHelper.LoadPrefab(figures, function()
        Arrive()
        if here.trouble then Hint("无法到达: " .. here.trouble, 8)
        elseif first then Hint("方向键或按住画面行走, 右键转动视角", 8)
        else Hint(places[here.scene].name, 4) end
        if not first then return end
        first = false
        UpdateBeat:Add(Live)
        Join()
        -- Whoever only watches is shown the valley.
        Later(12, function() if player then game.TravelTo(2, 81, 92) end end)
    end, true)
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- at the login
    Lua.MessageInterface.AddEventListener(GlobalEventType.ARPG_MAPLOAD_FINISH, OnMap)
    Travel(village, places[village].x, places[village].z)
end

return game
