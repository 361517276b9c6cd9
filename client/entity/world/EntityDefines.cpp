#include "client/entity/world/EntityDefines.h"

#include "client/entity/settings/EntityCommonConfig.h"

namespace client {

void EntityDefines::Init() {
    EntityEnemy[MainPlayerAndPetCampValue] = EnemyPlayerCampValue | EnemyNPCValue;
    EntityFriendly[MainPlayerAndPetCampValue] = MainPlayerAndPetCampValue;
    EntityNeutralOrFriendly[MainPlayerAndPetCampValue] = NeutralOrFriendlyCampValue;
}

EntityCommonConfig& EntityDefines::entityCommonConfig() {
    static auto& common = *new EntityCommonConfig;
    return common;
}

void EntityDefines::SetEntityRelationFlags(int mode, int key, int campValue) {
    Relation& relation = mode == 0 ? EntityFriendly : mode == 1 ? EntityNeutralOrFriendly : EntityEnemy;
    relation[key] = campValue;
}

bool EntityDefines::Stands(const Relation& relation, int camp, int other) {
    auto found = relation.find(camp & CampMaskValue);
    return found != relation.end() && (found->second & other) != 0;
}

}  // namespace client
