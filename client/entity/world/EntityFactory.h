// Creates the creature for a record: an object of the class for its kind, from the pool or a template, which then goes
// through the set-up steps listed in the options of its kind.
//
//     Creature& wolf = EntityFactory::Spawn(record, {}, -1);
//     world.AddEntity(wolf.handle(), wolf);
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityFactory {
public:
    // Creates the creature, binds it to its record and script table and sets it up by the options of its kind, or of
    // the kind given in `options`. It isn't added to the world yet.
    static Creature& Spawn(const CountedPtr<entity_attr>& record, const ScriptTable& table, int teamID,
                           std::optional<int> options = {});
    // Creates the creature without binding it to the record or adding it to the world.
    static Creature& CreateEntity(const entity_attr& record);
    static void InitializeWithEntityOption(Creature& creature, int entityType, int teamID);
    // Sets up a creature anew that is already in the world, because the server has sent its record again. The creature
    // keeps its lookup id, script table and record object. That object takes over the new values; `record` holds the
    // old ones afterwards.
    static void SetUpAnew(Creature& known, entity_attr& record);
    // Adds the creature to the AI team `teamID`, or for -1 to the team that is stored in the creature. Does nothing for
    // lower values.
    static void InitializeTeam(Creature& creature, int teamID);

private:
    static void TakeSpawnSteps(Creature& creature);
    static Creature& Make(const entity_attr& record);
    static Creature& Pooled(int poolID);
    static Creature& OnTemplate(int entityType, const char* className);
};

}  // namespace client
