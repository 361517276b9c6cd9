-- What the hero can do: his skills, the keys for them, and playing alone.
--
--     fight.Learn(ids)                -- as the server tells them
--     fight.PlayAlone(true)           -- he looks for enemies and fights them until somebody leads him
--     fight.onLed = function() ... end    -- from now on somebody does
--     fight.Leave()                   -- he has something else to do
--     fight.Choose()                  -- a tap may mean a target, however far it is
--     fight.SeesNobody()              -- whom he could strike
local fight = {}

local skillbar, entities, texts = require "lua.skillbar", require "lua.entities", require "base.texts"
local Entity, Skill, Game = Lua.EntityInterface, Lua.SkillInterface, Lua.GameInterface
local attack, special = 1, 2  -- kinds of slots
local autoPlay = 2  -- the machine that plays alone

local function Row(slot, id)
    -- slot, skill, level, rest of its cool-down, -, usable, and what the tables know
    return {slot, id, 1, 0, 0, 1, 0, 0, 0, 0}
end
fight.petSkills = {Row(attack, 211), Row(special, 212)}

-- What follows a skill by itself, after so many milliseconds: a heavy blow after the thrust. And how long one is chanted:
-- without a buff, so many milliseconds, which are counted.
local counted = 2
local followUps, chants = {[112] = {103, 650}}, {[117] = {0, 2200, counted}}
Lua.PlinthConfigLookup.SetSkillActionValueFromResultTypeAndLevelFunc(function(skill) return followUps[skill] or chants[skill] end)

local known = {}
local bar = {}  -- the skills behind the keys, in their order

function fight.Learn(ids)
    known, bar = {}, {}
    for _, id in ipairs(ids) do
        local slot = id < 110 and attack or special
        known[#known + 1] = Row(slot, id)
        if slot == special then bar[#bar + 1] = id end
    end
end

fight.isAlone = false

-- Each new hero knows them, and goes on as the last one did.
function fight.Equip()
    Skill.InitWithNetSkillList(known, 0)
    skillbar.Open(bar)
    if fight.isAlone then fight.PlayAlone(true) end
end

-- Whom he has left behind since isn't meant by the next blow: it would send him back across the whole meadow.
local farAway = 15  -- metres
local met  -- his target, once it was near
function fight.Choose() met = nil end
local function WatchTarget(hero)
    local away = Entity.Creature_Distance2CurrentTarget(hero.id)
    if away >= 0 and away < farAway then met = Entity.Creature_CurrentTarget(hero.id) end
end
local function LetGoOfWhoIsFar(hero)
    local isFar = Entity.Creature_Distance2CurrentTarget(hero.id) >= farAway
    if not isFar or Entity.Creature_CurrentTarget(hero.id) ~= met then return end
    Game.SetPlayerLockedHandle(0, true)
    Entity.GetPlayerAvatar(hero.id).AILockMode = 0  -- the next one may be anybody
end

-- On the train he can do nothing.
function fight.MayAct()
    if entities.IsOnTrain() then Game.SendPlayerWarning(texts.notices.cant_use) end
    return entities.hero ~= nil and not entities.IsOnTrain()
end

-- The attack key gives one blow, held down a chain of them. Between two maps there is nobody to strike.
local isHeld = false
local enemies, inSight = 0x50000000, 10  -- camps; metres
local nothing = 1  -- of what there is to know of somebody
function fight.SeesNobody()
    local hero = entities.hero
    return not Entity.Creature_CurrentTarget(hero.id)
        and not Entity.CollideClosestEntity(hero.handle, nothing, enemies, false, true, inSight ^ 2)
end

-- Alone he lets giants sleep, as the elder advises, and goes on only with one that the player has turned on. They are
-- spared by who is too tired: with 0 that is everybody, with 1 nobody.
local giants = 3  -- a type of monsters
Lua.OptionInterface.SetMonsterTypesAboutTried {giants}
local chosen = ""
local function SpareGiants(hero)
    local target, isLed = Entity.Creature_CurrentTarget(hero.id), isHeld or not fight.isAlone
    if isLed then chosen = target or "" end
    Lua.OptionInterface.Max_Tired_Value = (isLed or target == chosen) and 1 or 0
end

function HoldAttack(yes)
    isHeld = yes
    if not entities.hero then return end
    if not yes then return Entity.PlayerAvatar_StopNormalAttack() end
    if not fight.MayAct() then return end
    LetGoOfWhoIsFar(entities.hero)
    SpareGiants(entities.hero)
    Entity.PlayerAvatar_StartNormalAttack()  -- at the nearest enemy, whom he may find after what he does now
    if fight.SeesNobody() then Game.SendPlayerWarning(texts.notices.no_target) end
end
-- A skill that leads him to its target ends the chain: it goes on afterwards.
local function GoOnStriking(hero)
    if isHeld and not Entity.Creature_CurrentAIState(hero.id) and not Entity.Creature_IsDead(hero.id) then
        Entity.PlayerAvatar_StartNormalAttack()
    end
end
-- What flies needs somebody to fly at: said here as for the sword, or the client would say it elsewhere, too.
local aimed = {[113] = true, [117] = true}  -- by their needTarget in skillconfig.json
function UseSkill(place)
    if not bar[place] or not fight.MayAct() then return end
    LetGoOfWhoIsFar(entities.hero)
    if aimed[bar[place]] and not fight.isAlone and fight.SeesNobody() then
        return Game.SendPlayerWarning(texts.notices.no_target)
    end
    Skill.PlayerUseSkillSlot(bar[place], false)
end

function fight.PlayAlone(yes)
    fight.isAlone = yes
    skillbar.ShowAlone(yes)
    if not entities.hero then return end  -- the next one begins with it
    SpareGiants(entities.hero)
    if yes then
        Entity.PlayerAvatar_StartAIModule(autoPlay, "idle", true, "")
        Entity.Creature_SetComponentSpriteAnimation(entities.hero.id, "mark", "4", true)  -- on the warpath
    else
        Entity.PlayerAvatar_StopAIModule()
        fight.onLed()
        Entity.Creature_StopComponentChildSpriteAnimation(entities.hero.id, "mark")
    end
end
-- Also whom he runs at, by a skill or a blow.
function fight.Leave()
    if fight.isAlone then return fight.PlayAlone(false) end
    if entities.hero and Entity.Creature_CurrentAIState(entities.hero.id) then Entity.PlayerAvatar_StopAIModule() end
end
function ToggleAutoPlay() fight.PlayAlone(not fight.isAlone) end

-- In a fight beasts are known by their health: their names would lie over each other and over the numbers.
local beasts, partsOfSigns = 1, 11
local showsNames = true
function fight.Watch(hero)
    if hero then
        GoOnStriking(hero)
        WatchTarget(hero)
        SpareGiants(hero)
    end
    local isPeace = not (hero and Entity.Creature_IsNetworkStateBattle(hero.id))
    if isPeace == showsNames then return end
    showsNames = isPeace
    Game.EnableHUDNameCondition(beasts, {partsOfSigns, isPeace and 1 or 0})
    Entity.RefreshHUDCondition()
end

return fight
