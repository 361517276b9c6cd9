-- Adapts the interface to the player's screen: to touch or mouse, and to the strip along a short edge that a phone's
-- camera covers.
--
--     glass.Fit(window, glass.left)         -- keeps a window at the left edge clear of the camera, whichever way the phone
--                                           -- is held
--     texts[glass.ByHand("how_to_walk")]    -- the hint for touches, or the one for mouse and keys
local glass = {left = 1, right = -1, whole = 0}
local width, height = 1024, 576  -- the size for which the interface is designed

local function Scale(screen) return math.min(screen[3] / width, screen[4] / height) end

-- Returns the width of the strip that a phone's camera takes at the edge of the screen, in units of the interface.
local function Strip()
    local safe, screen = Lua.UIHelper.GetScreenSafeArea(), Lua.UIHelper.GetScreenInfo()
    return math.ceil(math.max(safe[1], screen[3] - safe[2]) / Scale(screen))
end

-- Returns the screen's height in units of the interface. Tablets are higher than the interface's design.
function glass.Height()
    local screen = Lua.UIHelper.GetScreenInfo()
    return screen[4] / Scale(screen)
end

-- Moves the windows whenever the strip changes, since a folding phone may show the game on its other screen.
local fitScreen = 74  -- the event at which windows make room for the camera
StartCoroutine(function()
    local known
    while true do
        local strip = Strip()
        if strip ~= known then
            known = strip
            SafeAreaAdapter.SetCutoutSize(strip)
            Lua.MessageInterface.SendMessage(fitScreen)
        end
        WaitForSeconds(0.5)
    end
end)

function glass.Fit(window, edge)
    local object = window:sceneObject()
    local fade = object:GetComponent("TweenUITransition")
    local coming, going = fade and fade.EntryTweenDuration, fade and fade.ExitTweenDuration
    Lua.UIHelper.AddSafeAreaAdapterCompoment(object):Init(edge == glass.whole, true, edge)
    if fade then fade.EntryTweenDuration, fade.ExitTweenDuration = coming, going end  -- `Init` has set them to 0
end

-- Adapts a camera's field of view to the screen, so that the camera shows the same width as on a screen with the
-- interface's proportions. Only narrower screens need a larger field of view.
function glass.Widen(degrees)
    local screen = Lua.UIHelper.GetScreenInfo()
    local higher = math.max(screen[4] / height * width / screen[3], 1)
    return math.deg(2 * math.atan(math.tan(math.rad(degrees / 2)) * higher))
end

function glass.IsTouched() return sample.Glass.isTouched() end

-- Returns the name of the text that fits how the game is played: `text` itself for mouse and keys, or with "_by_touch"
-- added for touches.
function glass.ByHand(text) return glass.IsTouched() and text .. "_by_touch" or text end

return glass
