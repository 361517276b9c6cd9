-- Somebody in the village: a figure with a name above it, who walks on between two words of the server.
local Person = {}
Person.__index = Person

local eye  -- the main camera's place

function Person.New(object, name, x, z, heading)
    local person = setmetatable({place = object:transform(), name = name, speed = 0, walksAlone = true}, Person)
    person.animator = object:GetComponent("Animator")
    person.label = person.place:Find("Name")
    person:Move(x, z, heading, 0)
    person.place:SetPosition(Vector3.New(x, 0, z))
    person.place:SetEulerAngles(Vector3.New(0, heading, 0))
    person:Say(nil)
    person:ShowName()
    return person
end

-- Each map has its own camera.
function Person.LookAnew() eye = nil end

function Person:Move(x, z, heading, speed)
    self.x, self.z, self.heading, self.speed = x, z, heading, speed
end

-- Above the name, for some seconds.
function Person:Say(text, seconds)
    self.silence = text and seconds
    self.label:sceneObject():SetText(text and "<color=#FFE9A8>" .. text .. "</color>\n" .. self.name or self.name)
end

function Person:Live(seconds)
    if self.walksAlone then self:Walk(seconds) end
    if self.silence then
        self.silence = self.silence - seconds
        if self.silence < 0 then self:Say(nil) end
    end
    self:ShowName()
end

function Person:Walk(seconds)
    local angle = math.rad(self.heading)
    self.x = self.x + math.sin(angle) * self.speed * seconds
    self.z = self.z + math.cos(angle) * self.speed * seconds
    self.place:SetPosition(Vector3.New(self.x, 0, self.z))
    local turned = self.place:eulerAngles().y
    local turn = (self.heading - turned + 540) % 360 - 180
    self.place:SetEulerAngles(Vector3.New(0, turned + turn * math.min(1, seconds * 8), 0))
    self.animator:SetFloat("speed", self.speed)
end

-- Facing the camera, and as large from afar as from close by.
function Person:ShowName()
    eye = eye or SceneObject.FindWithTag("MainCamera"):transform()
    local from, to = eye:position(), self.label:position()
    local away = math.sqrt((from.x - to.x) ^ 2 + (from.y - to.y) ^ 2 + (from.z - to.z) ^ 2)
    local size = 0.0011 * math.max(3, math.min(away, 20))
    self.label:SetLocalScale(Vector3.New(size, size, size))
    self.label:SetEulerAngles(eye:eulerAngles())
end

return Person
