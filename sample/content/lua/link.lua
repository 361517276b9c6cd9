-- The connection to the game server. Connects again after an error, and when the server stops responding.
--
--     link.Keep {ready = function() Greet(name) end, lost = function(why) ... end}
--     link.Hear()          -- notes that the server still responds; call it for every message
--     link.Watch(seconds)  -- notices when the server is silent, and connects again; call it every frame
--     link.Ask()           -- connects or checks the connection at once, for example after the program was paused
--     link.Drop()          -- disconnects until the next link.Keep
local texts = require "base.texts"
local messages = require "lua.messages"
local NetworkHelper = Lua.NetworkHelper
local link = {}

-- Seconds: silence before the server is asked to respond, silence before giving up, longest time between two attempts
-- to connect, and time for a response to link.Ask.
local askAfter, giveUpAfter, apart, patience = 4, 10, 3, 2
local listener, silence, asked, isLost, wasReady
local age, pause  -- seconds since the last attempt to connect, and from there to the next one

-- After an outage, all players log in at once. If those whose turn hasn't come yet gave up and logged in again, the server
-- would never catch up. So each loss doubles the silence that is accepted on the next connection, until a message arrives.
-- If the network is dead, the socket reports that after 10 seconds.
local endured, longest = giveUpAfter, 300
local function Limit() return wasReady and endured or giveUpAfter end

-- The server's latest known address. Its name is looked up for each attempt to connect, since the server may have moved.
-- Only the first attempt waits for the result, so that players also return while the name server is down.
local address
local isWaiting = false

local function Connect()
    silence, asked, isLost, wasReady, age = 0, false, false, false, 0
    pause = apart * (1 + math.random()) / 2  -- so that not all players connect at the same moment
    local name, port = ConfigData.AppDataModel.AppConfig_GetString("sample.game"):match("(.+):(%d+)")
    local function Open() NetworkHelper.Connect(address or name, tonumber(port), 0) end
    isWaiting = not address
    if address then Open() end
    NetworkHelper.FindFirstIPFromDomain(name, function(found)
        if not found then print("no address found for " .. name) end
        address = found or address
        if isWaiting and listener and not isLost then Open() end
        isWaiting = false
    end)
end

local function Lose(why)
    if isLost or not listener then return end
    isLost, endured = true, math.min(endured * 2, longest)
    listener.lost(why)
end

function link.Keep(who)
    if listener then return end  -- already connecting
    listener = who
    NetworkHelper.SetOnSocketCommunicateDelegate(function()
        if not listener then return end  -- link.Drop came first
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

function link.Hear() silence, asked, endured = 0, false, giveUpAfter end

function link.Ask()
    if not listener or not wasReady then return end
    if isLost then
        age = apart
        return
    end
    silence, asked = giveUpAfter - patience, true  -- leaves more time to a server that is busy with many logins
    CS.SendNetPacket(messages.system, messages.AreYouThere, 0)
end

function link.Watch(seconds)
    if not listener then return end
    age = age + seconds
    if isLost then return age > pause and Connect() end
    silence = silence + seconds
    if silence > Limit() then
        print("the server doesn't answer")
        Lose(texts.server_silent)
        NetworkHelper.Disconnect(0)
    elseif silence > askAfter and wasReady and not asked then
        asked = true
        CS.SendNetPacket(messages.system, messages.AreYouThere, 0)
    end
end

return link
