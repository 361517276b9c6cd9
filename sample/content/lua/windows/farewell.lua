-- Opens after the boss's defeat: sums up the evening, and suggests what to do next. If something else closes it, it
-- opens again, until the player has answered it once. When it opens, the hero stops fighting; monsters spare him until
-- he moves or attacks.
--
--     farewell.Learn(1260, 31, 5)                    -- seconds played, monsters defeated, level; opens a little later
--     farewell.Watch(seconds, entities.hero)         -- every frame
local windows, memory, texts = require "lua.windows", require "lua.memory", require("base.texts").farewell
local fight = require "lua.fight"
local messages = require "lua.messages"
local farewell = {asks = true}

-- Indices of the window's elements.
local title, story, evening, outlook, stay, stayText, leave, leaveText = 0, 1, 2, 3, 4, 5, 6, 7
local seconds, deeds, level
local wasAnswered = false
local comesIn  -- seconds until the window opens
local player  -- the name of the player whose evening it is; the next player on this device has another one

function farewell.Learn(...)
    seconds, deeds, level = ...
    if player ~= memory.name then player, wasAnswered = memory.name, false end
    comesIn = 6
end

-- Opens the window when its time has come, but not while another window is open or the hero is dead.
function farewell.Watch(passed, hero)
    if not comesIn or wasAnswered or player ~= memory.name then return end
    comesIn = comesIn - passed
    if comesIn > 0 or not hero or Lua.EntityInterface.Creature_IsDead(hero.id) or windows.IsAnyOpen() then return end
    windows.Ask("Farewell")
end

function farewell:OnOpen()
    fight.PlayAlone(false)
    HoldAttack(false)
    CS.SendNetPacket(messages.system, messages.Rest, 0)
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

function farewell:OnClose()
    wasAnswered = true
    windows.Close("Farewell")
end
function farewell:OnPutAway() windows.Close("Farewell") end
function farewell:OnLeave() Lua.UIHelper.Exit() end

return farewell
