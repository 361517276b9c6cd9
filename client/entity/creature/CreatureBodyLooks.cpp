// Maps each appearance object (`eOutfitParts`) to the module that shows it, and manages the companions that float
// beside a creature or follow it. A new appearance object needs a number in `eOutfitParts` and a case here.
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/looks/HaloModule.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"

namespace client {

// Passes the id to the module that shows the object. Id 0 removes the object, so no module is created for it.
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
            break;  // only a limit: lower numbers mean companions, which ChangeFlowObjectInternal changes
    }
}
void CreatureBody::ChangeFlowObjectInternal(int which, int id) {
    Follow(self(), FlowType(which), id, FlowMode::eFollow, eOutfitParts::FABAO);
}
void CreatureBody::DestroyFlowObjectByType(int which) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->DestroyFlowObjectByType(FlowType(which));
}

// ---- all companions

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
