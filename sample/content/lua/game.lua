-- The village: who is there, where they go, and what they say.
local game = {}

local ResourceHelper, NetworkHelper = Lua.ResourceHelper, Lua.NetworkHelper
local figureBundle = "actor/figure.ab"
local people = {}  -- by handle, as text

local Person = {}
Person.__index = Person

local function Meet(handle, name, record)
    local object = ResourceHelper.CloneGameObject(figureBundle, nil, "", false)
    local person = setmetatable({object = object, place = object:transform(), speed = 0, heading = record.dir}, Person)
    person.animator = object:GetComponent("Animator")
    person.name = person.place:Find("Name")
    person.name:sceneObject():SetText(name)
    person.x, person.z = record.x / 100, record.z / 100
    people[handle] = person
end

function Person:Walk(seconds)
    local angle = math.rad(self.heading)
    self.x = self.x + math.sin(angle) * self.speed * seconds
    self.z = self.z + math.cos(angle) * self.speed * seconds
    self.place:SetPosition(Vector3.New(self.x, 0, self.z))
    self.place:SetEulerAngles(Vector3.New(0, self.heading, 0))
    self.animator:SetFloat("speed", self.speed)
    if self.said then
        self.said = self.said - seconds
        if self.said < 0 then self.said = nil end
    end
    local eye = SceneObject.FindWithTag("MainCamera")
    if eye then self.name:SetEulerAngles(eye:transform():eulerAngles()) end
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
        if person then person.x, person.z, person.heading, person.speed = x, z, heading, speed end
    elseif system == 1 and message == 5 then
        local handle, text = ...
        print(text)
    end
end

local function Connect()
    local address, port = ConfigData.AppDataModel.AppConfig_GetString("sample.game"):match("(.+):(%d+)")
    NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
    NetworkHelper.SetOnSocketCommunicateDelegate(function()
        CS.SendNetPacket(1, 1, 0, "云游者")
        CS.SendNetPacket(1, 4, 0, "你好")
    end)
    NetworkHelper.SetOnSocketErrorEventDelegate(function(_, kind, text) print("the server is gone: " .. tostring(text)) end)
    NetworkHelper.Connect(address, tonumber(port), 0)
end

local function Enter()
    Lua.MessageInterface.RemoveEventListener(GlobalEventType.EVT_ACTIVE_SCENE_LOADED_DONE, Enter)
    ApplicationStateController.ChangeState(5)  -- in the game
    UpdateBeat:Add(function(seconds)
        for _, person in pairs(people) do person:Walk(seconds) end
    end)
    ResourceHelper.LoadPrefab(figureBundle, Connect, true)
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- at the login
    Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_ACTIVE_SCENE_LOADED_DONE, Enter)
    Lua.MapHelper.LoadScence("map/village.ab", "Village", true, 0, "")
end

return game
