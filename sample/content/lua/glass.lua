-- The player's screen: who touches it, and the strip that a phone's camera takes from its long side.
--
--     glass.Fit(window, glass.left)     -- it lies at this edge, and makes room whichever way the phone is held
--     texts[glass.ByHand("how_to_walk")]
local glass = {left = 1, right = -1, whole = 0}
local width, height = 1024, 576  -- what the interface is drawn for

local function Scale(screen) return math.min(screen[3] / width, screen[4] / height) end

-- In the interface's units.
local function Strip()
    local safe, screen = Lua.UIHelper.GetScreenSafeArea(), Lua.UIHelper.GetScreenInfo()
    return math.ceil(math.max(safe[1], screen[3] - safe[2]) / Scale(screen))
end

-- In the same units: a tablet is higher than what the interface is drawn for.
function glass.Height()
    local screen = Lua.UIHelper.GetScreenInfo()
    return screen[4] / Scale(screen)
end

function glass.Fit(window, edge)
    local strip = Strip()
    if strip <= 0 then return end
    SafeAreaAdapter.SetCutoutSize(strip)
    Lua.UIHelper.AddSafeAreaAdapterCompoment(window:sceneObject()):Init(edge == glass.whole, true, edge)
end

-- The angle at which a camera sees from left to right what it sees at this one on the screen that the interface is drawn
-- for. Only screens that are less wide need another one.
function glass.Widen(degrees)
    local screen = Lua.UIHelper.GetScreenInfo()
    local higher = math.max(screen[4] / height * width / screen[3], 1)
    return math.deg(2 * math.atan(math.tan(math.rad(degrees / 2)) * higher))
end

function glass.IsTouched() return sample.Glass.isTouched() end

-- The name of the text that speaks of touches, or of keys.
function glass.ByHand(text) return glass.IsTouched() and text .. "_by_touch" or text end

return glass
