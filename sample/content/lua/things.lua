-- What the hero carries, as the server counts it, and behind that a thousand odds and ends.
--
--     for _, thing in ipairs(things) do print(thing.name, thing.count) end
--     things.Own(2001, 3)          -- he has three of it now; things.onNews() hears of more
local texts, items = require("base.texts").things, require("lua.config").items

local icons = {[2001] = "gem", [2002] = "tusk", [2003] = "heart", [3001] = "potion", [3002] = "bread", [3003] = "shield",
    [3004] = "sword", [3005] = "herb"}
local kinds = {"sword", "shield", "gem", "potion", "herb", "ore", "bread", "letter"}
local valued, plain = Color.New(0.5, 0.88, 0.5, 1), Color.New(0.93, 0.9, 0.84, 1)
local most = {1, 1, 3, 9, 24}  -- of one thing, by its rank

local things = {coins = 0}
-- The same kinds come from many places of the valley.
for rank, each in ipairs(most) do
    for place, from in ipairs(texts.places) do
        for number, kind in ipairs(kinds) do
            things[#things + 1] = {
                icon = kind, name = texts.ranks[rank] .. from .. texts[kind], color = plain,
                count = 1 + (place * 7 + number * 5) % each,
                story = texts.stories[(rank + place + number) % #texts.stories + 1],
            }
        end
    end
end

function things.IconOf(id) return icons[id] or "ore" end
function things.NameOf(id) return items[id] and items[id][5] or "?" end

local coins = 0  -- counts among the things
local owned = {}
function things.Own(id, count)
    if id == coins then
        things.coins = count
    elseif owned[id] then
        if count > owned[id].count then
            CSGUI.CSGUIManager.Instance:ShowToast(owned[id].name .. " x" .. count, 2)
        end
        owned[id].count = count
    else
        owned[id] = {icon = things.IconOf(id), name = things.NameOf(id), color = valued, count = count,
            story = texts.found}
        table.insert(things, 1, owned[id])
    end
    if things.onNews then things.onNews() end
end

return things
