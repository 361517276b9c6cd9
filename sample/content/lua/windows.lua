-- Opens the game's windows out of their bundles. Each has a module that fills it and hears of it:
--
--     windows.Toggle("Bag")             -- a key or a button asks for lua/windows/bag.lua, or has seen enough of it
--     windows.Ask("Shop")               -- unless something else has the screen
--     windows.Open("Farewell")          -- it comes by itself; once more brings it back
--     function bag:OnOpen() windows.Frame(self, "My things") end
--     function bag:OnClose() windows.Close("Bag") end    -- for its cross and the key Escape; who has none stays
--     function bag:OnGone() end                          -- if it has something to tidy up
--     function farewell:OnPutAway() end                  -- if it has to go for a story or a fall, in place of OnClose
--     goodbye.asks = true                                -- the player answers before anything else opens
--
-- The module's functions are called by the names that the template knows.
local glass, guide = require "lua.glass", require "lua.guide"
local windows = {}

local edges = {Status = glass.left, Shop = glass.left, Bag = glass.right, Menu = glass.whole}  -- where they lie
local modules = {}

-- What Escape closes, the latest last: windows, and what else comes before them.
local inFront = {}
function windows.Came(what)
    if not what.OnClose then return end
    windows.Went(what)
    inFront[#inFront + 1] = what
    guide.Done()
    if what ~= modules.Portrait then windows.Close("Portrait") end  -- which hides all others
end
function windows.Went(what)
    for place, each in ipairs(inFront) do
        if each == what then return table.remove(inFront, place) end
    end
end
function windows.IsAnyOpen() return #inFront > 0 end

local function Question()
    for place = #inFront, 1, -1 do
        if inFront[place].asks then return inFront[place] end
    end
end
-- The friendly way; answers whether anything was asked.
function windows.Answer()
    local question = Question()
    if question then question:OnClose() end
    return question ~= nil
end

-- The story or the fall that needs the screen doesn't ask: questions are answered the friendly way.
function windows.CloseAll()
    local open = {}
    for place, each in ipairs(inFront) do open[place] = each end
    for _, each in ipairs(open) do (each.OnPutAway or each.OnClose)(each) end
end

-- A story has the screen and the hero to itself: whatever is open goes. Escape skips it.
function windows.BeginStory(story)
    windows.CloseAll()
    windows.Came(story)
    StorySystem.Instance:SetStoryState(eStoryState.eRunning)
end
function windows.EndStory(story)
    windows.Went(story)
    StorySystem.Instance:SetStoryState(eStoryState.eSuccess)
    windows.hasJustTold = true  -- who taps "Skip" twice doesn't mean what lies behind it
    StartCoroutine(function()
        WaitForSeconds(0.5)
        windows.hasJustTold = false
    end)
end

-- Whoever asks for a window by hand has to see it: not before the game, between two maps, during a story or over a
-- question.
function windows.MayOpen()
    return windows.IsOpen("Menu") and not SceneObject.Find("/MapLoadingScreen") and not StorySystem.Instance:IsPlayStory()
        and not Question()
end

function windows.Open(name, wish)
    local module = modules[name] or require("lua.windows." .. name:lower())
    modules[name] = module
    module.isOpen = true
    windows.Came(module)
    if module.window then return module.window:Show() end
    Lua.UIManager.CancelShowWindow(name)  -- it may still load
    Lua.UIManager.ShowWindow(name, module.bundle or "ui/windows.ab", name, -1, true, function(_, window)
        module.window = window
        CS.BindWindow(window, module)
        if edges[name] then glass.Fit(window, edges[name]) end
        window:Show()
        module:OnOpen(wish)
    end)
end

-- What the frame of ui/windows.ab has: the first two in the window's list.
function windows.Frame(module, title)
    module.window:SetChildText(0, title)
    module.window:SetChildClick(1, "OnClose", true)
end

function windows.IsOpen(name) return modules[name] ~= nil and modules[name].isOpen == true end

function windows.Close(name)
    local module = modules[name]
    if not module or not module.isOpen then return end
    module.isOpen = false
    windows.Went(module)
    if not module.window then return Lua.UIManager.CancelShowWindow(name) end  -- it still loads
    module.window:Close()
    module.window = nil
    if module.OnGone then module:OnGone() end
end

function windows.Ask(name)
    if windows.MayOpen() then windows.Open(name) end
end
-- These lie in the middle, over half of the others: what the player wants to see next takes their place.
function windows.ClearMiddle()
    for _, name in ipairs {"AreaMap", "Settings"} do windows.Close(name) end
end
function windows.Toggle(name)
    if windows.IsOpen(name) then return windows.Close(name) end
    if windows.MayOpen() then windows.ClearMiddle() end
    windows.Ask(name)
end

-- Their keys.
function ToggleMap() windows.Toggle("AreaMap") end
function ToggleHero() windows.Toggle("Portrait") end
function ToggleSettings() windows.Toggle("Settings") end
function CloseInFront()
    local front = inFront[#inFront]
    if not windows.Answer() and front then front:OnClose() end
end

return windows
