-- The progress bar of slow casts: it fills while the hero charges a skill, and empties while the hero channels one.
--
--     chant.Start()          -- once, when the game begins
local texts = require("base.texts").chant
local chant = {}

local panel, fill, words = 0, 1, 2  -- indices of the window's elements
local window
local whole, left, isFilling = 0, 0, false  -- whole and remaining time of the cast, in seconds

-- Shows or hides the bar. Hints appear in the same place, so they are hidden meanwhile.
local function Show(yes)
    window:SetChildActive(panel, yes)
    local hint = SceneObject.Find("/Hint")
    if hint then hint:GetComponent("CanvasGroup").alpha = yes and 0 or 1 end
end

local function Begin(seconds, text, fills)
    whole, left, isFilling = seconds, seconds, fills
    Show(seconds > 0)
    if seconds > 0 then window:SetChildText(words, text) end
end

local function Watch(seconds)
    if left <= 0 then return end
    left = math.max(left - seconds, 0)
    window:SetChildIconFillAmount(fill, isFilling and 1 - left / whole or left / whole)
    if left == 0 and not isFilling then Show(false) end
end

function chant.Start()
    Lua.UIManager.ShowWindow("chant", "ui/skillbar.ab", "Chant", -1, true, function(_, made)
        if not made then return end
        window = made
        window:Show()
        Show(false)
        local Listen, events = Lua.MessageInterface.AddEventListener, GlobalEventType
        Listen(events.UIEVT_SET_ENERGY_TIME, function(seconds) Begin(seconds, texts.gathers, true) end)
        Listen(events.EVT_PLAYER_USESKILL_CHANNEL, function(_, seconds) Begin(seconds, texts.chants, false) end)
        UpdateBeat:Add(Watch)
    end)
end

return chant
