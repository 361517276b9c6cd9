-- What flies over the screen when something happens to the hero.
--
--     notices.Start()                                   -- once, in the game
--     notices.Reward(name, level, power, before)        -- somebody fell to him
local texts, Game = require "base.texts".notices, Lua.GameInterface
local notices = {}

local function Say(text, ...) return (string.format(text, ...)) end

local level
function notices.Reward(name, newLevel, power, before)
    power, before = tonumber(tostring(power)), tonumber(tostring(before))
    Game.SendPlayerNotify(Say(texts.defeated, name))
    Game.SendAttrChangeNotify(Say(texts.gain, power - before))
    Game.SendFightTip(power, before)
    if level and newLevel > level then
        Game.SendSealTip(Say(texts.level, newLevel))
        Game.SendAdvanceTipXY(texts.rises, Vector3.New(0, -70, 0), 0)
    end
    level = newLevel
end

-- The server says why it refuses a cast; some of that is small talk beside the keys.
local refusals = {[1] = "cools_down", [7] = "cant_move", [8] = "no_target", [9] = "cant_use", [10] = "too_far"}
function notices.Start()
    Lua.SkillInterface.SetPlayerUserSkillResponse(function(_, answer)
        local why = refusals[answer]
        if why == "cools_down" then
            Game.SendPlayerWarnNotifyXY(texts[why], Vector3.New(300, -200, 0))
        elseif why then
            Game.SendPlayerWarning(texts[why])
        end
    end)
    Game.SendHorseLampMessage(texts.welcome)
    Game.SendHorseLampMessage(texts.beasts)
end
function notices.Arrive(place) Game.SendSystemNotify(Say(texts.arrived, place)) end

return notices
