#include "client/entity/hudrules/NamesAndLevels.h"

#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Lists.h"

namespace client {

// ---- players and pets of other sides

static void Rename(Creature& so, const std::string& name) {
    RecordOf(so).set_highpriority_name(name);
    so.RefreshEntityName();
    so.SetHUDName(so.entityName(), false);
}

bool Scene_StandPointCondition::Apply(Creature& so) {
    const Creature* player = EntityManager::MainPlayer();
    if (!Enable || !player || player == &so || !Contains(sceneIds, SceneModel::Instance().currentEnterSceneID()) ||
        EntityDefines::IsSameStandPoint(*player, so) || !so.EntityAttr())
        return false;
    if (so.entityType() == TYPE_PET) {
        Rename(so, otherStandPointPlayerName +
                       CommonConfigModel::GetPetShowName(int(so.petKind()), so.GetAttrInt(entity_def::P_MODELID)));
        if (enableChangePetNameColor) so.sign().SetNameColor(otherStandPointPetNameColor);
        return true;
    }
    if (so.entityType() != TYPE_OTHER_PLAYER) return false;
    Rename(so, otherStandPointPlayerName);
    if (enableChangePlayerNameColor) so.sign().SetNameColor(otherStandPointPlayerNameColor);
    return true;
}

bool Name_RestoreCondition::Apply(Creature& so) {
    if (!Enable) return false;
    if (!dynamic_cast<OtherPlayer*>(&so) || !so.EntityAttr()) return true;
    if (!RecordOf(so).highpriority_name().empty())
        Rename(so, "");
    else
        so.SetHUDName(so.entityName(), false);
    return true;
}

}  // namespace client
