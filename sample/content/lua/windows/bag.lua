-- What the hero carries: a long list, of which only the rows in view exist.
local windows, things, texts, guide = require "lua.windows", require "lua.things", require "base.texts", require "lua.guide"
local bag = {}

local title, coins, close, list, chosen, chosenIcon, chosenName, chosenStory = 0, 1, 2, 3, 4, 5, 6, 7  -- in its template
local icon, name, count = 1, 2, 3  -- in a row
local rowHeight = 58

function bag:OnOpen()
    guide.Done()
    local window = self.window
    window:SetChildText(title, texts.bag.title)
    window:SetChildText(coins, Lua.UIHelper.FormatToThousands(things.coins))
    window:SetChildClick(close, "OnClose", true)
    self.list = window:GetChildEnhanceScrollerLua(list)
    CS.BindUIWidge(self.list, self)
    self.list:InitData(#things, rowHeight)
    self:Choose(1)
end

function bag:OnClose() windows.Close("Bag") end

-- The list shows a thing in a row that comes into view.
function bag:OnSetCellView(place, _, row)
    local thing = things[place]
    row:SetChildIcon(icon, thing.icon, false, false)
    row:SetChildText(name, thing.name)
    row:SetChildTextColor(name, thing.color)
    row:SetChildText(count, thing.count > 1 and "x" .. thing.count or "")
end
function bag:OnTouchThing(_, _, place) self:Choose(place) end

function bag:Choose(place)
    local window, thing = self.window, things[place]
    window:SetChildActive(chosen, thing ~= nil)
    if not thing then return end
    window:SetChildIcon(chosenIcon, thing.icon, false, false)
    window:SetChildText(chosenName, thing.name)
    window:SetChildTextColor(chosenName, thing.color)
    window:SetChildText(chosenStory, thing.story .. (thing.count > 1 and texts.things.carried:format(thing.count) or ""))
end

return bag
