-- Opens the game's windows from their bundles. Each window has a module, which fills it and handles its events:
--
--     windows.Toggle("Bag")             -- for keys and buttons: opens lua/windows/bag.lua, or closes it
--     windows.Ask("Shop")               -- opens it if MayOpen() allows it
--     windows.Open("Farewell")          -- opens it in any case; shows it again if it is open already
--     function bag:OnOpen() windows.Frame(self, "My things") end
--     function bag:OnClose() windows.Close("Bag") end    -- optional: called by the close button and by Escape
--     function bag:OnGone() end                          -- optional: cleans up after closing
--     function farewell:OnPutAway() end                  -- optional: replaces OnClose in CloseAll()
--     goodbye.asks = true                                -- optional: has to be answered before other windows can open
--
-- The window's template refers to the module's functions by name.
local glass, guide, entities = require "lua.glass", require "lua.guide", require "lua.entities"
local windows = {}

-- The edges of the screen at which the windows lie.
local edges = {Status = glass.left, Shop = glass.left, Bag = glass.right, Menu = glass.whole}
local modules = {}

-- Everything that Escape closes, the latest last: windows, the chat and cut-scenes.
local inFront = {}
function windows.Came(what)
    if not what.OnClose then return end
    windows.Went(what)
    inFront[#inFront + 1] = what
    guide.Done()
    if what ~= modules.Portrait then windows.Close("Portrait") end  -- the portrait hides all other windows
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
-- Closes the latest window that asks a question. If the question is whether to leave the game, the player stays.
-- Returns whether there was such a window.
function windows.Answer()
    local question = Question()
    if question then question:OnClose() end
    return question ~= nil
end

-- Closes everything for a cut-scene, or when the hero dies. Calls the OnPutAway of each window that has one, otherwise
-- its OnClose.
function windows.CloseAll()
    local open = {}
    for place, each in ipairs(inFront) do open[place] = each end
    for _, each in ipairs(open) do (each.OnPutAway or each.OnClose)(each) end
end

-- Closes all windows for a cut-scene, which has the screen and the hero to itself. Escape then skips the cut-scene.
function windows.BeginStory(story)
    if entities.hero then Lua.EntityInterface.Creature_StopMove(entities.hero.id, true, true) end
    windows.CloseAll()
    windows.Came(story)
    StorySystem.Instance:SetStoryState(eStoryState.eRunning)
end
function windows.EndStory(story)
    windows.Went(story)
    StorySystem.Instance:SetStoryState(eStoryState.eSuccess)
    windows.IgnoreTaps(0.5)
end

-- Ignores taps on the maps and on the ground for some seconds. Called when a cut-scene has ended at a tap, so that the
-- second tap of a double tap doesn't send the hero to what lay behind it.
local ignored = 0  -- number of calls whose time isn't over
function windows.IgnoreTaps(seconds)
    ignored = ignored + 1
    StartCoroutine(function()
        WaitForSeconds(seconds)
        ignored = ignored - 1
    end)
end
function windows.IgnoresTaps()
    return ignored > 0 or StorySystem.Instance:IsPlayStory() or sample.Glass.isTappedAgain()
end

-- Returns whether the player may open a window now: not before the game begins, during a map change or a cut-scene, or
-- while a question is open.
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
    Lua.UIManager.CancelShowWindow(name)  -- an earlier request may still be loading
    Lua.UIManager.ShowWindow(name, module.bundle or "ui/windows.ab", name, -1, true, function(_, window)
        module.window = window
        CS.BindWindow(window, module)
        if edges[name] then glass.Fit(window, edges[name]) end
        window:Show()
        module:OnOpen(wish)
    end)
end

-- Hides everything on the screen but the window that fills it, or shows it again. That window's template has the
-- `CanvasIndex` 7.
local mask, restOfScreen = 4711, 32 + 4 + 2  -- an id for hiding layers; the layers: windows, names, damage numbers
function windows.FillScreen(yes)
    local manager = CSGUI.CSGUIManager
    if yes then manager.MaskWindowWithId(mask, restOfScreen) else manager.UnMaskWindowWithId(mask) end
end

-- Sets up the frame that the windows in ui/windows.ab share: its title and close button are the first two elements.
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
    if not module.window then return Lua.UIManager.CancelShowWindow(name) end  -- the window is still loading
    module.window:Close()
    module.window = nil
    if module.OnGone then module:OnGone() end
end

function windows.Ask(name)
    if windows.MayOpen() then windows.Open(name) end
end
-- Closes the large map and the settings. They lie in the middle of the screen, where they would cover half of the
-- window that the player opens next.
function windows.ClearMiddle()
    for _, name in ipairs {"AreaMap", "Settings"} do windows.Close(name) end
end
function windows.Toggle(name)
    if windows.IsOpen(name) then return windows.Close(name) end
    if windows.MayOpen() then windows.ClearMiddle() end
    windows.Ask(name)
end

-- The functions that keys call.
function ToggleMap() windows.Toggle("AreaMap") end
function ToggleHero() windows.Toggle("Portrait") end
function ToggleSettings() windows.Toggle("Settings") end
function CloseInFront()
    local front = inFront[#inFront]
    if not windows.Answer() and front then front:OnClose() end
end

return windows
