-- Who stands on the map. The server announces them; the client makes villagers and monsters by itself and leaves heroes
-- to us.
--
--     entities.Meet(message, handle, record)       -- (0, 3) one's own hero, (0, 4) somebody else's
--     entities.Say(person, "hello", 5)             -- a hero's number or a villager's handle
local Entity = Lua.EntityInterface
local entities = {}

local heroKind, otherHeroKind, ownPetKind = 20, 0, 21
local fighting = 1  -- a pet's machine
local ownTeam, noTeam = 1, -1  -- whom pets help
local ids = {}  -- by handle as text
local heroes = {}  -- their handles by their numbers, as texts
local others = {}  -- other players' heroes, by handle as text
Entity.SetEntityResultAttr(1, {})

-- What the client tells the scripts of a hero's life; see entityscriptoptions_v1.json.
local Hero = {}
Hero.__index = Hero
function Hero:OnRemove()
    local handle = tostring(self.handle)
    if ids[handle] ~= self.id then return end  -- a server that has begun anew gives numbers again
    ids[handle], others[handle] = nil, nil
end
-- The client dresses them, what they carry is ours: a weapon in one hand, maybe a shield in the other. Who has grown wears
-- a wreath, and wings in the end.
entities.hat, entities.leftHand = 3, 4  -- places on a body
local weapon, shield = 60, 201
function Hero:Wears()
    local level = self.record:GetInt(8)
    return {weapon = self.record:GetInt(weapon), shield = self.record:GetInt(shield), hat = level > 1 and 1 or 0,
        wing = level > 2 and 1 or 0}
end
function Hero:OnBodyPartsDirty()
    local worn = self:Wears()
    Entity.Creature_ChangeWeapon(self.id, worn.weapon)
    Entity.Creature_ChangeBodyPart(self.id, entities.leftHand, worn.shield)
    Entity.Creature_ChangeBodyPart(self.id, entities.hat, worn.hat)
    Entity.Creature_ChangeWing(self.id, worn.wing)
end
function Hero:OnEntityEvent(event, x, z)
    local movedByServer, mapChanges, nobodyToFight = 1, 2, 9  -- the second while he walks
    if event == movedByServer then entities.onCorrection(x, z) end
    if event == mapChanges then entities.onMapChange() end
    if event == nobodyToFight then entities.onNoEnemy() end
end

function entities.Meet(message, handle, record)
    record:SetInt(-3, message == 3 and heroKind or otherHeroKind)
    local hero = setmetatable({handle = handle, record = record}, Hero)
    hero.id = Entity.CreateEntity(record, hero, message == 3 and ownTeam or noTeam)
    ids[tostring(handle)] = hero.id
    heroes[tostring(record.id)] = handle
    if message == 4 then others[tostring(handle)] = hero end
    if message == 3 then
        local player = Entity.GetPlayerAvatar(hero.id)
        Entity.SetPlayerAvatarAttr(record)
        Entity.SetPlayerAvatar(player)
        Lua.GameInterface.SetupMapCamera(player, true)
        entities.hero = hero
    end
    SceneSystem.MapEventInterface.Instance:CreateFootMarkEffectControl(handle)
    return hero
end

-- A pet of one's own thinks for itself (petaiconfig.json): beside its hero, and against whom he fights.
-- It needs a table, though we don't listen: without one it takes no news of its speed.
function entities.MeetPet(handle, record, skills)
    local pet = Entity.CreateEntity(record, {}, noTeam)
    if record:GetInt(-3) ~= ownPetKind then return end
    entities.pet = handle
    CS.GameInterface_Creature_InitWithNetSkillList(pet, 0, skills)
    Entity.Creature_StartAI(pet, "idle", fighting)
end

-- One's own hero, in a ring of light. Answers whether he has.
local light, chime = 2, 48
function entities.Grow(level)
    local hero = entities.hero
    if not hero then return false end
    local rises = level > hero.record:GetInt(8)
    if rises then
        Lua.EffectInterface.EntityPlayEffect(hero.handle, "HP_TAG_FOOT", light)
        Lua.GameInterface.SoundManager_PlayEffect(chime, false, 0, 0)
    end
    hero.record:SetInt(8, level, true)  -- he is told, and dresses
    return rises
end

-- Without a connection nobody tells who comes and goes.
function entities.Forget()
    entities.hero, entities.pet = nil, nil
    Entity.KillAllEntities()
    ids, heroes, others = {}, {}, {}
end

function entities.IsOnTrain() return SceneObject.Find("/Railway/Station/Ride") ~= nil end

function entities.OtherHero(handle) return others[tostring(handle)] end

-- A villager by handle or name, which heroes may have, too: {handle = , pos = }. None while he isn't on this map.
local named, int64, text, handle, name, villagers = 5, 8, 14, -1, -2, 4
Entity.SetEntityResultAttr(named, {int64, handle, text, name})
function entities.Find(who)
    for _, each in ipairs(Entity.CollideEntity(named, villagers, true, true, true, 0, 0)) do
        if each[name] == who or tostring(each[handle]) == who then return {handle = each[handle], pos = each.pos} end
    end
end

-- As much as one reads over a head, which is all that fits into the chat's field. A Chinese letter is as wide as two.
local function Short(text)
    local room = 160
    for from, letter in text:gmatch("()(.[\128-\191]?[\128-\191]?[\128-\191]?)") do
        room = room - (#letter > 2 and 2 or 1)
        if room < 0 then return (text:sub(1, from - 1):gsub("<[^>]*$", "")) .. "…" end
    end
    return text
end

-- Two who stand together would speak over each other: whoever spoke last is read.
local speaker
function entities.Say(person, text, seconds)
    local handle = heroes[tostring(person)] or person
    local id = ids[tostring(handle)] or (Entity.GetEntityAttr(handle, 1, false) or {}).cid
    if not id then return end
    if speaker ~= id and speaker and Entity.IsCreatureValid(speaker) then Entity.Creature_SetChatDialogue(speaker, "", 0.01) end
    speaker = id
    Entity.Creature_SetChatDialogue(id, Short(text), seconds)
end

return entities
