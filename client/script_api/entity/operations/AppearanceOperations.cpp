// Operations for a creature's outfit, abnormal conditions and direction.
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"

namespace client {
namespace {

struct AppearanceOperations : Creature {
    // Changes a body part immediately, ahead of the changes that are queued.
    static void ChangeBodyComponent(Creature& creature, eBodyParts part, int partID) {
        creature.ChangeBodyPartInternal(part, partID);
    }
    static void ChangeFabao(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::FABAO, id); }
    static void ChangeLingZhu(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::LINGZHU, id); }
    static void ChangeJingLing(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::JINGLING, id); }
    static void ChangeHalo(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::HALO, id); }
    static void ChangeRune(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::RUNE, id); }
    static void ChangeThrone(Creature& creature, int id) { creature.ChangeLook(eOutfitParts::THRONE, id); }
    static void ChangeFlag(Creature& creature, int id, bool changeImmediate) {
        creature.ChangeLook(eOutfitParts::FLAG, id, changeImmediate);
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
