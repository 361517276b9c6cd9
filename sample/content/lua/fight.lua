-- How the player's hero fights: his skills, their keys, and automatic play.
--
--     fight.Learn(ids)                -- sets the hero's skills, which the server has sent
--     fight.PlayAlone(true)           -- automatic play: the hero looks for enemies and fights them
--     fight.Choose()                  -- to be called after a tap: the hero may then attack the selected enemy even if it is far away
--     fight.SeesNobody()              -- whether there is no enemy that the hero could attack
local fight = {}

local skillbar, entities, texts = require "lua.skillbar", require "lua.entities", require "base.texts"
local windows, orders = require "lua.windows", require "lua.orders"
local given = orders.given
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

-- Gives a new hero the known skills. On a new map, the client has a new hero, but for the server, the skills still cool
-- down.
function fight.Equip()
    skillbar.Open(bar)
    for _, row in ipairs(known) do row[4] = skillbar.RestOf(row[2]) end
    Skill.InitWithNetSkillList(known, 0)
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

-- Returns whether the hero can act now: not during a cut-scene, and not on the train, where this also shows a message.
function fight.MayAct()
    if entities.IsOnTrain() then Game.SendPlayerWarning(texts.notices.cant_use) end
    return entities.hero ~= nil and not entities.IsOnTrain() and not StorySystem.Instance:IsPlayStory()
end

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
    local target, isLed = Entity.Creature_CurrentTarget(hero.id), given.attack or not given.alone
    if isLed then chosen = target or "" end
    Lua.OptionInterface.Max_Tired_Value = (isLed or target == chosen) and 1 or 0
end

local isHeld = false  -- whether the player holds the attack key
-- Attacks the nearest enemy if the player hasn't selected one. The client lets the hero run there, unless the player
-- steers him, and go on attacking until StopNormalAttack is called.
function orders.obey.attack(order)
    if Entity.Creature_CurrentAIState(entities.hero.id) then return end
    if order.hasStruck and not isHeld then return true end
    if isHeld then order.idle = 0 end  -- the hero doesn't give up
    Entity.PlayerAvatar_StartNormalAttack()
    if not isHeld then Entity.PlayerAvatar_StopNormalAttack() end
end
local function Attack()
    local order = given.attack or {}  -- he may be running at his enemy already
    order.hasStruck = false  -- since the key was pressed
    orders.Give("attack", order)
end
function HoldAttack(yes)
    isHeld = yes and fight.MayAct()
    if not entities.hero then return end
    if not isHeld then return Entity.PlayerAvatar_StopNormalAttack() end
    LetGoOfWhoIsFar(entities.hero)
    Attack()
    if fight.SeesNobody() then Game.SendPlayerWarning(texts.notices.no_target) end
end

-- If the target is out of reach, the client lets the hero run there and cast the skill.
local function Cast(order)
    if skillbar.IsCooling(order.id) or order.isForEnemy and fight.SeesNobody() then return true end
    if Entity.Creature_CurrentAIState(entities.hero.id) then return end
    return Skill.PlayerUseSkillSlot(order.id, true) == 0
end
orders.obey.heal, orders.obey.skill = Cast, Cast
local heal = 114
-- Skills that can't be cast without a target: their needTarget in skillconfig.json is 2. Without one, this shows the same
-- message as the attack key; the client's own message would appear in another place.
local aimed = {[113] = true, [117] = true}
function UseSkill(place)
    local skill = bar[place]
    if not skill or not fight.MayAct() then return end
    LetGoOfWhoIsFar(entities.hero)
    if aimed[skill] and fight.SeesNobody() then return Game.SendPlayerWarning(texts.notices.no_target) end
    if skillbar.IsCooling(skill) then return skillbar.Warn(texts.notices.cools_down) end
    orders.Give(skill == heal and "heal" or "skill", {id = skill, isForEnemy = skill ~= heal and not fight.SeesNobody()})
end

-- Called when the hero casts a skill or attacks. Some skills end with an attack, which isn't the one that the player asks
-- for: then, the client's AI doesn't run.
Skill.SetPlayerUserSkillRequest(function(skill)
    skillbar.CoolDown(skill)
    local order = orders.current
    if order and order == given.attack and Entity.Creature_CurrentAIState(entities.hero.id) then order.hasStruck = true end
end)

-- Automatic play begins at once, even if the hero walks or rides. From then on, `order.waits` is set: it only goes on once
-- he has done nothing for a moment, since the player may ask for more, and a rider stays mounted.
local moment = 0.7  -- seconds
function orders.obey.alone(order)
    local id = entities.hero.id
    local isBusy = Entity.Creature_CurrentAIState(id) or Entity.Creature_IsMoving(id) or Entity.Creature_IsRiding(id)
    if Game.IsJoyMove() or isBusy and order.waits then order.idle = 0 end
    if order.idle < moment then return end
    order.waits = true
    Entity.PlayerAvatar_StartAIModule(autoPlay, "idle", true, "")
    Entity.Creature_SetComponentSpriteAnimation(id, "mark", "4", true)  -- shows that automatic play is on
end
function fight.PlayAlone(yes)
    skillbar.ShowAlone(yes)
    if yes then return orders.Give("alone", {idle = moment}) end
    local id = given.alone and entities.hero and entities.hero.id
    given.alone = nil
    if not id then return end
    if Entity.Creature_CurrentAIState(id) then Entity.Creature_StopMove(id, true, true) end  -- he may be on his way to loot
    Entity.Creature_StopComponentChildSpriteAnimation(id, "mark")
end

-- The player can always end automatic play, but not begin it where he wouldn't see it, such as in a cut-scene.
function ToggleAutoPlay()
    if given.alone or windows.MayOpen() then fight.PlayAlone(not given.alone) end
end

-- During a fight, monsters only show their health: their names would cover each other and the damage numbers.
local beasts, partsOfSigns = 1, 11
local showsNames = true
function fight.Watch(hero)
    if hero then
        if isHeld and not orders.current then Attack() end  -- he has been somewhere else meanwhile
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
