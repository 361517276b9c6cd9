// Objects that follow a creature (a treasure, a spirit, a flag, a halo), each kept in some bits of an attribute.
//
//     FlowObjectEntityAttrMapping::Initialize(ReadJson<FlowObjectEntityAttrMapping>(text));
//     FlowObjectEntityAttrMapping::instance->ChangeFlowObjects(creature, attribute);    // after the attribute changed
#pragma once

#include "client/Common.h"

namespace client {

class ICreature;

struct FlowObjectEntityAttrMappingData {
    // Where it may show.
    bool supportAwakeState = false, supportSwinScene = false, supportOnTrain = false;
    int attributeID = 0;
    int attributeRightShift = 0, attributeRightMask = 0;  // below 1: no shift, all bits
    int loadType = 0;                                     // which look it is, by its number in `eOutfitParts`
    int flowObjectType = 0;
    bool hiddenFromPlayer = false;

    BOOST_DESCRIBE_CLASS(FlowObjectEntityAttrMappingData, (),
                         (supportAwakeState, supportSwinScene, supportOnTrain, attributeID, attributeRightShift,
                          attributeRightMask, loadType, flowObjectType),
                         (), ())

    void IntializeOrRefreshFlowObject(ICreature& creature, bool awake, bool swinScene, bool onTrain) const;
    void ChangeFlowObject(ICreature& creature, int id) const;  // 0 removes it
};

class FlowObjectEntityAttrMapping {
public:
    std::map<int, std::vector<FlowObjectEntityAttrMappingData>> config;  // by entity kind

    static inline std::unique_ptr<FlowObjectEntityAttrMapping> instance;
    // Makes it the shared one. Two items of a kind with the same `loadType` throw.
    static void Initialize(FlowObjectEntityAttrMapping mapping);

    void LoadOrRefreshFlowObjects(ICreature& creature) const;
    // The first item of the creature's kind that the attribute belongs to; false when there is none.
    bool ChangeFlowObjects(ICreature& creature, int attributeKey) const;
    // Of a kind, just these stay hidden. The next refresh shows it.
    void SetHiddenFromPlayer(int entityType, const std::vector<int>& loadTypes);

    BOOST_DESCRIBE_CLASS(FlowObjectEntityAttrMapping, (), (config), (), ())
};

}  // namespace client
