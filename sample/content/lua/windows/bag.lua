-- The hero's things, in a long list that only has objects for the visible rows. He can use, wear and sell what he owns
-- if the server agrees.
local windows, things, texts = require "lua.windows", require "lua.things", require "base.texts"
local chat = require "lua.chat"
local messages = require "lua.messages"
local bag = {}

local coins, list, chosen, chosenIcon, chosenName, chosenStory = 2, 3, 4, 5, 6, 7  -- indices of the window's elements
local use, useText, sell, sellText, message = 8, 9, 10, 11, 12
local icon, name, count = 1, 2, 3  -- indices of a row's elements
local rowHeight = 66

function bag:OnOpen()
    chat.Close()
    local window = self.window
    windows.Frame(self, texts.bag.title)
    window:SetChildClick(use, "OnUse", true)
    window:SetChildClick(sell, "OnSell", true)
    self.list = window:GetChildEnhanceScrollerLua(list)
    CS.BindUIWidge(self.list, self)
    self.thing = things[1]
    self:Refresh()
end

function bag:OnClose() windows.Close("Bag") end
function bag:OnGone() self.list, self.thing = nil, nil end
function bag:OnUse() things.Ask(messages.Use, self.thing.id, self.Say) end
function bag:OnSell() things.Ask(messages.Sell, self.thing.id, self.Say) end

function bag:Refresh()
    if not self.list then return end
    self.window:SetChildText(coins, Lua.UIHelper.FormatToThousands(things.coins))
    self:FillList()
    -- If the thing is used up, nothing is selected: the player didn't choose the next one.
    self:Choose(things.PlaceOf(self.thing))
end
-- Fills the list anew. Things that the hero gets or loses are at the top; if the player has scrolled down, the visible
-- rows stay in place.
function bag:FillList()
    local content = self.list:sceneObject():GetComponent("ScrollRect").content
    local place = content.anchoredPosition
    if place.y > 0 then place.y = place.y + rowHeight * (#things - self.list.NumberOfCells) end
    self.list:InitData(#things, rowHeight)
    content.anchoredPosition = place
end
things.onChange = function() bag:Refresh() end

-- Fills a row that becomes visible. Called by the list.
function bag:OnSetCellView(place, _, row)
    local thing = things[place]
    row:SetChildIcon(icon, thing.icon, false, false)
    row:SetChildText(name, thing.name)
    row:SetChildTextColor(name, thing.color)
    row:SetChildText(count, thing.usage == things.worn and texts.bag.worn or thing.count > 1 and "x" .. thing.count or "")
end
function bag:OnTouchThing(_, _, place)
    self.Say("")
    self:Choose(place)
end

-- Shows the result of a request.
function bag.Say(text)
    if bag.window then bag.window:SetChildText(message, text) end
end

function bag:Choose(place)
    local window, thing = self.window, things[place]
    self.thing = thing
    window:SetChildActive(chosen, thing ~= nil)
    if not thing then return end
    window:SetChildIcon(chosenIcon, thing.icon, false, false)
    window:SetChildText(chosenName, thing.name)
    window:SetChildTextColor(chosenName, thing.color)
    window:SetChildText(chosenStory, thing.story .. (thing.id and "" or texts.things.keepsake))
    local usage, worth = texts.bag.usages[thing.usage], thing.worth or 0
    window:SetChildActive(use, usage ~= nil)
    window:SetChildText(useText, usage or "")
    window:SetChildActive(sell, worth > 0)
    window:SetChildText(sellText, texts.bag.sell:format(worth))
end

return bag
