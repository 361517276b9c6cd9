-- When the boss has fallen: what this evening was, and what there still is to do. Once an evening. The hero rests, too.
--
--     farewell.Learn(1260, 31, 5)                         -- seconds, deeds, his level
--     if farewell.IsNews() then windows.Open("Farewell") end
local windows, memory, texts = require "lua.windows", require "lua.memory", require("base.texts").farewell
local fight = require "lua.fight"
local farewell = {asks = true}

local title, story, evening, outlook, stay, stayText, leave, leaveText = 0, 1, 2, 3, 4, 5, 6, 7  -- in its template
local seconds, deeds, level
local wasShown = false

function farewell.Learn(...) seconds, deeds, level = ... end
function farewell.IsNews() return not wasShown end

function farewell:OnOpen()
    wasShown = true
    fight.PlayAlone(false)
    local window = self.window
    window:SetChildText(title, texts.title)
    window:SetChildText(story, texts.story:format(memory.name))
    window:SetChildText(evening, texts.evening:format(math.ceil(seconds / 60), deeds, level))
    window:SetChildText(outlook, texts.next)
    window:SetChildText(stayText, texts.stay)
    window:SetChildText(leaveText, texts.leave)
    window:SetChildClick(stay, "OnClose", true)
    window:SetChildClick(leave, "OnLeave", true)
end

function farewell:OnClose() windows.Close("Farewell") end
function farewell:OnLeave() Lua.UIHelper.Exit() end

return farewell
