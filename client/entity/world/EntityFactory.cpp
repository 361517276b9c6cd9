#include "client/entity/world/EntityFactory.h"

#include "client/entity/ai/AITeam.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/net/EntityOwner.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

Creature& EntityFactory::Pooled(int poolID) {
    return *EntityPool::CreateEntity<Creature>(poolID);
}

Creature& EntityFactory::OnTemplate(int entityType, const char* className) {
    const Type* type = Type::Find(className);
    return static_cast<Creature&>(
        EntityPool::NewEntityGameObject(entityType).AddComponent(type ? *type : TypeOf<Creature>()));
}

// Creates an object of the class for the record's kind. Robots imitate players, pets, NPCs and monsters and have pools
// of their own. The local player's own pets and summons have other classes than those of other players.
Creature& EntityFactory::Make(const entity_attr& record) {
    const bool robot = record.isRobot(), mine = EntityOwner::IsPlayer(&record);
    switch (record.type()) {
        case TYPE_OTHER_PLAYER:
        case TYPE_OTHER_PLAYER_ROBOT:
            return Pooled(robot ? TYPE_OTHER_PLAYER_ROBOT : TYPE_OTHER_PLAYER);
        case TYPE_NPC:
        case TYPE_ROTBOT:
        case TYPE_NPC_ROBOT:
            return Pooled(robot ? TYPE_NPC_ROBOT : TYPE_NPC);
        case TYPE_PET:
        case TYPE_PET_ROBOT:
        case TYPE_PLAYER_PET:
            if (mine) return OnTemplate(TYPE_PLAYER_PET, "PlayerPet");
            return Pooled(robot ? TYPE_PET_ROBOT : TYPE_PET);
        case TYPE_OBJ:
        case TYPE_DROPBAG:
        case TYPE_DROPBAG_CLIENT:
        case TYPE_SUMMON:
            return Pooled(record.type());
        case TYPE_TELEPORT:
            return OnTemplate(TYPE_TELEPORT, "MapObject");
        case TYPE_COLLECTABLE:
            return OnTemplate(TYPE_COLLECTABLE, "CollectableCreature");
        case TYPE_HUMAN_MONSTER:
            return OnTemplate(TYPE_HUMAN_MONSTER, "HumanMonster");
        case TYPE_MAIN_PLAYER: {
            Creature& hero = OnTemplate(TYPE_MAIN_PLAYER, "PlayerAvatar");
            hero.sceneObject().SetName(record.name());
            return hero;
        }
        default:
            if (mine) return Pooled(TYPE_SUMMON);
            return Pooled(robot ? TYPE_MONSTER_ROBOT : TYPE_MONSTER);
    }
}

Creature& EntityFactory::CreateEntity(const entity_attr& record) {
    Creature& made = Make(record);
    made.OnCreate(record.handle(), record.type(), true);
    return made;
}

Creature& EntityFactory::Spawn(const CountedPtr<entity_attr>& record, const ScriptTable& table, int teamID,
                               std::optional<int> options) {
    if (!record) throw BadArgument("an entity can't be made without a record");
    Creature& made = CreateEntity(*record);
    try {
        made.InitWithAttr(record);
        if (table) made.SetLuaTable(table);
        InitializeWithEntityOption(made, options.value_or(record->type()), teamID);
        return made;
    } catch (...) {
        made.DespawnSelf();
        throw;
    }
}

void EntityFactory::InitializeTeam(Creature& creature, int teamID) {
    if (teamID < -1) return;
    if (teamID >= 0) creature.m_AIGroupID = teamID;
    AITeam::Register(creature.m_AIGroupID, creature);
}

// Runs one set-up step. An exception is logged, so that the remaining steps still run: a monster without a name can
// still attack.
template <class Step>
static void Take(Creature& creature, Step step) {
    try {
        step();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("entity {} of kind {}", creature.handle(), creature.entityType()));
    }
}

void EntityFactory::InitializeWithEntityOption(Creature& creature, int entityType, int teamID) {
    InitializeTeam(creature, teamID);
    creature.entityScriptOptions = CommonConfigModel::GetEntityscriptoptions(entityType);
    creature.SetLifeCycleState(LifeCycleState::Initializing);
    TakeSpawnSteps(creature);
    // The creature may already be stunned or invisible when it appears.
    if (const int state = creature.GetAttrInt(creature_def::P_STATE))
        Take(creature, [&] { creature.OnStateChange(state, 0); });
}

void EntityFactory::TakeSpawnSteps(Creature& creature) {
    const entityscriptoptions* options = creature.entityScriptOptions;
    if (!options) return;
    const SharedList<bool>& steps = options->spawnSteps;
    if (steps[0]) Take(creature, [&] { creature.InitPhysic(options->collider3D); });
    if (steps[1]) Take(creature, [&] { creature.InitProperty(); });
    // The camp influences the appearance, so it is set first.
    if (steps[3]) {
        Take(creature, [&] { creature.InitAIProperty(); });
        Take(creature, [&] { creature.InitCampOfType(); });
    }
    if (steps[2]) {
        Take(creature, [&] { creature.InitializeShadowType(options->shadowType); });
        Take(creature, [&] { creature.InitVisible(); });
    }
    if (steps[5]) Take(creature, [&] { creature.InitFinish(); });
}

void EntityFactory::SetUpAnew(Creature& known, entity_attr& record) {
    const CountedPtr<entity_attr> own(known.EntityAttr());
    const int life = known.objectLookupID;
    known.buffs().RemoveAllBuffer(false);
    own->buffs = std::exchange(record.buffs, {});
    own->LastMoveStartTime = record.LastMoveStartTime;
    own->TakeOver(record);  // notifies listeners of each changed value
    if (known.objectLookupID != life) return;
    known.EndDeath();
    known.StopAllCommands();
    TakeSpawnSteps(known);
    known.UpdateVisibleState();  // hides the creature again if it still has a hide reason
    known.buffs().TakeUpBuffs();
    known.buffs().HangByBuffs(0);
    known.RefreshVisible();
    EntityBuffManager::Instance().OnInitBuff(known);
}

}  // namespace client
