-- What the game draws while the device is hot. The panel itself knows the choices; here it gets its words.
local windows, texts = require "lua.windows", require "base.texts"
local heat = {}

local warmth = 8

function heat:OnOpen()
    windows.Frame(self, texts.heat[0])
    for place, text in pairs(texts.heat) do self.window:SetChildText(place, text) end
    self.window:SetChildActive(warmth, Lua.UIHelper.GetPlatform() == "Android")  -- others can't say how warm they are
end
function heat:OnClose() windows.Close("Heat") end

return heat
