-- The way in: a name, a connection, a hero. Who has chosen one gets him back after a lost connection, too.
--
--     join.onTrouble = function(why) ... end          -- what players read
--     join.onLost = function() ... end                -- the connection has gone
--     join.Start()
local link, memory, windows = require "lua.link", require "lua.memory", require "lua.windows"
local texts = require "base.texts"
local login, heroes = require "lua.windows.login", require "lua.windows.heroes"
local join = {isConnected = false}

local valley, logIn, choose = 200, 1, 5
local hero  -- his number

local function Enter()
    if heroes.isOpen then hero = memory.hero end  -- he may have taken another one while nobody answered
    CS.SendNetPacket(valley, choose, 0, hero - 1)
end

function login.onName()
    link.Keep {
        ready = function()
            join.isConnected = true
            CS.SendNetPacket(valley, logIn, 0, memory.name)
        end,
        lost = function(why)
            if join.isConnected then join.onLost() end
            join.isConnected = false
            join.onTrouble(why)
        end,
    }
end

-- The server knows who is there.
function join.Welcome(text)
    print(text)
    heroes.Say()
    if hero then return Enter() end
    windows.Open("Heroes")  -- which takes the place of the first window
end

function heroes.onChosen(number)
    hero = number
    if join.isConnected then Enter() else join.onTrouble(texts.server_away) end
end

function join.Start() windows.Open("Login") end

return join
