-- The connection to the game server. Connects again after an error, and when the server stops responding.
--
--     link.Keep {ready = function() CS.SendNetPacket(200, 1, 0, name) end, lost = function(why) ... end}
--     link.Hear()          -- notes that the server still responds; call it for every message
--     link.Watch(seconds)  -- notices when the server is silent, and connects again; call it every frame
--     link.Ask()           -- connects or checks the connection at once, for example after the program was paused
--     link.Drop()          -- disconnects until the next link.Keep
local texts = require "base.texts"
local NetworkHelper = Lua.NetworkHelper
local link = {}

-- Seconds: silence before the server is asked to respond, silence before giving up, shortest time between two attempts
-- to connect, and time for a response to link.Ask.
local askAfter, giveUpAfter, apart, patience = 4, 10, 3, 2
local listener, silence, asked, isLost, wasReady
local age  -- seconds since the last attempt to connect

local function Connect()
    silence, asked, isLost, wasReady, age = 0, false, false, false, 0
    local address, port = ConfigData.AppDataModel.AppConfig_GetString("sample.game"):match("(.+):(%d+)")
    NetworkHelper.Connect(address, tonumber(port), 0)
end

local function Lose(why)
    if isLost or not listener then return end
    isLost = true
    listener.lost(why)
end

function link.Keep(who)
    if listener then return end  -- already connecting
    listener = who
    NetworkHelper.SetOnSocketCommunicateDelegate(function()
        silence, wasReady = 0, true
        listener.ready()
    end)
    NetworkHelper.SetOnSocketErrorEventDelegate(function(_, kind, text)
        print("the connection to the server was lost: " .. tostring(text))
        Lose(wasReady and texts.connection_lost or texts.server_away)
    end)
    Connect()
end

function link.Drop()
    listener = nil
    NetworkHelper.Disconnect(0)
end

function link.Hear() silence, asked = 0, false end

function link.Ask()
    if not listener or not wasReady then return end
    if isLost then
        age = apart
        return
    end
    silence, asked = giveUpAfter - patience, true
    CS.SendNetPacket(200, 7, 0)
end

function link.Watch(seconds)
    if not listener then return end
    age = age + seconds
    if isLost then return age > apart and Connect() end
    silence = silence + seconds
    if silence > giveUpAfter then
        print("the server doesn't answer")
        Lose(texts.server_silent)
        NetworkHelper.Disconnect(0)
    elseif silence > askAfter and wasReady and not asked then
        asked = true
        CS.SendNetPacket(200, 7, 0)
    end
end

return link
