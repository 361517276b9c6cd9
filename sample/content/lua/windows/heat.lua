-- The settings for what is rendered while the device is hot. The panel's own component handles the choices; this sets
-- its texts.
local windows, texts = require "lua.windows", require "base.texts"
local heat = {}

local warmth = 8

function heat:OnOpen()
    windows.Frame(self, texts.heat[0])
    for place, text in pairs(texts.heat) do self.window:SetChildText(place, text) end
    -- Other platforms don't report their temperature.
    self.window:SetChildActive(warmth, Lua.UIHelper.GetPlatform() == "Android")
end
function heat:OnClose() windows.Close("Heat") end

return heat
