-- What the hero carries, as the server counts it, and behind that a thousand keepsakes, which are only to look at.
--
--     for _, thing in ipairs(things) do print(thing.name, thing.count) end
--     things.Own(2001, 3, 4, 0)          -- he has three of it now, each worth 4 coins, and of no use (protocols.protocol)
--     things.onNews()                    -- hears of more, things.onChange() of every change
local texts, items = require("base.texts").things, require("lua.config").items

local icons = {[2001] = "gem", [2002] = "tusk", [2003] = "heart", [3001] = "potion", [3002] = "bread", [3003] = "shield",
    [3004] = "sword", [3005] = "herb"}
local kinds = {"sword", "shield", "gem", "potion", "herb", "ore", "bread", "letter"}
local valued, plain = Color.New(0.5, 0.88, 0.5, 1), Color.New(0.68, 0.66, 0.64, 1)
local most = {1, 1, 3, 9, 24}  -- of one thing, by its rank

local things = {coins = 0, worn = 3}  -- the second: how a thing is used that he wears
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

function things.PlaceOf(thing)
    for place, each in ipairs(things) do
        if each == thing then return place end
    end
end

local coins = 0  -- counts among the things
local owned = {}
function things.Own(id, count, worth, usage)
    local before = id == coins and things.coins or owned[id] and owned[id].count or 0
    if id == coins then
        things.coins = count
    elseif count == 0 then
        table.remove(things, things.PlaceOf(owned[id]))
        owned[id] = nil
    else
        if not owned[id] then
            owned[id] = {id = id, icon = things.IconOf(id), name = things.NameOf(id), color = valued, story = texts.uses[id]}
            table.insert(things, 1, owned[id])
        end
        owned[id].count, owned[id].worth, owned[id].usage = count, worth, usage
    end
    if things.onNews and count > before then things.onNews() end
    if things.onChange then things.onChange() end
end

return things
