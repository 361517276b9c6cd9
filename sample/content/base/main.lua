-- The first script: updates the content, then starts the game's own scripts. Only this bundle is open when it runs, so
-- all functions that the client calls by name during start-up are defined here.
local update = require "base.update"
math.randomseed(os.time() + os.clock())  -- otherwise, all clients would get the same numbers from math.random

-- After an update, the client still uses the version of this file that was loaded first. It should therefore only
-- forward calls to other scripts.
LuaApplication = {}

function LuaApplication.onAppStart()
    update.Run(function()
        Lua.MessageInterface.SendMessage(GlobalEventType.APPLICATION_EVT_LUA_UPDATE_FINISH)
    end)
end

function LuaApplication.onAppPause() end
-- The connection may have been lost while the program was paused.
function LuaApplication.onAppResume()
    local link = package.loaded["lua.link"]
    if link then link.Ask() end
end
function LuaApplication.onQuitApplication() print("the game is closing") end
function LuaApplication.onEvent() end

local function StartGame()
    require("lua.game").Start()
end

function Main()
    Lua.MessageInterface.AddEventListener(GlobalEventType.APPLICATION_EVT_CS_INITLOAD_FINISH, StartGame)
end
