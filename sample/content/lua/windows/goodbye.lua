-- Nobody leaves the valley by a slip of the finger. Who has lost his way is asked here, too:
--
--     goodbye.Ask("The meadow is gone", function() ... end)        -- what he reads, and what to do when he tries again
--     goodbye.Withdraw()                                           -- that trouble is over
local windows, texts = require "lua.windows", require("base.texts").goodbye
local goodbye = {asks = true}

local question, stay, stayText, leave, leaveText = 0, 1, 2, 3, 4
local trouble, tryAgain

function goodbye.Ask(why, again)
    if why == trouble then return end  -- he reads it already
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
