-- The buttons under the small map.
local windows, things, guide = require "lua.windows", require "lua.things", require "lua.guide"
local memory, texts, glass = require "lua.memory", require "base.texts", require "lua.glass"
local fight, entities, orders = require "lua.fight", require "lua.entities", require "lua.orders"
local messages = require "lua.messages"
local menu = {}

local news, bag = 0, 1
local hasNews = false
local buttons = {{icon = "bag", key = "B", click = "OnBag"}, {icon = "person", key = "C", click = "OnHero"},
    {icon = "map", key = "M", click = "OnMap"}, {icon = "stag", key = "R", click = "OnRide"},
    {icon = "gear", key = "O", click = "OnSettings"}}

function menu:OnOpen()
    local window = self.window
    for i, button in ipairs(buttons) do
        local place = 3 * i - 2  -- index of the button; its icon and its key follow
        window:SetChildClick(place, button.click, true)
        window:SetChildIcon(place + 1, button.icon, false, true)
        window:SetChildText(place + 2, glass.IsTouched() and "" or button.key)
    end
    things.onNews = function()
        -- With the bag open, the player sees what is new. Things that are reported before the hero appears aren't new.
        if windows.IsOpen("Bag") or not entities.hero then return end
        window:SetChildActive(news, true)
        hasNews = true
    end
end

function menu:OnGone() hasNews, things.onNews = false, nil end

-- Points out the bag to players who haven't opened it yet. Happens once, not during a fight or automatic play, which would
-- go on behind the darkened screen, and not while a window covers the button.
function menu.Watch(hero)
    if not hasNews or memory.Knows "bag" or not hero or Lua.EntityInterface.Creature_IsNetworkStateBattle(hero.id) then return end
    if orders.given.alone or windows.IsAnyOpen() or not windows.MayOpen() then return end
    memory.Learn "bag"
    guide.PointAt(menu.window:GetChildTransform(bag), texts.bag.guide)
end

function menu:OnBag()
    self.window:SetChildActive(news, false)
    memory.Learn "bag"
    windows.Toggle("Bag")
end
function menu.OnHero() windows.Toggle("Portrait") end
function menu.OnMap() windows.Toggle("AreaMap") end
function menu.OnSettings() windows.Toggle("Settings") end
function menu.OnRide()
    if windows.MayOpen() and fight.MayAct() then orders.Give("ride", {}) end
end
function orders.obey.ride()
    HoldAttack(false)  -- otherwise, he would dismount for his next attack
    if orders.given.alone then orders.given.alone.waits = true end  -- or for automatic play, if it hasn't begun yet
    -- Waits for the server's answer: otherwise, the hero would dismount if the player pressed again on a slow connection.
    things.Ask(messages.Ride, nil, function() end)
    return true
end

return menu
