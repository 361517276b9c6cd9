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

-- Seconds: silence before the server is asked to respond, silence before giving up, pause before connecting again, and
-- time for a response to link.Ask.
local askAfter, giveUpAfter, rest, patience = 4, 10, 3, 2
local listener, silence, asked, pause, wasReady, comesBack

local function Connect()
    silence, asked, pause, wasReady = 0, false, nil, false
    local address, port = ConfigData.AppDataModel.AppConfig_GetString("sample.game"):match("(.+):(%d+)")
    NetworkHelper.Connect(address, tonumber(port), 0)
end

local function Lose(why)
    if pause or not listener then return end
    pause = comesBack and 0 or rest
    comesBack = false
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

function link.Hear() silence, asked, comesBack = 0, false, false end

function link.Ask()
    if not listener or not wasReady then return end
    if pause then
        pause = 0
        return
    end
    silence, asked, comesBack = giveUpAfter - patience, true, true
    CS.SendNetPacket(200, 7, 0)
end

function link.Watch(seconds)
    if not listener then return end
    if pause then
        pause = pause - seconds
        return pause < 0 and Connect()
    end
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
