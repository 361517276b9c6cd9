-- One place for passing words. A hint stands as long as what it tells is so, and where nothing covers it.
--
--     hints.Say("The thorns come and go", 5)             -- for so many seconds, or until the next one
--     hints.While(function() return trouble end)         -- as long as that answers a text; it goes before what is said
--     hints.Forget()                                     -- what was said: it was of another map
--     hints.Watch(seconds, chat.IsOpen(), windows.IsAnyOpen())    -- every frame
local glass = require "lua.glass"
local hints = {}

local facts = {}
local said, left = "", 0

function hints.Say(text, seconds) said, left = text, seconds end
function hints.Forget() left = 0 end
function hints.While(Fact) facts[#facts + 1] = Fact end

local function Standing()
    for _, Fact in ipairs(facts) do
        local text = Fact()
        if text then return text end
    end
end

-- Of the panel's middle, from the lower edge's. Above the chat it stands beside the hero's health, before the small map.
local usual = Vector2(-38, 132)
local function AboveChat() return Vector2(60, glass.Height() - 86) end
local shown

-- What was said waits while a window, a story, or what the hero gathers his strength for, has the screen.
function hints.Watch(seconds, isChatOpen, isWindowOpen)
    local map = SceneObject.Find("/Hint")  -- each has its own
    if not map then return end
    local isCovered = isWindowOpen and not isChatOpen or map:GetComponent("CanvasGroup").alpha == 0
    local fact, panel = Standing(), map:transform():Find("Panel")
    if not isCovered and not fact then left = math.max(left - seconds, 0) end
    local text = fact or left > 0 and not isCovered and said or nil
    local isNew = text ~= shown or not panel:sceneObject():activeSelf()
    shown = text
    panel:sceneObject():SetActive(text ~= nil)
    if not text then return end
    if isNew then panel:Find("Text"):sceneObject():SetText(text) end
    panel:sceneObject():GetComponent("RectTransform").anchoredPosition = isChatOpen and AboveChat() or usual
end

return hints
