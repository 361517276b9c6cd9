-- What the game draws while the device is hot. The panel itself knows the choices; here it gets its words.
local windows, texts = require "lua.windows", require "base.texts"
local heat = {}

local warmth, panel = 8, 9

function heat:OnOpen()
    windows.Frame(self, texts.heat[0])
    for place, text in pairs(texts.heat) do self.window:SetChildText(place, text) end
    if Lua.UIHelper.GetPlatform() ~= "Android" then  -- others can't say how warm they are
        self.window:SetChildActive(warmth, false)
        self.window:SetChildSizeDelta(panel, 480, 370)
    end
end
function heat:OnClose() windows.Close("Heat") end

return heat
