-- The way in: a name, a connection, a hero. Who has chosen one gets him back after a lost connection, too.
--
--     join.onTrouble = function(why) ... end          -- what players read
--     join.onLost = function() ... end                -- the connection has gone
--     join.Start()
--     join.Leave("why")                               -- to the first window, where he reads it and decides
local link, memory, windows = require "lua.link", require "lua.memory", require "lua.windows"
local texts = require "base.texts"
local login, heroes = require "lua.windows.login", require "lua.windows.heroes"
local join = {isConnected = false}

local valley, logIn, choose, logInWithoutName = 200, 1, 5, 28
local hero  -- his number

local function Enter()
    if heroes.isOpen then hero = memory.hero end  -- he may have taken another one while nobody answered
    CS.SendNetPacket(valley, choose, 0, hero - 1)
end

local function Lose()
    if join.isConnected then join.onLost() end
    join.isConnected = false
end

function login.onName()
    link.Keep {
        ready = function()
            join.isConnected = true
            if memory.name then return CS.SendNetPacket(valley, logIn, 0, memory.name) end
            CS.SendNetPacket(valley, logInWithoutName, 0, texts.traveller)
        end,
        lost = function(why)
            Lose()
            join.onTrouble(why)
        end,
    }
end

-- The server knows who is there.
function join.Welcome(text, _, name)
    print(text)
    if not memory.name then
        memory.name = name
        memory.Save()
    end
    heroes.Say()
    if not hero then return windows.Open("Heroes") end  -- which takes the place of the first window
    windows.Close("Login")
    Enter()
end

function join.IsAwaited() return join.isConnected and hero ~= nil end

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
