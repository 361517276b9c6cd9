-- Asks whether the player really wants to leave the game. Also asks what to do when the game can't go on:
--
--     goodbye.Ask("The meadow is gone", function() ... end)        -- the text, and what happens on "try again"
--     goodbye.Withdraw()                                           -- the problem is solved
local windows, texts = require "lua.windows", require("base.texts").goodbye
local goodbye = {asks = true}

local question, stay, stayText, leave, leaveText = 0, 1, 2, 3, 4
local trouble, tryAgain

function goodbye.Ask(why, again)
    if why == trouble then return end  -- already shown
    windows.Close("Goodbye")
    trouble, tryAgain = why, again
    windows.Open("Goodbye")
end

function goodbye.Withdraw()
    if not trouble then return end
    windows.Close("Goodbye")
    trouble, tryAgain = nil, nil
end

function goodbye:OnOpen()
    local window = self.window
    window:SetChildText(question, trouble or texts.question)
    window:SetChildText(stayText, trouble and texts.again or texts.stay)
    window:SetChildText(leaveText, texts.leave)
    window:SetChildClick(stay, "OnClose", true)
    window:SetChildClick(leave, "OnLeave", true)
end

function goodbye:OnClose()
    windows.Close("Goodbye")
    local again = tryAgain
    trouble, tryAgain = nil, nil
    if again then again() end
end
function goodbye:OnLeave() Lua.UIHelper.Exit() end

return goodbye
