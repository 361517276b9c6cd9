-- The things that the hero owns, as the server reports them, followed by some keepsakes, which can only be looked at.
--
--     for _, thing in ipairs(things) do print(thing.name, thing.count) end
--     things.Own(2001, 3, 4, 0)          -- the hero now has three of thing 2001, worth 4 coins each, and of no use;
--                                        -- the arguments are those of Owns in protocols.protocol
--     things.onNews()                    -- called when the hero gets something; things.onChange() after every change
--     things.Ask(messages.Sell, 2001, bag.Say)  -- asks the server to sell one; bag.Say tells the player to wait
local texts, items = require("base.texts").things, require("lua.config").items
local messages = require "lua.messages"

local icons = {[2001] = "jelly", [2002] = "tusk", [2003] = "heart", [3001] = "potion", [3002] = "bread", [3003] = "shield",
    [3004] = "sword", [3005] = "herb"}
local keepsakes = {"letter", "gem", "herb", "sword"}  -- icons of the keepsakes
local valued, plain = Color.New(0.5, 0.88, 0.5, 1), Color.New(0.68, 0.66, 0.64, 1)

local things = {coins = 0, worn = 3}  -- worn: the `usage` of a thing that the hero wears
for place, icon in ipairs(keepsakes) do
    local name, story = unpack(texts.keepsakes[place])
    things[place] = {icon = icon, name = name, color = plain, count = 1, story = story}
end

function things.IconOf(id) return icons[id] or "ore" end
function things.NameOf(id) return (items[id] or {})[5] or "?" end

function things.PlaceOf(thing)
    for place, each in ipairs(things) do
        if each == thing then return place end
    end
end

local coins = 0  -- the server reports coins as thing 0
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
            owned[id] = {id = id, icon = things.IconOf(id), name = things.NameOf(id), color = valued, story = texts.uses[id] or ""}
            table.insert(things, 1, owned[id])
        end
        owned[id].count, owned[id].worth, owned[id].usage = count, worth, usage
    end
    if things.onNews and count > before then things.onNews() end
    if things.onChange then things.onChange() end
end

-- Asks the server to buy, sell or use a thing, or for something else, which has no `id`. `Say` shows a text that asks the
-- player to wait, and an empty one after the server's answer. Until then, further requests aren't sent: if the connection
-- stalls, players press the button again.
local waits  -- the `Say` of the last request; nil if the server has answered
function things.Ask(what, id, Say)
    local isBusy = waits ~= nil
    if isBusy then waits "" end  -- the text may be in another window
    waits = Say
    Say(texts.wait)
    if isBusy then return end
    CS.SendNetPacket(messages.system, what, 0, unpack {id})  -- without an `id`, the message is empty
    -- This always has an answer; the request may have none, for example if the hero dies.
    CS.SendNetPacket(messages.system, messages.AreYouThere, 0)
end
function things.Answered()
    if waits then waits "" end
    waits = nil
end

-- Removes all things that the server has reported, but not the keepsakes. Called before the server sends them again.
function things.Forget()
    things.Answered()  -- a request that was sent over a lost connection isn't answered any more
    for id in pairs(owned) do things.Own(id, 0) end
end

return things
