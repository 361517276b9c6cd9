// Camps, which decide who is friend and who is enemy, set by scripts for whole kinds of entities: by their owners, by
// an attribute that they share with the local player, or by a function. Also chooses whether the client or the scripts
// set the camps of other players.
//
//     -- all of the player's guild are friends, other players enemies
//     Lua.EntityInterface.SetEntityCampValue(5, 0, GUILD, 0, true, neutral, true, enemy)
//
// Functions that compare with the local player do nothing while there is none.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class Creature;

class EntityCamps {
public:
    // ---- camps of players
    // If the flag is set, the client derives their camps from the PK mode; otherwise the scripts set them.
    static void SetHandlePKModeInPlinthFlag(bool flag);
    // Sets the function that is called when the local player's PK mode changes. It returns true if it has updated the
    // camps of the other players itself.
    static void SetOnMainPlayerPKModeChanged(const Delegate<bool(int)>& func);
    static void HandleMainPlayerChangePKModePlinth(int mode, bool updateCampValue);
    // returns the camp that results from the PK mode, or 0 if the entity isn't a player
    static int PKModeControlGetCampType(int objindex, bool setCamp);

    // ---- camps of whole kinds of entities
    // Gives each entity of this kind the camp of its owner. If `customKey` isn't 0, skips entities for which that
    // attribute is 0.
    static void SetEntityCampValueWithOwner(int entityType, int customKey);
    using CampCheck = std::function<bool(Creature* creature)>;
    // Returns a function that checks whether a creature's attribute `attrKey` equals that of `src`. If `src` only has
    // the default value, the function always returns false. Mode 0: signed, 1: unsigned. Returns null for other modes.
    static CampCheck CreateSetEntityCampCheckFunc(Creature& src, int mode, int attrKey, int attrDefaultValue);
    static void SetEntityCampValue(int entityType, int mode, int attrKey, int attrDefaultValue, bool setTrueCampValue,
                                   int trueCampValue, bool setFalseCampValue, int falseCampValue);
    static void SetEntityCampValueWithLuaFunc(int entityType, const std::function<int(int64_t, int)>& ClampValueFunc);

    // ---- pets of other players, which have the camps of their owners. A petType of -1 means all pets.
    static void RefreshAllPetCampValueAndHUD(int entityType, int petType, bool refeshHUD);
    static void RefreshPetCampValueAndHUD(int64_t ownerHandle, int entityType, int petType, bool refeshHUD);
    static void RefreshPetCampValueAndHUD_Impl(Creature& pet, int petType, bool refeshHUD);

    // ---- monsters, whose camps depend on their configuration and the local player's side
    static void SetMonsterCampValue(int objindex);
    static void SetMonsterCampValue();

    // Updates the overhead displays of one or all entities after a change of camps.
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
