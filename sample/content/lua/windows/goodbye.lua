-- Nobody leaves the valley by a slip of the finger.
local windows, texts = require "lua.windows", require("base.texts").goodbye
local goodbye = {}

local question, stay, stayText, leave, leaveText = 0, 1, 2, 3, 4

function goodbye:OnOpen()
    local window = self.window
    window:SetChildText(question, texts.question)
    window:SetChildText(stayText, texts.stay)
    window:SetChildText(leaveText, texts.leave)
    window:SetChildClick(stay, "OnStay", true)
    window:SetChildClick(leave, "OnLeave", true)
end

function goodbye:OnStay() windows.Close("Goodbye") end
function goodbye:OnLeave() Lua.UIHelper.Exit() end

return goodbye
