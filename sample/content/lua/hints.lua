-- Short hints, which all appear in the same place.
--
--     hints.Say("The thorns come and go", 5)             -- shows a text for 5 seconds, or until the next one
--     hints.While(function() return trouble end)         -- shows the function's text for as long as it returns one,
--                                                        -- instead of a text of Say
--     hints.Forget()                                     -- removes the text of Say, which is about the previous map
--     hints.IsBusy()                                     -- whether the text of Say hasn't been shown for its time yet
--     hints.Watch(seconds, chat.IsOpen(), windows.IsAnyOpen())    -- every frame
local glass = require "lua.glass"
local hints = {}

local facts = {}
local said, left = "", 0

function hints.Say(text, seconds) said, left = text, seconds end
function hints.Forget() left = 0 end
function hints.IsBusy() return left > 0 end
function hints.While(Fact) facts[#facts + 1] = Fact end

local function Standing()
    for _, Fact in ipairs(facts) do
        local text = Fact()
        if text then return text end
    end
end

-- Positions of the panel's centre, relative to the middle of the screen's lower edge. While the chat is open, the panel
-- is above it, between the hero's health and the small map.
local usual = Vector2(-38, 132)
local function AboveChat() return Vector2(60, glass.Height() - 101) end
local shown

-- Updates the panel. A text of Say waits while its place is covered by a window, a cut-scene, or the bar of a slow
-- cast.
function hints.Watch(seconds, isChatOpen, isWindowOpen)
    local map = SceneObject.Find("/Hint")  -- each map has its own panel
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
