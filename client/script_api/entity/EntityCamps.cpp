#include "client/script_api/entity/EntityCamps.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/world/EntityWorld.h"

namespace client {

// ---- camps of players

void EntityCamps::SetHandlePKModeInPlinthFlag(bool flag) {
    PKModeControl::handlePKModeInPlinth = flag;
}
void EntityCamps::SetOnMainPlayerPKModeChanged(const Delegate<bool(int)>& func) {
    PKModeControl::onMainPlayerPKModeChanged = func;
}
void EntityCamps::HandleMainPlayerChangePKModePlinth(int mode, bool updateCampValue) {
    PKModeControl::HandleMainPlayerChangePKModePlinth(ePKMode(mode), updateCampValue);
}

int EntityCamps::PKModeControlGetCampType(int objindex, bool setCamp) {
    Creature* creature = nullptr;
    if (!Creature::GetObject(objindex, creature) || !dynamic_cast<const actor_attr*>(creature->EntityAttr())) return 0;
    const int camp = PKModeControl::GetCampType(*creature);
    if (setCamp) creature->SetCampValue(camp);
    return camp;
}

// ---- camps of whole kinds of entities

void EntityCamps::SetEntityCampValueWithOwner(int entityType, int customKey) {
    ForEachOfKind(entityType, [&](Creature& each) {
        const int64_t owner = each.GetAttrLong(entity_def::C_OWNER);
        const Creature* found = owner ? FindCreature(owner) : nullptr;
        if (found && (customKey == 0 || each.GetAttrInt(customKey) != 0)) each.SetCampValue(found->campValue());
    });
}

template <class Value>
static EntityCamps::CampCheck SharesValue(Creature& src, Value (Creature::*get)(int) const, int key, Value none) {
    const Value wanted = (src.*get)(key);
    return [=](Creature* creature) { return creature && wanted != none && (creature->*get)(key) == wanted; };
}
EntityCamps::CampCheck EntityCamps::CreateSetEntityCampCheckFunc(Creature& src, int mode, int attrKey,
                                                                 int attrDefaultValue) {
    const int64_t none = attrDefaultValue;
    if (mode == 0) return SharesValue<int64_t>(src, &Creature::GetAttrLong, attrKey, none);
    if (mode == 1) return SharesValue<uint64_t>(src, &Creature::GetAttrULong, attrKey, uint64_t(none));
    return nullptr;
}

void EntityCamps::SetEntityCampValue(int entityType, int mode, int attrKey, int attrDefaultValue, bool setTrueCampValue,
                                     int trueCampValue, bool setFalseCampValue, int falseCampValue) {
    Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    const CampCheck holds = CreateSetEntityCampCheckFunc(*player, mode, attrKey, attrDefaultValue);
    ForEachOfKind(entityType, [&](Creature& each) {
        if (!holds) throw BadArgument(fmt::format("SetEntityCampValue knows no mode {}", mode));
        if (holds(&each)) {
            if (setTrueCampValue) each.SetCampValue(trueCampValue);
        } else if (setFalseCampValue) {
            each.SetCampValue(falseCampValue);
        }
    });
}

// Lets a script function choose the camp of each creature. The function may remove the creature, whose object may then
// be reused.
void EntityCamps::SetEntityCampValueWithLuaFunc(int entityType,
                                                const std::function<int(int64_t, int)>& ClampValueFunc) {
    if (!EntityManager::MainPlayer()) return;
    ForEachOfKind(entityType, [&](Creature& each) {
        const Ref<Creature> creature = &each;
        const int life = each.objectLookupID, camp = ClampValueFunc(each.handle(), each.campValue());
        if (creature && creature->objectLookupID == life) creature->SetCampValue(camp);
    });
}

// ---- camps of pets

void EntityCamps::RefreshPetCampValueAndHUD_Impl(Creature& pet, int petType, bool refeshHUD) {
    if (petType != -1 && petType != int(pet.petKind())) return;
    pet.SetCampValue(0);  // the pet ignores the value and takes its owner's camp
    if (refeshHUD) pet.RefreshHUDCondition();
}
void EntityCamps::RefreshAllPetCampValueAndHUD(int entityType, int petType, bool refeshHUD) {
    ForEachOfKind(entityType, [&](Creature& each) {
        if (IsOfClass(each, "OtherPet")) RefreshPetCampValueAndHUD_Impl(each, petType, refeshHUD);
    });
}
void EntityCamps::RefreshPetCampValueAndHUD(int64_t ownerHandle, int entityType, int petType, bool refeshHUD) {
    ForEachOfKind(entityType, [&](Creature& each) {
        if (IsOfClass(each, "OtherPet") && each.GetAttrLong(entity_def::C_OWNER) == ownerHandle)
            RefreshPetCampValueAndHUD_Impl(each, petType, refeshHUD);
    });
}

// ---- camps of monsters

void EntityCamps::SetMonsterCampValue(int objindex) {
    Creature* creature = nullptr;
    if (!EntityManager::MainPlayer() || !Creature::GetObject(objindex, creature)) return;
    if (auto* monster = dynamic_cast<Monster*>(creature)) monster->SetMonsterCampValue();
}
void EntityCamps::SetMonsterCampValue() {
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    const int side = player->GetAttrInt(creature_def::P_STAND_POINT);
    for (auto& [handle, creature] : TheEntityWorld().entities())
        if (auto* monster = dynamic_cast<Monster*>(creature.get()); monster && EntityDefines::IsMonsterType(*monster))
            monster->SetMonsterCampValue(side);
}

// ---- overhead displays

void EntityCamps::RefreshHUDCondition(int64_t handle) {
    if (Creature* creature = FindCreature(handle)) creature->RefreshHUDCondition();
}
void EntityCamps::RefreshHUDCondition() {
    HUDCanvasConditionConfig::MarkAll();
}

}  // namespace client
