-- Things that the hero picks up when he passes them.
--
--     loot.Collect(handle)                  -- from now on, this hero picks up the things that he passes
--     loot.onFound = function(text) ... end -- called when the hero has picked up things, which `text` lists
local items = require("lua.config").items
local loot = {}

local Drops = Lua.DropObjectInterface
local precious = 3
-- Cheaper things show their name only when they are picked up.
Lua.OptionInterface.DropObject_ShowNameAboveQuality = precious
Drops.SetClientDropRange(1)  -- a boss's loot lies around it, a metre apart, before it flies to the hero
for kind = 1, 2 do Drops.SetAutoPickupSettingWithAllColor(kind, true) end
Drops.SetOnUpdateLuaDropInfoCallback(function(found)
    local words = {}
    for i = 1, #found, 2 do
        local item = items[found[i]]
        if item then
            words[#words + 1] = item[5] .. " x" .. found[i + 1]
        end
    end
    -- A line has room for two things.
    for i = 1, #words, 2 do loot.onFound(table.concat(words, ", ", i, math.min(i + 1, #words))) end
end)

function loot.Collect(handle) Drops.Create_DropObjectCollector(handle) end

return loot
