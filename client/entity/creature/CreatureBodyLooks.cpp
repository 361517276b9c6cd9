// Which module shows which look of a creature, and what floats beside it or runs after it. A new look gets its number in
// `eOutfitParts` and its line here.
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/looks/HaloModule.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"

namespace client {

// Who never wore one has nothing to take off.
template <class Module>
static void Wear(Creature& creature, int id) {
    if (id != 0 || creature.FindModule<Module>()) creature.Module<Module>()->SetModel(id);
}
static void Follow(Creature& creature, FlowType which, int id, FlowMode mode, eOutfitParts::Part look) {
    if (id == 0) return creature.DestroyFlowObjectByType(int(which));
    creature.flowObjectModule()->ChangeFlowObject(which, id, mode, look);
}

void CreatureBody::ChangeLookInternal(eOutfitParts::Part look, int id) {
    switch (look) {
        case eOutfitParts::HALO:
            return Wear<HaloModule>(self(), id);
        case eOutfitParts::RUNE:
            return Wear<RuneModule>(self(), id);
        case eOutfitParts::THRONE:
            return Wear<ThroneModule>(self(), id);
        case eOutfitParts::FABAO:
            return Follow(self(), FlowType::FaBao, id, FlowMode::eFollow, look);
        case eOutfitParts::JINGLING:
            return Follow(self(), FlowType::JingLing, id, FlowMode::eRotateAround, look);
        case eOutfitParts::LINGZHU:
            return Follow(self(), FlowType::LingZhu, id, FlowMode::eRotateAround, look);
        case eOutfitParts::FLAG:
            if (id == 0) return DestroyFlowObjectByType(int(FlowType::Flag));
            return flowObjectModule()->ChangeFlagObject(stateFlagID, FlowMode::eFollowAndRotate);
        case eOutfitParts::FLOW_OBJECT_START_ID:
            break;  // those are known by their kind, as below
    }
}
void CreatureBody::ChangeFlowObjectInternal(int which, int id) {
    Follow(self(), FlowType(which), id, FlowMode::eFollow, eOutfitParts::FABAO);
}
void CreatureBody::DestroyFlowObjectByType(int which) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->DestroyFlowObjectByType(FlowType(which));
}

// ---- all of them

void CreatureBody::RefreshFlowObjects() {
    if (FlowObjectEntityAttrMapping::instance) FlowObjectEntityAttrMapping::instance->LoadOrRefreshFlowObjects(*this);
}
void CreatureBody::SetFlowEnabled(bool isActive) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetFlowEnabled(isActive);
}
void CreatureBody::SetFlowEnabledWithType(bool isActive, int flowType) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>())
        flow->SetFlowEnabledWithType(isActive, FlowType(flowType));
}
void CreatureBody::SetFlowObjectChat(int which, const std::string& str) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetChat(FlowType(which), str);
}
void CreatureBody::SetFlowObjectChatDialogue(int which, const std::string& str, float time) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetChatDialogue(FlowType(which), str, time);
}

}  // namespace client
