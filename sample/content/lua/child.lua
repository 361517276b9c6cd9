-- A child who plays between the houses and finds its own way round them.
local Person = require "lua.person"
local Child = setmetatable({}, {__index = Person})
Child.__index = Child

local hideouts = {{52, 74.5}, {61, 64}, {70.5, 76}, {76.5, 64}, {58.5, 81}, {44, 60.5}, {64, 57}}

function Child.New(object, name, x, z)
    local child = setmetatable(Person.New(object, name, x, z, 0), Child)
    child.place:SetLocalScale(Vector3.New(0.66, 0.66, 0.66))
    child.rest, child.next = 1, 1
    return child
end

function Child:Live(seconds)
    if self.way then self:Follow() else self:Rest(seconds) end
    Person.Live(self, seconds)
end

function Child:Rest(seconds)
    self.rest = self.rest - seconds
    if self.rest > 0 then return end
    local goal = hideouts[self.next]
    self.next = self.next % #hideouts + 1
    local status, corners = Lua.MapHelper.FindPathCorners(Vector3.New(self.x, 0, self.z), Vector3.New(goal[1], 0, goal[2]))
    self.rest = 2
    if status == 0 then self.way, self.corner = corners, 2 end
end

function Child:Follow()
    local to = self.way[self.corner]
    if to and (to.x - self.x) ^ 2 + (to.z - self.z) ^ 2 < 0.02 then
        self.corner = self.corner + 1
        to = self.way[self.corner]
    end
    if to then return self:Move(self.x, self.z, math.deg(math.atan2(to.x - self.x, to.z - self.z)), 2.4) end
    self.way, self.speed = nil, 0
    self:Say(require("base.texts").found_me, 2)
end

return Child
