#include "client/entity/control/PKModeControl.h"

#include "client/entity/control/FindCreature.h"
#include "engine/core/Attempt.h"

namespace client {
namespace {

int NeutralIf(bool spared) {
    return spared ? EntityDefines::NeutralCampValue : EntityDefines::EnemyPlayerCampValue;
}

// Returns the camp of `other`, as seen by `player`. Some modes don't compare the two players and look only at `other`.
int CampOf(ePKMode mode, const Creature& player, const Creature& other) {
    switch (mode) {
        case ePKMode::fpPeaceful:
            return EntityDefines::MainPlayerAndPetCampValue;
        case ePKMode::fpTeam:
            return NeutralIf(EntityDefines::IsSameTeam(player, other));
        case ePKMode::fpGuild:
            return NeutralIf(EntityDefines::IsSameGuild(player, other) || EntityDefines::IsSameTeam(player, other));
        case ePKMode::fpGoodEvil:
            return NeutralIf(!EntityDefines::IsGrayName(other) && !EntityDefines::IsRedName(other));
        case ePKMode::fpPK:
            break;
        case ePKMode::fpServer:
            return NeutralIf(EntityDefines::IsSameServer(player, other));
        case ePKMode::fpStandPoint:
            return NeutralIf(EntityDefines::IsSameStandPoint(player, other));
    }
    return EntityDefines::EnemyPlayerCampValue;
}

bool Compares(ePKMode mode) {
    return mode != ePKMode::fpPeaceful && mode != ePKMode::fpGoodEvil && mode != ePKMode::fpPK;
}

}  // namespace

int PKModeControl::MainPlayerChangePkMode(ePKMode mode) {
    _mainPlayerPKMode = mode;
    bool isDone = false;
    if (onMainPlayerPKModeChanged)
        Attempt("onMainPlayerPKModeChanged", [&] { isDone = onMainPlayerPKModeChanged(int(mode)); });
    if (!isDone) HandleMainPlayerChangePKModePlinth_Impl(mode);
    return EntityDefines::MainPlayerAndPetCampValue;
}

void PKModeControl::HandleMainPlayerChangePKModePlinth(ePKMode mode, bool updateCampValue) {
    _mainPlayerPKMode = mode;
    if (updateCampValue) HandleMainPlayerChangePKModePlinth_Impl(mode);
}

void PKModeControl::HandleMainPlayerChangePKModePlinth_Impl(ePKMode mode) {
    if (mode < ePKMode::fpPeaceful || mode > ePKMode::fpStandPoint) return;
    const Creature* player = EntityManager::MainPlayer();
    if (!player && Compares(mode)) return;
    ForEachOfKind(TYPE_OTHER_PLAYER,
                  [&](Creature& each) { each.SetCampValue(CampOf(mode, player ? *player : each, each)); });
    ForEachOfKind(TYPE_PET, [](Creature& each) {
        // The argument is ignored: the pet takes its owner's camp.
        if (each.petKind() == PET_KIND::ePET) each.SetCampValue(0);
    });
}

void PKModeControl::RefreshPets(const Creature& owner) {
    ForEachOfKind(TYPE_PET, [&](Creature& each) {
        if (each.EntityAttr() && each.EntityAttr()->owner() == owner.handle()) each.SetCampValue(0);
    });
}

int PKModeControl::GetCampType(const Creature& tar) {
    const Creature* player = EntityManager::MainPlayer();
    return player ? GetCampType_PlayerPKMode(*player, tar) : EntityDefines::EnemyPlayerCampValue;
}
int PKModeControl::GetCampType_PlayerPKMode(const Creature& src, const Creature& tar) {
    return CampOf(_mainPlayerPKMode, src, tar);
}

}  // namespace client
