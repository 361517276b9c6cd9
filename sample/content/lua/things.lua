-- What the hero carries: first what he found, then his collection, best things first.
--
--     for _, thing in ipairs(things) do print(thing.name, thing.count) end
--     things.Find("slime jelly", 2)          -- two more; things.onFound() hears of it
local texts, guide = require("base.texts").things, require "lua.guide"

local kinds = {"sword", "shield", "gem", "potion", "herb", "ore", "bread", "letter"}
local ranks = {  -- from legends to everyday things
    {color = Color.New(1, 0.62, 0.28, 1), each = 1}, {color = Color.New(0.82, 0.58, 1, 1), each = 1},
    {color = Color.New(0.42, 0.74, 1, 1), each = 3}, {color = Color.New(0.5, 0.88, 0.5, 1), each = 9},
    {color = Color.New(0.93, 0.9, 0.84, 1), each = 24},
}

local things = {coins = 9450}
-- The same kinds come from many places of the valley.
for rank, look in ipairs(ranks) do
    for place, from in ipairs(texts.places) do
        for number, kind in ipairs(kinds) do
            things[#things + 1] = {
                icon = kind, name = texts.ranks[rank] .. from .. texts[kind], color = look.color,
                count = 1 + (place * 7 + number * 5) % look.each,
                story = texts.stories[(rank + place + number) % #texts.stories + 1],
            }
        end
    end
end

local found = {}
function things.Find(name, count)
    if not next(found) then  -- where is it now?
        local menu = SceneObject.Find("Menu")
        if menu then guide.PointAt(menu:transform():Find("Bag")) end
    end
    local thing = found[name]
    if thing then
        thing.count = thing.count + count
    else
        thing = {icon = "ore", name = name, color = ranks[4].color, count = count, story = texts.found}
        found[name] = thing
        table.insert(things, 1, thing)
    end
    if things.onFound then things.onFound() end
end

return things
