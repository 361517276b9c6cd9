-- What the game draws while the device is hot. The panel itself knows the choices; here it gets its words.
local windows, texts = require "lua.windows", require "base.texts"
local heat = {}

local close, warmth = 1, 8

function heat:OnOpen()
    for place, text in pairs(texts.heat) do self.window:SetChildText(place, text) end
    self.window:SetChildClick(close, "OnClose", true)
    local platform = Lua.UIHelper.GetPlatform()
    self.window:SetChildActive(warmth, platform == "Android" or platform == "iOS")  -- others can't say
end
function heat:OnClose() windows.Close("Heat") end

return heat
