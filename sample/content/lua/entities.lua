-- The creatures on the map. The server announces them. The client creates villagers and monsters by itself, the scripts
-- create heroes and pets.
--
--     entities.Meet(message, handle, record)       -- creates a hero; message 3: the player's own, 4: another player's
--     entities.Say(person, "hello", 5)             -- shows a speech bubble for 5 seconds; person: a hero's id or a
--                                                  -- villager's handle
local Entity = Lua.EntityInterface
local entities = {}

local heroKind, otherHeroKind, ownPetKind = 20, 0, 21
local fighting = 1  -- id of the state machine by which pets fight
local ownTeam, noTeam = 1, -1  -- pets help the members of ownTeam
local ids = {}  -- the client's entity ids, by handle as text
local heroes = {}  -- the heroes' handles; each key is a hero's id as text
local others = {}  -- other players' heroes by handle, as text
Entity.SetEntityResultAttr(1, {})

-- The functions that the client calls for a hero; see entityscriptoptions_v1.json.
local Hero = {}
Hero.__index = Hero
function Hero:OnRemove()
    local handle = tostring(self.handle)
    -- after a restart of the server, the handle may already belong to another hero
    if ids[handle] ~= self.id then return end
    ids[handle], others[handle] = nil, nil
    local person = tostring(self.record.id)
    if tostring(heroes[person]) == handle then heroes[person] = nil end
end
entities.hat, entities.leftHand = 3, 4  -- numbers of body parts
local weapon, shield = 60, 201
-- Returns what a hero wears in addition to the clothes, which the client chooses: a weapon in one hand, perhaps a
-- shield in the other, from level 2 a wreath, and from level 3 wings.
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
    local movedByServer, sentByTap, nobodyToFight = 1, 6, 9  -- numbers of the client's events
    if event == movedByServer then entities.onCorrection(x, z) end
    if event == sentByTap then entities.onLead() end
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

-- Creates a pet. The player's own pet is controlled by this client (petaiconfig.json): it stays near its hero and
-- fights the hero's enemies. CreateEntity gets an empty table, although there are no events to handle: without a table,
-- the client ignores changes of the pet's speed.
function entities.MeetPet(handle, record, skills)
    local pet = Entity.CreateEntity(record, {}, noTeam)
    if record:GetInt(-3) ~= ownPetKind then return end
    entities.pet = handle
    CS.GameInterface_Creature_InitWithNetSkillList(pet, 0, skills)
    Entity.Creature_StartAI(pet, "idle", fighting)
end

-- Sets the level of the player's own hero. Returns whether it has risen, which is shown by a ring of light.
local light, chime = 2, 48
function entities.Grow(level)
    local hero = entities.hero
    if not hero then return false end
    local rises = level > hero.record:GetInt(8)
    if rises then
        Lua.EffectInterface.EntityPlayEffect(hero.handle, "HP_TAG_FOOT", light)
        Lua.GameInterface.SoundManager_PlayEffect(chime, false, 0, 0)
    end
    hero.record:SetInt(8, level, true)  -- true: also notifies the client, which updates the hero's outfit
    return rises
end

-- Removes all creatures. Without a connection, nobody would report what happens to them.
function entities.Forget()
    entities.hero, entities.pet = nil, nil
    Entity.KillAllEntities()
    ids, heroes, others = {}, {}, {}
end

function entities.IsOnTrain() return SceneObject.Find("/Railway/Station/Ride") ~= nil end

-- When a ride breaks off, for example because the connection is lost, the train returns to its station.
local place, angles  -- of the train at its station
local function Train()
    local train = SceneObject.Find("/Railway/Wagon")
    return train and train:transform()
end
Lua.MessageInterface.AddEventListener(GlobalEventType.GAMELOGIC_TRAIN_START, function()
    local train = not place and Train()  -- before the first ride, the train is at the station
    if train then place, angles = train:position(), train:eulerAngles() end
end)
Lua.MessageInterface.AddEventListener(GlobalEventType.GAMELOGIC_TRAIN_END, function(hasArrived)
    local train = place and hasArrived == 0 and not entities.IsOnTrain() and Train()
    if train then
        train:SetPosition(place)
        train:SetEulerAngles(angles)
    end
end)

function entities.OtherHero(handle) return others[tostring(handle)] end

-- Finds a villager on this map by handle or name. Heroes may have the same name, so they aren't searched. Returns
-- {handle = , pos = }, or nil.
local named, int64, text, handle, name, villagers = 5, 8, 14, -1, -2, 4
Entity.SetEntityResultAttr(named, {int64, handle, text, name})
function entities.Find(who)
    for _, each in ipairs(Entity.CollideEntity(named, villagers, true, true, true, 0, 0)) do
        if each[name] == who or tostring(each[handle]) == who then return {handle = each[handle], pos = each.pos} end
    end
end

-- Shortens a text for a speech bubble to the width of 160 letters, the most that a player can write in the chat. A
-- Chinese character is as wide as two letters.
local function Short(text)
    local room = 160
    for from, letter in text:gmatch("()(.[\128-\191]?[\128-\191]?[\128-\191]?)") do
        room = room - (#letter > 2 and 2 or 1)
        if room < 0 then return (text:sub(1, from - 1):gsub("<[^>]*$", "")) .. "…" end
    end
    return text
end

-- Speech bubbles of neighbours would cover each other, so only the latest speaker has one.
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
