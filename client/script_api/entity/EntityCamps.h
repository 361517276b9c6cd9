// Who is whose friend, as scripts decide it: for whole kinds of entities at once, by owner, by an attribute that they
// share with the local player, or by a function; and who decides about other players.
//
//     -- all of the player's guild are friends, other players enemies
//     Lua.EntityInterface.SetEntityCampValue(5, 0, GUILD, 0, true, neutral, true, enemy)
//
// Without a local player those that compare with him do nothing.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class Creature;

class EntityCamps {
public:
    // ---- players. True: the host follows their modes; else that is the scripts' task.
    static void SetHandlePKModeInPlinthFlag(bool flag);
    // Answers true when it has seen to the others.
    static void SetOnMainPlayerPKModeChanged(const Delegate<bool(int)>& func);
    static void HandleMainPlayerChangePKModePlinth(int mode, bool updateCampValue);
    static int PKModeControlGetCampType(int objindex, bool setCamp);  // 0: no player

    // ---- whole kinds
    // Where `customKey` isn't 0, only those whose attribute of that number isn't 0 either.
    static void SetEntityCampValueWithOwner(int entityType, int customKey);
    using CampCheck = std::function<bool(Creature* creature)>;
    // Whether a creature has the same value as `src`, and neither the default. Mode 0: signed, 1: unsigned; none for
    // others.
    static CampCheck CreateSetEntityCampCheckFunc(Creature& src, int mode, int attrKey, int attrDefaultValue);
    static void SetEntityCampValue(int entityType, int mode, int attrKey, int attrDefaultValue, bool setTrueCampValue,
                                   int trueCampValue, bool setFalseCampValue, int falseCampValue);
    static void SetEntityCampValueWithLuaFunc(int entityType, const std::function<int(int64_t, int)>& ClampValueFunc);

    // ---- pets of other players, whose owners' camps are theirs. Type -1: any.
    static void RefreshAllPetCampValueAndHUD(int entityType, int petType, bool refeshHUD);
    static void RefreshPetCampValueAndHUD(int64_t ownerHandle, int entityType, int petType, bool refeshHUD);
    static void RefreshPetCampValueAndHUD_Impl(Creature& pet, int petType, bool refeshHUD);

    // ---- monsters, by their configuration and the local player's side
    static void SetMonsterCampValue(int objindex);
    static void SetMonsterCampValue();

    // The signs of one or all show what fits the new camp.
    static void RefreshHUDCondition(int64_t handle);
    static void RefreshHUDCondition();

    BOOST_DESCRIBE_CLASS(EntityCamps, (),
                         (SetHandlePKModeInPlinthFlag, SetOnMainPlayerPKModeChanged, HandleMainPlayerChangePKModePlinth,
                          PKModeControlGetCampType, SetEntityCampValueWithOwner, CreateSetEntityCampCheckFunc,
                          SetEntityCampValue, SetEntityCampValueWithLuaFunc, RefreshAllPetCampValueAndHUD,
                          RefreshPetCampValueAndHUD, RefreshPetCampValueAndHUD_Impl, (void(int))SetMonsterCampValue,
                          (void())SetMonsterCampValue, (void(int64_t))RefreshHUDCondition, (void())RefreshHUDCondition),
                         (), ())
};

}  // namespace client
