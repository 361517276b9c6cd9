-- The first script: brings the content up to date, then hands over to the game's own scripts.
--
-- Only this bundle is open when it runs, so everything that start-up asks for by name stands here.
local update = require "base.update"

-- After an update the client still calls what is here until the next start: it only hands over to the others.
LuaApplication = {}

function LuaApplication.onAppStart()
    update.Run(function()
        Lua.MessageInterface.SendMessage(GlobalEventType.APPLICATION_EVT_LUA_UPDATE_FINISH)
    end)
end

function LuaApplication.onAppPause() end
-- The connection may have died meanwhile.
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
