-- Opens the game's windows out of their bundle. Each has a module that fills it and hears of it:
--
--     windows.Open("Bag")              -- lua/windows/bag.lua; once more brings it back
--     windows.Toggle("Bag")
--     function bag:OnOpen() self.window:SetChildText(0, "My things") end
--     function bag:OnGone() end                          -- if it has something to tidy up
--
-- The module's functions are called by the names that the template knows.
local glass = require "lua.glass"
local windows = {}

local bundle = "ui/windows.ab"
local edges = {Status = glass.left, Shop = glass.left, Bag = glass.right, Menu = glass.whole}  -- where they lie
local modules = {}

function windows.Open(name)
    local module = modules[name] or require("lua.windows." .. name:lower())
    modules[name] = module
    module.isOpen = true
    if module.window then return module.window:Show() end
    Lua.UIManager.CancelShowWindow(name)  -- it may still load
    Lua.UIManager.ShowWindow(name, bundle, name, -1, true, function(_, window)
        module.window = window
        CS.BindWindow(window, module)
        if edges[name] then glass.Fit(window, edges[name]) end
        window:Show()
        module:OnOpen()
    end)
end

function windows.IsOpen(name) return modules[name] ~= nil and modules[name].isOpen == true end

function windows.Close(name)
    local module = modules[name]
    if not module or not module.isOpen then return end
    module.isOpen = false
    if not module.window then return Lua.UIManager.CancelShowWindow(name) end  -- it still loads
    module.window:Close()
    module.window = nil
    if module.OnGone then module:OnGone() end
end

function windows.Toggle(name)
    local module = modules[name]
    if module and module.isOpen then windows.Close(name) else windows.Open(name) end
end

-- Its key; in the first window it is a letter of somebody's name.
function ToggleSettings()
    if not (modules.Login and modules.Login.isOpen) then windows.Toggle("Settings") end
end

return windows
