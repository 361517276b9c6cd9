// What it wears and carries, its conditions, and which way it faces.
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct AppearanceOperations : Creature {
    // At once, past the loads that wait.
    static void ChangeBodyComponent(Creature& creature, eBodyParts part, int partID) {
        creature.ChangeBodyPartInternal(part, partID);
    }

    BOOST_DESCRIBE_CLASS(AppearanceOperations, (),
                         (ChangeBody, ChangeWeapon, ChangeWing, ChangeMask, ChangeHead, ChangePelvisid, ChangeForearm,
                          ChangeShenWen, ChangeBodyPart, ChangeBodyComponent, ChangeFabao, ChangeLingZhu,
                          ChangeJingLing, ChangeFlag, ChangeFlagByState, ChangeHalo, ChangeRune, ChangeThrone,
                          ChangeFlowObject),
                         (), ())
};

struct FacingOperations : Creature {
    BOOST_DESCRIBE_CLASS(FacingOperations, (),
                         (SetAbnormalCondition, SetChangeDirOptions, FaceToXZNow, FaceToXZ, FaceToXZNowWithOffset,
                          FaceToXZWithOffset, FaceToEntity, FaceToEntityNow, ChangeDir, (float(float, float))TurnTo),
                         (), ())
};

}  // namespace

void AddAppearanceOperations(script::ClassBinding& binding) {
    AddCreatureOperations<AppearanceOperations>(binding);
    AddCreatureOperations<FacingOperations>(binding);
}

}  // namespace client
