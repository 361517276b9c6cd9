-- Entering the game: name, connection, choice of a hero. After a lost connection, the player gets the same hero back.
--
--     join.onTrouble = function(why) ... end          -- called when connecting has failed or the connection was lost;
--                                                     -- `why` is a text for the player
--     join.onLost = function() ... end                -- the connection was lost
--     join.Start()
--     join.Leave("why")                               -- back to the login window, which shows the reason
local link, memory, windows = require "lua.link", require "lua.memory", require "lua.windows"
local texts = require "base.texts"
local login, heroes = require "lua.windows.login", require "lua.windows.heroes"
local messages = require "lua.messages"
local join = {isConnected = false}

local hero  -- the chosen hero's number, from 1
local owner  -- the name of the player who has chosen it
local asked  -- the name of the latest login
local isWelcome = false  -- whether the server has accepted the login
local isIgnored = false  -- whether the server has answered another message, but not the login

local function Enter()
    if heroes.isOpen then hero = memory.hero end  -- the player may have chosen another hero while disconnected
    CS.SendNetPacket(messages.system, messages.Choose, 0, hero - 1)
end

local function Lose()
    if join.isConnected then join.onLost() end
    join.isConnected, isWelcome, isIgnored = false, false, false
end

function login.onName()
    isIgnored = false
    if memory.name ~= owner then hero = nil end  -- another player uses this device now
    if memory.name ~= asked then link.Drop() end  -- a busy server may still have to handle the login under the old name
    asked = memory.name
    link.Keep {
        ready = function()
            join.isConnected = true
            if memory.name then return CS.SendNetPacket(messages.system, messages.Login, 0, memory.name) end
            CS.SendNetPacket(messages.system, messages.LoginWithoutName, 0, texts.traveller)
        end,
        lost = function(why)
            Lose()
            join.onTrouble(why)
        end,
    }
end

-- Called when the server has accepted the login. Stores the name that the server has chosen if the player didn't enter
-- one. Then enters the game with the chosen hero, or first lets the player choose one.
function join.Welcome(_, _, name)
    print "the server has accepted the login"  -- without the name: who knows it can play this hero
    isWelcome, isIgnored = true, false
    if not memory.name then
        memory.name = name
        memory.Save()
    end
    owner = memory.name
    heroes.Say()
    if not hero then return windows.Open("Heroes") end  -- this closes the login window
    windows.Close("Login")
    Enter()
end

-- Called when the server has answered AreYouThere.
function join.HearYes() isIgnored = join.isConnected and not isWelcome end

-- Whether the server should send the hero to a map, or accept the login, since it has answered a later message.
function join.IsAwaited() return isWelcome and hero ~= nil or isIgnored end

function join.Leave(why)
    link.Drop()
    Lose()
    for _, name in ipairs {"Heroes", "Login"} do windows.Close(name) end
    windows.Open("Login", why)
end

function heroes.onChosen(number)
    hero = number
    if join.isConnected then Enter() else join.onTrouble(texts.server_away) end
end

function join.Start() windows.Open("Login") end

return join
