// Who is whose enemy. A creature's camp lies in the top four bits of its camp value; for each camp stands which others
// are its enemies and friends. It need not be mutual.
//
//     EntityDefines::Init();
//     if (EntityDefines::IsEnemy(player.campValue(), wolf.campValue())) ...
#pragma once

#include "client/Common.h"

namespace client {

class EntityDefines {
public:
    static inline int MainPlayerAndPetCampValue = int(0x80000000), EnemyPlayerCampValue = 0x40000000,
                      NeutralCampValue = 0x20000000, EnemyNPCValue = 0x10000000, CampMaskValue = int(0xF0000000),
                      NeutralOrFriendlyCampValue = int(0xA0000000);

    // The relations of the local player's camp; scripts add those of others.
    static void Init();
    static bool IsEnemy(int Camp1, int Camp2) { return Stands(EntityEnemy, Camp1, Camp2); }
    static bool IsFriendly(int Camp1, int Camp2) { return Stands(EntityFriendly, Camp1, Camp2); }
    static bool IsNeutralOrFriendly(int Camp1, int Camp2) { return Stands(EntityNeutralOrFriendly, Camp1, Camp2); }
    // Mode 0 friendly, 1 neutral or friendly, any other enemy.
    static void SetEntityRelationFlags(int mode, int key, int campValue);

    BOOST_DESCRIBE_CLASS(EntityDefines, (),
                         (MainPlayerAndPetCampValue, EnemyPlayerCampValue, NeutralCampValue, EnemyNPCValue,
                          CampMaskValue, NeutralOrFriendlyCampValue, IsEnemy, IsFriendly, IsNeutralOrFriendly,
                          SetEntityRelationFlags),
                         (), ())

private:
    using Relation = std::unordered_map<int, int>;  // a camp, the camps that stand so to it
    static bool Stands(const Relation& relation, int camp, int other);
    static inline Relation EntityEnemy, EntityFriendly, EntityNeutralOrFriendly;
};

}  // namespace client
