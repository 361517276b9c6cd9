-- What the game draws while the device is hot. The panel itself knows the choices; here it gets its words.
local windows, texts = require "lua.windows", require "base.texts"
local settings = {}

local close, warmth = 1, 8

function settings:OnOpen()
    for place, text in pairs(texts.settings) do self.window:SetChildText(place, text) end
    self.window:SetChildClick(close, "OnClose", true)
    local platform = Lua.UIHelper.GetPlatform()
    self.window:SetChildActive(warmth, platform == "Android" or platform == "iOS")  -- others can't say
end
function settings:OnClose() windows.Close("Settings") end

return settings
