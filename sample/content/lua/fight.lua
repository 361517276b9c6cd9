-- How the player's hero fights: his skills, their keys, and automatic play.
--
--     fight.Learn(ids)                -- sets the hero's skills, which the server has sent
--     fight.PlayAlone(true)           -- automatic play: the hero looks for enemies and fights them
--     fight.IsLeftAlone()             -- whether he does so now; automatic play waits while the player leads him
--     fight.onLed = function() ... end    -- automatic play has ended
--     fight.onHeal = function() ... end   -- a heal is about to interrupt the hero's walk
--     fight.onAttack = function() ... end -- the player wants the hero to attack, instead of what he has asked for before
--     fight.Leave()                   -- to be called when the player sends the hero elsewhere: he stops attacking
--     fight.Choose()                  -- to be called after a tap: the hero may then attack the selected enemy even if it is far away
--     fight.SeesNobody()              -- whether there is no enemy that the hero could attack
local fight = {}

local skillbar, entities, texts = require "lua.skillbar", require "lua.entities", require "base.texts"
local windows = require "lua.windows"
local Entity, Skill, Game = Lua.EntityInterface, Lua.SkillInterface, Lua.GameInterface
local attack, special = 1, 2  -- kinds of skill slots
local autoPlay = 2  -- id of the client's state machine for automatic play
Lua.OptionInterface.PlayerAI_BreakAI_OnNormalAttack = true  -- the attack key interrupts it

local function Row(slot, id)
    -- What the client expects for a skill: slot type, skill, level, remaining cooldown, unused, usable. The other
    -- values are 0, since the client takes them from its tables.
    return {slot, id, 1, 0, 0, 1, 0, 0, 0, 0}
end
fight.petSkills = {Row(attack, 211), Row(special, 212)}

local counted = 2  -- the SkillChannelType fixedDuration
-- Skills with a follow-up, and channelled skills, by skill id. The client looks them up here.
-- followUps: {next skill, milliseconds until it starts by itself}; here a heavy hit after the thrust
-- chants: {buff or 0, milliseconds for which the hero channels the skill, SkillChannelType}
local followUps, chants = {[112] = {103, 650}}, {[117] = {0, 2200, counted}}
Lua.PlinthConfigLookup.SetSkillActionValueFromResultTypeAndLevelFunc(function(skill) return followUps[skill] or chants[skill] end)

local known = {}
local bar = {}  -- ids of the special skills, in the order of their keys

function fight.Learn(ids)
    known, bar = {}, {}
    for _, id in ipairs(ids) do
        local slot = id < 110 and attack or special
        known[#known + 1] = Row(slot, id)
        if slot == special then bar[#bar + 1] = id end
    end
end

fight.isAlone = false

-- Gives a new hero the known skills, and continues automatic play if it was on. On a new map, the client has a new
-- hero, but for the server, the skills still cool down.
function fight.Equip()
    skillbar.Open(bar)
    for _, row in ipairs(known) do row[4] = skillbar.RestOf(row[2]) end
    Skill.InitWithNetSkillList(known, 0)
    if fight.isAlone then fight.PlayAlone(true) end
end

-- The hero doesn't attack a target that he has left far behind: he would run back across the whole meadow. A distant
-- target that he was never near was selected on purpose.
local farAway = 15  -- metres
local met  -- the target, once the hero has been near it
function fight.Choose() met = nil end
local function WatchTarget(hero)
    local away = Entity.Creature_Distance2CurrentTarget(hero.id)
    if away >= 0 and away < farAway then met = Entity.Creature_CurrentTarget(hero.id) end
end
local function LetGoOfWhoIsFar(hero)
    local isFar = Entity.Creature_Distance2CurrentTarget(hero.id) >= farAway
    if not isFar or Entity.Creature_CurrentTarget(hero.id) ~= met then return end
    Game.SetPlayerLockedHandle(0, true)
    Entity.GetPlayerAvatar(hero.id).AILockMode = 0  -- automatic play may select the next target
end

-- Returns whether the hero can act now. On the train he can't; then this also shows a message that says so.
function fight.MayAct()
    if entities.IsOnTrain() then Game.SendPlayerWarning(texts.notices.cant_use) end
    return entities.hero ~= nil and not entities.IsOnTrain()
end

-- A press of the attack key is one attack; while the key is held, attacks follow each other.
local isHeld = false
local enemies, inSight = 0x50000000, 10  -- bit mask of the enemy camps; distance in metres
local nothing = 1  -- id of an empty set of attributes, which entities.lua registers
function fight.SeesNobody()
    local hero = entities.hero
    return not Entity.Creature_CurrentTarget(hero.id)
        and not Entity.CollideClosestEntity(hero.handle, nothing, enemies, false, true, inSight ^ 2)
end

-- In automatic play, the hero spares giants, as the elder advises, except for one that the player has attacked. This
-- uses the client's rule that tired players can't attack some types of monsters: with a limit of 0 every player is
-- tired, with 1 nobody.
local giants = 3  -- a type of monster
Lua.OptionInterface.SetMonsterTypesAboutTried {giants}
local chosen = ""
local function SpareGiants(hero)
    local target, isLed = Entity.Creature_CurrentTarget(hero.id), isHeld or not fight.isAlone
    if isLed then chosen = target or "" end
    Lua.OptionInterface.Max_Tired_Value = (isLed or target == chosen) and 1 or 0
end

-- The skill that the player has pressed while the hero couldn't cast it yet, because of the skill before or because his
-- target is out of reach. He casts it as soon as he can. `strikes`: the attack key was pressed meanwhile, so an attack
-- follows.
local wish
local patience = 2.5  -- seconds until the player doesn't expect the skill any more

local function Strike()
    Entity.PlayerAvatar_StartNormalAttack()  -- attacks the nearest enemy, after the current action if necessary
    if not isHeld then Entity.PlayerAvatar_StopNormalAttack() end
end
function HoldAttack(yes)
    isHeld = yes
    if not entities.hero then return end
    if not yes then return Entity.PlayerAvatar_StopNormalAttack() end
    if not fight.MayAct() then return end
    fight.onAttack()
    LetGoOfWhoIsFar(entities.hero)
    SpareGiants(entities.hero)
    if wish then wish.strikes = true else Strike() end
    if fight.SeesNobody() then Game.SendPlayerWarning(texts.notices.no_target) end
end
-- Continues the attacks while the key is held. They end when the hero casts a skill.
local function GoOnStriking(hero)
    if isHeld and not Entity.Creature_CurrentAIState(hero.id) and not Entity.Creature_IsDead(hero.id) then
        Entity.PlayerAvatar_StartNormalAttack()
    end
end
-- Skills with projectiles need a target. Without one, this shows the same message as the attack key; the client's own
-- message would appear in another place.
-- skills that can't be cast without a target: their needTarget in skillconfig.json is 2
local aimed = {[113] = true, [117] = true}
local heal = 114
-- Returns whether the hero casts the skill now. Otherwise he may run to his target. Only a heal lets him go on with what
-- he was doing.
local function Cast(skill)
    if skill == heal then
        fight.onHeal()
    else
        fight.onAttack()
        Entity.PlayerAvatar_StopAIModule()
    end
    return Skill.PlayerUseSkillSlot(skill, true) == 0
end
function UseSkill(place)
    local skill = bar[place]
    if not skill or not fight.MayAct() then return end
    LetGoOfWhoIsFar(entities.hero)
    if aimed[skill] and fight.SeesNobody() then return Game.SendPlayerWarning(texts.notices.no_target) end
    if skillbar.IsCooling(skill) then return Skill.PlayerUseSkillSlot(skill, true) end  -- the client says so
    wish = nil
    if Cast(skill) then return end
    Entity.PlayerAvatar_StopNormalAttack()  -- while the attack key is held, the attacks go on after the skill
    wish = {skill = skill, hero = entities.hero.id, rest = patience, isForEnemy = skill ~= heal and not fight.SeesNobody()}
end
-- Casts the wished skill when the hero can. Forgets it if the player can't want it any more: the hero has died, has
-- mounted or is on another map, or the enemies are gone.
local runsToTarget = {seek_and_chase = true, dart = true}  -- states of the client's state machines
local function FulfilWish(hero, seconds)
    wish.rest = wish.rest - seconds
    local id = hero.id
    local isOutdated = wish.hero ~= id or Entity.Creature_IsDead(id) or Entity.Creature_IsRiding(id)
    local isOver = isOutdated or wish.rest < 0 or wish.isForEnemy and fight.SeesNobody() or skillbar.IsCooling(wish.skill)
    local runs = wish.skill ~= heal and runsToTarget[Entity.Creature_CurrentAIState(id)]
    local isFree = not runs and not Entity.Creature_IsRunningMainCommand(id) and Entity.Creature_CanWalk(id)
    if isOver or isFree and Cast(wish.skill) then
        local strikes = wish.strikes and not isOutdated
        wish = nil
        if strikes then Strike() end
    end
end

function fight.PlayAlone(yes)
    fight.isAlone = yes
    skillbar.ShowAlone(yes)
    if not entities.hero then return end  -- without a hero, automatic play begins when Equip is called for the next one
    SpareGiants(entities.hero)
    if yes then
        Entity.PlayerAvatar_StartAIModule(autoPlay, "idle", true, "")
        -- Shows that automatic play is on.
        Entity.Creature_SetComponentSpriteAnimation(entities.hero.id, "mark", "4", true)
    else
        Entity.PlayerAvatar_StopAIModule()
        fight.onLed()
        Entity.Creature_StopComponentChildSpriteAnimation(entities.hero.id, "mark")
    end
end

-- The player can always end automatic play, but not begin it where he wouldn't see it, such as in a cut-scene.
function ToggleAutoPlay()
    if fight.isAlone or windows.MayOpen() then fight.PlayAlone(not fight.isAlone) end
end

-- Called when the player leads the hero away.
local function ForgetEnemy()
    if wish and wish.skill ~= heal then wish = nil end  -- he may still heal himself on the way
    if wish then wish.strikes = false end
end

-- Automatic play waits while the hero does what the player has asked for. After the player has led him with the stick or
-- by a tap on the ground, it waits a moment longer, since more of this may follow.
local moment, pause = 1, 0  -- seconds; `pause` is what is left of the moment
function entities.onLead()
    pause = moment
    local runs = entities.hero and runsToTarget[Entity.Creature_CurrentAIState(entities.hero.id)]
    if runs then ForgetEnemy() end
    if fight.isAlone or runs then Entity.PlayerAvatar_StopAIModule() end
end
function fight.Leave()
    pause = moment
    isHeld = false  -- the player presses the attack key again if the hero shall go on attacking
    ForgetEnemy()
    if entities.hero then Entity.PlayerAvatar_StopAIModule() end
end
function fight.IsLeftAlone() return fight.isAlone and Entity.Creature_CurrentAIState(entities.hero.id) ~= nil end
local function GoOnAlone(hero, seconds)
    local id = hero.id
    -- a hero who can't walk yet may have been sent somewhere
    local isBusy = Entity.Creature_CurrentAIState(id) or Game.IsJoyMove() or Entity.Creature_IsMoving(id)
        or Entity.Creature_IsRunningMainCommand(id) or Entity.Creature_IsRiding(id) or not Entity.Creature_CanWalk(id)
    if isBusy or not fight.isAlone then return end
    pause = pause - seconds
    if pause < 0 then fight.PlayAlone(true) end
end

-- During a fight, monsters only show their health: their names would cover each other and the damage numbers.
local beasts, partsOfSigns = 1, 11
local showsNames = true
function fight.Watch(seconds, hero)
    if hero then
        if wish then FulfilWish(hero, seconds) else GoOnStriking(hero) end
        GoOnAlone(hero, seconds)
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
