// Makes the creature for a record: an object of its kind's class, from the pool or its template, and then the steps
// that its kind's options ask for.
//
//     Creature& wolf = EntityFactory::Spawn(record, {}, -1);
//     world.AddEntity(wolf.handle(), wolf);
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityFactory {
public:
    // Bound to its record and its script table, and set up by its kind's options, but not in the world yet.
    // The options may be those of another kind.
    static Creature& Spawn(const CountedPtr<entity_attr>& record, const ScriptTable& table, int teamID,
                           std::optional<int> options = {});
    // Neither bound to the record yet nor in the world.
    static Creature& CreateEntity(const entity_attr& record);
    static void InitializeWithEntityOption(Creature& creature, int entityType, int teamID);
    // Somebody who is here already, as the server announces him now: like a newcomer, but with the number, the scripts
    // and the record that he has. Whoever holds the record has the new values; their old ones are in `record` then.
    static void SetUpAnew(Creature& known, entity_attr& record);
    // -1: the team that it has; others below 0: none.
    static void InitializeTeam(Creature& creature, int teamID);

private:
    static void TakeSpawnSteps(Creature& creature);
    static Creature& Make(const entity_attr& record);
    static Creature& Pooled(int poolID);
    static Creature& OnTemplate(int entityType, const char* className);
};

}  // namespace client
