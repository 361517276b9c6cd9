-- Notices about what happens to the hero, and the boss: its announcement and its health bar.
--
--     notices.Start()                                   -- once, when the game begins
--     notices.Reward(name, level, power, before)        -- the hero has defeated `name`; level: the new one, or false;
--                                                       -- power, before: the sum of the hero's health and strength, now
--                                                       -- and before the victory
--     notices.Refuse(answer)                            -- shows why the server has refused a cast
--     notices.onFall = function() ... end               -- the hero has died
local base, Game, story = require "base.texts", Lua.GameInterface, require "lua.story"
local entities, fight, skillbar = require "lua.entities", require "lua.fight", require "lua.skillbar"
local texts, glass, hints, windows = base.notices, require "lua.glass", require "lua.hints", require "lua.windows"
local notices = {}

local function Say(text, ...) return (string.format(text, ...)) end

function notices.Reward(name, level, power, before)
    power, before = tonumber(tostring(power)), tonumber(tostring(before))
    Game.SendPlayerNotify(Say(texts.defeated, name))
    -- passes the increase instead of both values, since the display adds up successive increases
    if power > before then Game.SendFightTip(power - before, 0) end
    if level then
        StartCoroutine(function()
            WaitForSeconds(1)  -- until the damage of the last blow, which may be in the same place, has faded
            Game.SendAdvanceTipXY(texts.rises, Vector3.New(0, 109, 0), 0)
            WaitForSeconds(1.6)  -- leaves time to read the server's message about the new level
            Game.SendSealTip(Say(texts.level, level))
        end)
    end
end

-- Shows why the server has refused a cast. The message about a cooldown appears beside the skill buttons, all others in
-- the middle of the screen.
local refusals = {[1] = "cools_down", [7] = "cant_move", [8] = "no_target", [9] = "cant_use", [10] = "too_far"}
function notices.Refuse(answer)
    local why = refusals[answer]
    -- The target is dead, but there is a next enemy already, so the player needs no message.
    if why == "no_target" and entities.hero and not fight.SeesNobody() then return end
    if why == "cools_down" then
        skillbar.Warn(texts[why])
    elseif why then
        Game.SendPlayerWarning(texts[why])
    end
end
function notices.Start()
    BossBornUIController.Instance:Init()
    local panels = SceneObject.Find("SystemMsgTip"):transform()
    glass.Fit(panels, glass.left)
    Lua.SkillInterface.SetPlayerUserSkillResponse(function(_, answer) notices.Refuse(answer) end)
    for panel, whose in pairs {Power = texts.power, PetPower = texts.pets_power} do
        panels:Find(panel .. "/Panel/Title"):sceneObject():SetText(whose)
    end
    Game.SendHorseLampMessage(texts.welcome)
    Game.SendHorseLampMessage(texts.beasts)
end

-- Action graphs can send events to scripts. This one is sent when the boss leaps: see
-- sample/content/actions.ab/giant_leap.action.json.
local leaps = 1
local isWarned = false
Lua.EntityInterface.SetEntityBehaviorEvent(function(event)
    if event == leaps and not isWarned then Game.SendPlayerWarning(texts.leaps) end
    isWarned = isWarned or event == leaps
    return true
end)

-- ---- the boss of the meadow: it is announced when the hero comes near, and has a bar until he is far away again

local Entity = Lua.EntityInterface
local uint64, hp, maxHP, text, name, known, slices = 9, 9, 13, 14, -2, 2, 12
local byScript = 2  -- one of the reasons for hiding an overhead display
local bossIsHit = 84  -- the event that shakes the boss's health bar
Entity.SetEntityResultAttr(known, {uint64, hp, uint64, maxHP, text, name})
local showWindow = 1  -- the event that opens the banner
local giant, announced  -- handles: the boss, and the latest boss that was announced
function notices.Boss(handle) giant = handle end
local boss, rest, lastHealth = nil, 1, 0

-- Lets the boss glow for a moment after a heavy hit.
local embers, glow, glowsFor = 3, nil, 0
local function Glow(isHit, seconds)
    glowsFor = isHit and 0.5 or glowsFor - seconds
    if isHit and not glow then
        glow = Entity.Creature_StartBuffEffect(boss, embers)
    elseif glow and glowsFor <= 0 then
        Entity.Creature_EndBuffEffect(boss, glow)
        glow = nil
    end
end

-- Sets the banner's text as soon as its window has loaded.
local isBannerComing = false
local function WriteBanner()
    local words = isBannerComing and SceneObject.Find("BossBornText")
    if not words then return end
    words:SetText(texts.beware)
    isBannerComing = false
end

-- The boss leaps to its position, and becomes visible meanwhile.
local function Arrives(id)
    local place, body = Entity.Creature_GetPosition3D(id), Entity.Creature_GetThisTransform(id):sceneObject()
    local tree = body:GetComponent("BehaviorTreeProxy") or body:AddComponent("BehaviorTreeProxy")
    tree.startWhenEnabled = false  -- otherwise the tree would start again when the model is reused from the pool
    if not tree:SetCurrentBehavior("BossArrives") then return end
    tree:SetBehaviorValue("landing", place)
    tree:SetBehaviorValue("boss", body)
    Entity.Creature_SetPosition2D(id, place.x + 7, place.z + 5, true)
    tree:EnableBehaviour()
end

local titled = 0  -- seconds left in which the boss's name replaces its health bar
local function ClearScreen()
    for _, name in ipairs {"uibossborn_1", "BossName(Clone)"} do
        local banner = SceneObject.Find(name)
        if banner then banner:SetActive(false) end
    end
end
local slam, landsAfter = 54, 1.25  -- the sound of the boss's landing, and the seconds that its leap takes
local function Announce(id)
    Arrives(id)
    StartCoroutine(function()
        WaitForSeconds(landsAfter)
        if Entity.IsCreatureValid(id) then Game.SoundManager_PlayEffect(slam, false, 0, 0) end
    end)
    isBannerComing, titled = true, 8
    -- The vector: seconds until the banner's halves meet, the scale to which they grow at the end, seconds of that
    -- growth, and seconds of the fade. The 0.8 after the vector: seconds for which the halves pulse.
    Lua.MessageInterface.SendMessage(showWindow, {true, false, "UIBossBorn", 1, Vector4.New(0.35, 1.1, 0.9, 0.9), 0.8})
end

-- distances between the hero and the boss in metres: the boss's health bar appears, the bar disappears, the boss is too
-- near to leap
local comes, leaves, beside = 16, 30, 6
local function Distance(id, hero)
    local a, b = Entity.Creature_GetPosition3D(id), Entity.Creature_GetPosition3D(hero.id)
    return math.sqrt((a.x - b.x) ^ 2 + (a.z - b.z) ^ 2)
end
local function Near(id, hero)  -- whether the boss notices the hero; it ignores passengers of the train
    return Distance(id, hero) < (boss and leaves or comes) and not entities.IsOnTrain()
end

-- Returns whether no other monster is near enough to chase the hero. During a fight with others, the boss's
-- announcement would disturb him.
local nothing, everybody, chase = 1, 0x7fffffff, 9
local function IsAlone(id, hero)
    for _, each in ipairs(Entity.CollideEntity(nothing, everybody, true, true, true, 0, 0)) do
        if each.cid ~= id and Entity.GetMonster(each.cid) and Distance(each.cid, hero) < chase then return false end
    end
    return true
end

-- While the hero is dead, the picture is gray and a hint counts the seconds until he revives.
local lifeless = 8  -- seconds until a dead hero revives; the server uses the same time
local isGray, risesIn = false, 0
hints.While(function() return isGray and base.fallen:format(math.max(math.ceil(risesIn), 1)) or nil end)
local function Fade(seconds, hero)
    local isDead = hero ~= nil and Entity.Creature_IsDead(hero.id)
    risesIn = isGray and risesIn - seconds or lifeless
    if isDead ~= isGray then Game.SetGrayScaleEnable(isDead) end
    if isDead and not isGray then notices.onFall() end
    isGray = isDead
end

-- Shows by how much the pet has become stronger; it grows with its hero. The next player on this device has another
-- pet.
local strength, measured  -- the pet's health when it is unhurt, and the pet's handle
local function WatchPet(pet)
    local record = pet and Entity.GetEntityAttr(pet, known, false)
    if not record then return end
    local now = tonumber(tostring(record[maxHP]))
    if measured == pet and now > strength then Game.SendPetFightTip(tostring(now - strength), "0") end
    strength, measured = now, pet
end

local function ShowBar(panel, id, called, health, most)
    local widget = panel:sceneObject():GetComponent("CSGUI.CSGUIWidgetBase")
    if boss ~= id then  -- another boss, or the same one after its revival
        boss = id
        panel:Find("Name"):sceneObject():SetText(called)
        Entity.Creature_SetTitle(boss, true, "icon_title_1")
        widget:SetChildBossHPBar(0, health, most, slices)
        glow, lastHealth = nil, health
    elseif health ~= lastHealth then
        widget:SetChildBossHPBar(0, health, most, false, 0)
        if health < lastHealth then Lua.MessageInterface.SendMessage(bossIsHit) end
    end
    Glow(lastHealth - health > most / 30, rest)
    lastHealth = health
end

local function WatchGiant(hero)
    titled = titled - rest  -- counts down while the hero is far away, too
    local panel = SceneObject.Find("BossBar"):transform():Find("Panel")
    local record = giant and Entity.GetEntityAttr(giant, known, false)
    local id = record and record.cid
    local isMet = id and hero and Near(id, hero) and (boss or not Entity.Creature_IsDead(hero.id))
    -- the boss's health bar on the screen replaces its overhead display
    if id then Entity.Creature_SetHUDEnable(id, not isMet, byScript) end
    if not isMet then
        if boss and boss == id then Glow(false, glowsFor) end  -- ends the glow
        boss = nil
        return panel:sceneObject():SetActive(false)
    end
    local health, most = tonumber(tostring(record[hp])), tonumber(tostring(record[maxHP]))
    if announced ~= giant and (health < most or IsAlone(id, hero)) and not windows.IsAnyOpen() then
        if health == most and story.Tell("GolemWakes") then return end
        announced = giant
        -- The announcement lets the boss leap. That would interrupt a boss that walks, and take a boss that is attacked
        -- away from its attackers.
        if health == most and not Entity.Creature_IsMoving(id) and Distance(id, hero) > beside then Announce(id) end
    end
    panel:sceneObject():SetActive(titled <= 0)
    if titled <= 0 then ShowBar(panel, id, record[name], health, most) end
end

function notices.Watch(seconds, hero, pet)
    Fade(seconds, hero)
    WriteBanner()
    if titled > 0 and windows.IsAnyOpen() then ClearScreen() end  -- the banner would cover the opened window
    rest = rest - seconds
    if rest > 0 or StorySystem.Instance:IsPlayStory() then return end
    rest = 0.25
    WatchPet(pet)
    WatchGiant(hero)
end

function notices.Arrive(place)
    Game.SendSystemNotify(Say(texts.arrived, (place:gsub("^The ", "the "))))  -- lower case within a sentence
end

return notices
