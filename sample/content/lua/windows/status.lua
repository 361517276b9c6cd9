-- The panel in the upper left corner: the hero's level, his health, and his progress to the next level.
--
--     status.Learn(2, 6)                            -- 2 of the 6 points that the next level needs
--     status.Watch(seconds, entities.hero)          -- every frame; updates the panel ten times a second
local status = {}

-- Indices of the window's elements.
local name, level, health, healthText, experience, experienceText = 0, 1, 2, 3, 4, 5
local texts, memory = require("base.texts").status, require "lua.memory"
local known, uint64, hp, maxHP, levelOf = 3, 9, 9, 13, 8
Lua.EntityInterface.SetEntityResultAttr(known, {uint64, hp, uint64, maxHP})
local deeds, needed = 0, 1
local shown = {}

-- Sets a text if it has changed, and returns whether it has.
local function Show(place, text)
    if shown[place] == text then return false end
    shown[place] = text
    status.window:SetChildText(place, text)
    return true
end

function status:OnOpen()
    shown = {}
    Show(name, memory.name)
end

function status.Learn(...) deeds, needed = ... end

local rest = 0
function status.Watch(seconds, hero)
    rest = rest - seconds
    if rest > 0 or not status.window or not hero then return end
    rest = 0.1
    local record = Lua.EntityInterface.GetEntityAttr(hero.handle, known, false)
    if not record then return end
    local now, most = tonumber(tostring(record[hp])), tonumber(tostring(record[maxHP]))
    Show(level, tostring(hero.record:GetInt(levelOf)))
    if Show(healthText, now .. " / " .. most) then status.window:SetChildIconFillAmount(health, now / most) end
    if Show(experienceText, texts.deeds:format(deeds, needed)) then
        status.window:SetChildIconFillAmount(experience, deeds / needed)
    end
end

return status
