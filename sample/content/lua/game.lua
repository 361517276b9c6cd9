-- The game after start-up: changes maps, handles the server's messages, and updates the other scripts every frame.
local texts, goodbye = require "base.texts", require "lua.windows.goodbye"

-- The lowest `version` in AppConfig.json of all programs that can read this content. Players of older ones are asked to
-- install the new one, before the other scripts are read: these may need functions that their program lacks.
local oldestProgram = 4
if ConfigData.AppDataModel.AppConfig_GetInt("version") < oldestProgram then
    return {Start = function() goodbye.Ask(texts.old_program, Lua.RebootHelper.Reboot) end}
end

local places, windows = require "lua.places", require "lua.windows"
local join, link, travel, maps = require "lua.join", require "lua.link", require "lua.travel", require "lua.maps"
local entities, fight, loot, chat = require "lua.entities", require "lua.fight", require "lua.loot", require "lua.chat"
local notices, tale = require "lua.notices", require "lua.tale"
local hints, memory = require "lua.hints", require "lua.memory"
local orders, menu = require "lua.orders", require "lua.windows.menu"
local chant, glass, skillbar = require "lua.chant", require "lua.glass", require "lua.skillbar"
local things, shop, portrait = require "lua.things", require "lua.windows.shop", require "lua.windows.portrait"
local status, farewell = require "lua.windows.status", require "lua.windows.farewell"
local heroes, areamap, heat = require "lua.windows.heroes", require "lua.windows.areamap", require "lua.windows.heat"
local login, settings = require "lua.windows.login", require "lua.windows.settings"
local messages = require "lua.messages"
local game = {}

local SceneInterface = Lua.SceneInterface
local plans = {}  -- actions to run later
local here  -- the current map: {scene, x, z, isReady}
local isLed = false  -- whether the server has sent the hero to `here` over the current connection

local function Later(seconds, action) plans[#plans + 1] = {seconds = seconds, action = action} end

loot.onFound = function(what) Lua.GameInterface.SendPlayerNotify(texts.picked_up .. what) end
-- Closes the windows that need the server's answers.
local function CloseWindows()
    for _, name in ipairs {"Heroes", "Bag", "Portrait"} do windows.Close(name) end
    shop.Offer()
end

join.onLost = function()
    isLed = false
    if entities.hero then CloseWindows() end
    tale.Leave()
    entities.Forget()
    goodbye.Withdraw()  -- closes the question about a missing hero, which is outdated now that the connection is lost
end
-- Why the connection was lost, until the server sends the hero to a map. The player sees this text as a hint or, before
-- the first map, in a window.
local lost
hints.While(function() return not entities.hero and lost or nil end)
join.onTrouble = function(why)
    lost = why
    if heroes.isOpen then return heroes.Say(why) end
    if login.isOpen then return login.Say(why) end
    if not here then goodbye.Ask(why, link.Ask) end
end
maps.onPlace = function(event)
    local barrier = (places[travel.scene].barriers or {})[event]
    if barrier and Lua.MapHelper.CanMove(barrier.x, barrier.z) then return end
    hints.Say(texts.marked_places[event], 5)
end
maps.onTap = function(handle)
    fight.Choose()
    local other = entities.OtherHero(handle)
    if other then chat.Offer(other.record.id, other.record.name, other.record:GetInt(8), other.record:GetInt(5)) end
end
notices.onFall = function()
    travel.GiveUp()  -- the hero revives elsewhere
    -- Windows would cover the hint about his revival. But if the chat closed, typed letters would act as key commands.
    if not chat.IsWriting() then windows.CloseAll() end
end

-- ---- messages from the server, see sample/content/config/protocol/protocols.protocol

local trouble  -- why the hero is on his way back to the previous map

-- Returns to the login window. From there, only the player can connect again.
local function Leave(why)
    join.Leave(why)
    lost, plans = nil, {}
    travel.GiveUp()
    fight.PlayAlone(false)  -- the next player on this device plays himself
    skillbar.Forget()
    chat.Forget()
    windows.CloseAll()
    for _, name in ipairs {"Menu", "Status"} do windows.Close(name) end
end

-- Has to be the server's number: GameWorld::protocolVersion tells when to raise both. They differ if this client has been
-- open since before the server was replaced.
local protocolVersion = 1
local function CheckVersion(version)
    if version == protocolVersion then return end
    print("the server has version " .. version .. " of the protocol, this client has " .. protocolVersion)
    Leave ""
    goodbye.Ask(texts.new_release, Lua.RebootHelper.Reboot)
end

local function PlayMusic() Lua.GameInterface.SoundManager_PlayBgMusic(places[here.scene].music) end

local function GoTo(scene, x, z)
    if not places[scene] then error("lua/places.lua has no map " .. scene, 0) end
    lost, isLed = nil, true
    goodbye.Withdraw()
    CloseWindows()
    if here and scene == here.scene and not entities.hero then
        if not here.isReady then return end
        CS.SendNetPacket(messages.system, messages.Arrived, 0)
        PlayMusic()  -- the login window has music of its own
        return
    end
    here = {scene = scene, x = x, z = z}
    travel.scene = scene
    plans = {}
    hints.Forget()
    tale.Leave()
    entities.hero = nil
    SceneInterface.SetSceneAllReady(false)
    SceneInterface.LoadSceneMap(0, scene, math.floor(x), math.floor(z), 0, places[scene].name, places[scene].map, 0)
    GameConfigLoader.PreloadGameConfig()  -- otherwise, the first fight would wait for the tables of skills and monsters
end

local news = {
    [messages.Welcome] = function(...)
        goodbye.Withdraw()  -- the question whether to log in again
        join.Welcome(...)
    end,
    [messages.Travel] = GoTo,
    [messages.Yes] = function()
        things.Answered()
        join.HearYes()
    end,
    [messages.Skills] = function(_, skills)
        fight.Learn(skills)
        things.Forget()  -- next, the server reports everything that the hero owns
    end,
    [messages.Reward] = function(prey, level, ...) notices.Reward(prey, entities.Grow(level) and level, ...) end,
    [messages.Boss] = notices.Boss,
    [messages.Owns] = function(...)
        things.Own(...)
        shop.ShowCoins()
    end,
    [messages.Answer] = shop.Answer,
    [messages.Progress] = status.Learn,
    [messages.Farewell] = function(...)
        memory.Learn "tale"  -- the hero has defeated the golem, so the elder needn't warn him
        farewell.Learn(...)
    end,
    [messages.Weather] = function(rains)  -- rains: 1 or 0. Maps without weather have no object "/Weather"
        local weather = SceneObject.Find("/Weather")
        if weather then weather:GetComponent("Animator"):SetBool("bRains", rains == 1) end
    end,
    [messages.Wares] = function(seller, asked, _, wares) shop.Offer(seller, asked, wares) end,
    [messages.TakenOver] = function() Leave(texts.taken_over) end,
    [messages.Version] = CheckVersion,
}

-- The server has dazed the hero: for `seconds`, he can't walk, and the client shows a message when the player tries.
local dizzy, blows = 2 ^ 21, 0
news[messages.Dazed] = function(seconds)
    local id = entities.hero and entities.hero.id
    if not id then return end
    blows = blows + 1
    local this = blows
    Lua.EntityInterface.Creature_SetAbnormalCondition(id, dizzy, true, true)
    Later(seconds, function()
        if this == blows and entities.hero and entities.hero.id == id then
            Lua.EntityInterface.Creature_SetAbnormalCondition(id, dizzy, false, true)
        end
    end)
end

local function OpenStick()
    Lua.UIManager.ShowWindow("stick", "ui/skillbar.ab", "Stick", -1, true, function(_, window)
        if not window then return end
        glass.Fit(window, glass.left)
        window:Show()
        Framework.PlayerInput.BindJoyStick(window:GetChildGameObject(0):transform())
    end)
end

-- Tells a newcomer what to do first, once the hint about walking has been read. A window may cover that one for a
-- while.
local function SendToElder()
    if hints.IsBusy() then return Later(0.5, SendToElder) end
    if not memory.Knows "tale" and travel.scene == 1 then hints.Say(texts.elder_waits, 8) end
end

-- Called when the player's hero appears. The first time, switches the client to the state eGame. That can't happen
-- earlier: in this state, the client only finishes loading a map once it knows the hero.
local isPlaying = false
local function Begin()
    if windows.IsOpen("Menu") then return end
    windows.Open("Menu")
    windows.Open("Status")
    if not isPlaying then
        isPlaying = true
        ApplicationStateController.ChangeState(5)  -- the state eGame
        maps.Start()
        chat.Start()
        OpenStick()
        notices.Start()
        chant.Start()
    end
    hints.Say((texts[glass.ByHand("how_to_walk")]:gsub("W A S D", sample.Glass.walkingKeys())), 8)
    SendToElder()
end

local function Appear(hero)
    goodbye.Withdraw()
    Lua.MapHelper.ShowSelectiveObstacle(3, 1)  -- opens the gates for the hero's camp
    SceneInterface.SetSceneAllReady(true)
    fight.Equip()
    portrait.Feed(hero.id)
    loot.Collect(hero.handle)
    travel.Appear()
end

function OnRecvPacket(system, message, ...)
    link.Hear()
    local pet, hero, otherHero = 2, 3, 4
    if system == messages.system and news[message] then
        news[message](...)
    elseif system == 0 and (message == hero or message == otherHero) then
        local handle, _, _, _, record = ...
        if message == hero then Begin() end
        local met = entities.Meet(message, handle, record)
        if message == hero then Appear(met) end
    elseif system == 0 and message == pet then
        local handle, _, _, _, record = ...
        entities.MeetPet(handle, record, fight.petSkills)
    end
end

-- ---- what happens in every frame

-- The elder tells the story of the golem to a hero who stops near him. Passers-by also stand still for a moment when the
-- player changes keys.
local elder = {x = 61.3, z = 67.7}
local stands = 0  -- seconds for which the hero has stood still
local function HearTale(seconds)
    if memory.Knows "tale" or here.scene ~= 1 then return end
    stands = Lua.EntityInterface.Creature_IsMoving(entities.hero.id) and 0 or stands + seconds
    if stands < 0.5 or chat.IsWriting() then return end  -- the tale would close the chat
    local place = Lua.EntityInterface.Creature_GetPosition3D(entities.hero.id)
    if (place.x - elder.x) ^ 2 + (place.z - elder.z) ^ 2 > 3.5 ^ 2 then return end
    memory.Learn "tale"
    hints.Forget()  -- the hint that the elder waits
    tale.Tell(Later)
end

-- Shows on the loading screen the name of the next map, or why the hero has to return.
local function TellWay()
    local screen = here and not here.isReady and SceneObject.Find("/MapLoadingScreen")
    if screen then screen:transform():Find("Message"):sceneObject():SetText(trouble or places[here.scene].name) end
end

-- If the chosen hero doesn't appear although no map is loading, asks the player whether to log in again.
local patience, waited = 15, 0  -- seconds; longer than link.lua waits for a silent server
local function AwaitHero(seconds)
    local isStuck = join.IsAwaited() and not entities.hero and (not here or here.isReady) and not windows.IsOpen("Goodbye")
    waited = isStuck and waited + seconds or 0
    if waited > patience then goodbye.Ask(texts.no_hero, Leave) end
end

local function RunPlans(seconds)
    for i = #plans, 1, -1 do
        local plan = plans[i]
        plan.seconds = plan.seconds - seconds
        if plan.seconds < 0 then
            table.remove(plans, i)
            plan.action()
        end
    end
end

-- The functions are called separately, in this order: an error in one of them doesn't keep the others from running.
local everyFrame = {
    function() sample.Glass.Watch() end,
    function(seconds) link.Watch(seconds) end,
    TellWay,
    RunPlans,
    function(seconds) notices.Watch(seconds, entities.hero, entities.pet) end,
    function(seconds) farewell.Watch(seconds, entities.hero) end,
    function() menu.Watch(entities.hero) end,
    function() fight.Watch(entities.hero) end,
    function(seconds) status.Watch(seconds, entities.hero) end,
    AwaitHero,
    function() areamap.Watch() end,
    function(seconds) chat.Watch(seconds) end,
    function(seconds) hints.Watch(seconds, chat.IsOpen(), windows.IsAnyOpen()) end,
    function() if entities.hero then travel.Watch() end end,
    function(seconds) if entities.hero then orders.Watch(seconds, entities.hero) else orders.Pause() end end,
    function(seconds) if entities.hero then HearTale(seconds) end end,
}

-- Called if a map can't be shown: asks the server to send the hero back to the previous map. If that one can't be shown
-- either, the player decides when to try again.
local function TurnBack(info)
    print("the map can't be shown: " .. info)
    local function Ask() CS.SendNetPacket(messages.system, messages.TurnBack, 0) end
    here = nil
    travel.GiveUp()
    -- The connection is lost. When it is back, the server sends the hero to a map anyway.
    if not isLed then return end
    local isLost = trouble or not isPlaying
    trouble = texts.no_way .. info
    if isLost then goodbye.Ask(trouble, Ask) else Ask() end
end

local function OnMap(scene, worked, info)
    if not worked then return TurnBack(info) end
    here.isReady = true
    -- This comes first, so that the hero also appears if something below fails.
    if isLed then CS.SendNetPacket(messages.system, messages.Arrived, 0) end
    PlayMusic()
    Lua.MapHelper.EnableSwitchSceneEffect()
    if trouble then
        hints.Say(trouble, 8)
    elseif isPlaying then
        notices.Arrive(places[here.scene].name)
    end
    trouble = nil
    if places[here.scene].hunt then Later(4, function() hints.Say(texts[glass.ByHand("how_to_fight")], 6) end) end
    maps.Enter()
end

function game.Start()
    ApplicationStateController.ChangeState(4)  -- the state eLogin
    Lua.MessageInterface.AddEventListener(GlobalEventType.ARPG_MAPLOAD_FINISH, OnMap)
    Lua.NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
    for _, part in ipairs(everyFrame) do UpdateBeat:Add(part) end
    settings.Apply()
    heat.Apply()
    join.Start()
end

return game
