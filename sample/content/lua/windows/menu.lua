-- The buttons beside the game.
local windows, things = require "lua.windows", require "lua.things"
local menu = {}

local bag, news = 0, 1

function menu:OnOpen()
    self.window:SetChildClick(bag, "OnBag", true)
    things.onFound = function() self.window:SetChildActive(news, true) end
end
function menu:OnBag()
    self.window:SetChildActive(news, false)
    windows.Toggle("Bag")
end

return menu
