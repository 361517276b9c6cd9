-- The hero himself, in the upper left corner: his level, his health, and how far it is to the next level.
--
--     status.Learn(2, 6)                            -- two of the six deeds that it takes
--     status.Watch(seconds, entities.hero)          -- every frame; it looks now and then
local status = {}

local name, level, health, healthText, experience, experienceText = 0, 1, 2, 3, 4, 5  -- in its template
local texts, memory = require("base.texts").status, require "lua.memory"
local known, uint64, hp, mostHP, levelOf = 3, 9, 9, 13, 8
Lua.EntityInterface.SetEntityResultAttr(known, {uint64, hp, uint64, mostHP})
local deeds, needed = 0, 1
local shown = {}

-- Only what has changed.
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
    local now, most = tonumber(tostring(record[hp])), tonumber(tostring(record[mostHP]))
    Show(level, tostring(hero.record:GetInt(levelOf)))
    if Show(healthText, now .. " / " .. most) then status.window:SetChildIconFillAmount(health, now / most) end
    if Show(experienceText, texts.deeds:format(deeds, needed)) then
        status.window:SetChildIconFillAmount(experience, deeds / needed)
    end
end

return status
