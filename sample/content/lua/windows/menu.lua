-- The buttons beside the game.
local windows = require "lua.windows"
local menu = {}

local bag = 0

function menu:OnOpen() self.window:SetChildClick(bag, "OnBag", true) end
function menu:OnBag() windows.Toggle("Bag") end

return menu
