-- The village: who is there, where they go, and what they say.
local Person, Child = require "lua.person", require "lua.child"
local game = {}

local ResourceHelper, NetworkHelper = Lua.ResourceHelper, Lua.NetworkHelper
local figures = "actor/figure.ab"
local looks = {[1001] = "Smith", [1002] = "Gardener", [1003] = "Elder", [1004] = "Traveller"}
local people = {}  -- by handle, as text
local player
local plans = {}  -- what to do in a while

local function Later(seconds, action) plans[#plans + 1] = {seconds = seconds, action = action} end

-- At the lower edge of the screen, for some seconds.
local function Hint(text, seconds)
    local panel = SceneObject.Find("Hint"):transform():Find("Panel")
    panel:Find("Text"):sceneObject():SetText(text)
    panel:sceneObject():SetActive(true)
    Later(seconds, function() panel:sceneObject():SetActive(false) end)
end

local function Meet(handle, name, record)
    local person = people[handle]  -- known from before, when the line was cut
    if person then return person:Move(record.x / 100, record.z / 100, record.dir, 0) end
    ResourceHelper.LoadAssetAsGameObjectInstantiate(figures, looks[tonumber(handle)] or "Figure", "", function(_, object)
        people[handle] = Person.New(object, name, record.x / 100, record.z / 100, record.dir)
    end, true)
end

function OnRecvPacket(system, message, ...)
    if system == 0 and message == 2 then
        local handle, name, id, kind, record, handleText = ...
        Meet(handleText, name, record)
    elseif system == 1 and message == 2 then
        print((...))
    elseif system == 1 and message == 3 then
        local handle, x, z, heading, speed = ...
        local person = people[tostring(handle)]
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
            player:Say("你好!", 3)
            CS.SendNetPacket(1, 4, 0, "你好")
        end)
    end)
    NetworkHelper.SetOnSocketErrorEventDelegate(function(_, kind, text)
        print("the server is gone: " .. tostring(text))
        player:Say("与服务器的连接断开了, 正在重连...", 4)
        for _, person in pairs(people) do person.speed = 0 end
        Later(3, Connect)
    end)
    Connect()
end

local function Live(seconds)
    player:Live(seconds)
    for _, person in pairs(people) do person:Live(seconds) end
    for i = #plans, 1, -1 do
        local plan = plans[i]
        plan.seconds = plan.seconds - seconds
        if plan.seconds < 0 then
            table.remove(plans, i)
            plan.action()
        end
    end
end

local function Arrive()
    local object = ResourceHelper.CloneGameObject(figures, nil, "", false)
    player = Person.New(object, "云游者", 62.4, 54.6, 0)
    player.walksAlone = false
    object:AddComponent("Player")
    Hint("方向键或按住画面行走, 右键转动视角", 8)
    ResourceHelper.LoadAssetAsGameObjectInstantiate(figures, "Gardener", "", function(_, child)
        people.child = Child.New(child, "小豆", 61, 64)
    end, true)
    UpdateBeat:Add(Live)
    Join()
end

local function Enter()
    Lua.MessageInterface.RemoveEventListener(GlobalEventType.EVT_ACTIVE_SCENE_LOADED_DONE, Enter)
    ApplicationStateController.ChangeState(5)  -- in the game
    ResourceHelper.LoadPrefab(figures, Arrive, true)
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- at the login
    Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_ACTIVE_SCENE_LOADED_DONE, Enter)
    Lua.MapHelper.LoadScence("map/village.ab", "Village", true, 0, "")
end

return game
