-- The settings for what is rendered while the device is hot. The panel's own component handles the choices; this sets
-- its texts and stores the choice.
--
--     heat.Apply()          -- applies the stored choice
local windows, memory, texts = require "lua.windows", require "lua.memory", require "base.texts"
local heat = {}

local warmth, choice = 5, 6  -- indices of the window's elements

local framesPerSecond = {60, 30}  -- by preset: normal, saving power
function heat.Apply()
    if not memory.heat then return end
    Lua.OptionInterface.SetTemperatureSettings(memory.heat - 1)
    Lua.OptionInterface.SetTargetFrameRate(framesPerSecond[memory.heat])
end

local function Store(index)
    if index + 1 == (memory.heat or 1) then return end
    memory.heat = index + 1
    memory.Save()
    heat.Apply()
end

function heat:OnOpen()
    windows.Frame(self, texts.heat[0])
    for place, text in pairs(texts.heat) do self.window:SetChildText(place, text) end
    self.window:GetChildGameObject(choice):GetComponent("Dropdown").onValueChanged:AddListener(Store)
    -- Other platforms don't report their temperature.
    self.window:SetChildActive(warmth, Lua.UIHelper.GetPlatform() == "Android")
end
function heat:OnClose() windows.Close("Heat") end

return heat
