#include "client/entity/settings/FlowObjectEntityAttrMapping.h"

#include "client/entity/creature/ICreature.h"
#include "engine/core/Errors.h"
#include "engine/math/Numbers.h"

namespace client {

void FlowObjectEntityAttrMappingData::IntializeOrRefreshFlowObject(ICreature& creature, bool awake, bool swinScene,
                                                                   bool onTrain) const {
    int id = 0;
    if (!hiddenFromPlayer) {
        id = ShiftRight(creature.GetAttrInt(attributeID), std::max(attributeRightShift, 0));
        if (attributeRightMask >= 1) id &= attributeRightMask;
    }
    bool supported = (!awake || supportAwakeState) && (!swinScene || supportSwinScene) && (!onTrain || supportOnTrain);
    ChangeFlowObject(creature, id > 0 && !supported ? 0 : id);
}

void FlowObjectEntityAttrMappingData::ChangeFlowObject(ICreature& creature, int id) const {
    if (loadType < eOutfitParts::FLOW_OBJECT_START_ID)
        creature.ChangeFlowObject(flowObjectType, id, false);
    else
        creature.ChangeLook(eOutfitParts::Part(loadType), id, loadType == eOutfitParts::FLAG);
}

void FlowObjectEntityAttrMapping::Initialize(FlowObjectEntityAttrMapping mapping) {
    for (auto& [kind, items] : mapping.config) {
        std::set<int> loadTypes;
        for (auto& item : items)
            if (!loadTypes.insert(item.loadType).second)
                throw DuplicateKey(
                    fmt::format("entity kind {} has two flow objects of load type {}", kind, item.loadType));
    }
    instance = std::make_unique<FlowObjectEntityAttrMapping>(std::move(mapping));
}

void FlowObjectEntityAttrMapping::LoadOrRefreshFlowObjects(ICreature& creature) const {
    auto found = config.find(creature.entityType());
    if (found == config.end()) return;
    bool awake = creature.isAwakeState(), swinScene = creature.isSwinScene(), onTrain = creature.isOnTrain();
    for (const auto& item : found->second) item.IntializeOrRefreshFlowObject(creature, awake, swinScene, onTrain);
}

bool FlowObjectEntityAttrMapping::ChangeFlowObjects(ICreature& creature, int attributeKey) const {
    auto found = config.find(creature.entityType());
    if (found == config.end()) return false;
    for (const auto& item : found->second) {
        if (item.attributeID != attributeKey) continue;
        item.IntializeOrRefreshFlowObject(creature, creature.isAwakeState(), creature.isSwinScene(),
                                          creature.isOnTrain());
        return true;
    }
    return false;
}

void FlowObjectEntityAttrMapping::SetHiddenFromPlayer(int entityType, const std::vector<int>& loadTypes) {
    auto found = config.find(entityType);
    if (found == config.end()) return;
    for (auto& item : found->second)
        item.hiddenFromPlayer = std::find(loadTypes.begin(), loadTypes.end(), item.loadType) != loadTypes.end();
}

}  // namespace client
