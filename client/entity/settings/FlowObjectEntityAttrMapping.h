// Maps attributes to the objects that accompany a creature (treasure, spirit, flag, halo). Some bits of an attribute
// contain the id of each object.
//
//     FlowObjectEntityAttrMapping::Initialize(ReadJson<FlowObjectEntityAttrMapping>(text));
//     FlowObjectEntityAttrMapping::instance->ChangeFlowObjects(creature, attribute);    // after the attribute changed
#pragma once

#include "client/Common.h"

namespace client {

class ICreature;

struct FlowObjectEntityAttrMappingData {
    // States in which the object is shown.
    bool supportAwakeState = false, supportSwinScene = false, supportOnTrain = false;
    int attributeID = 0;
    int attributeRightShift = 0, attributeRightMask = 0;  // shift or mask below 1: not applied
    int loadType = 0;                                     // a value of `eOutfitParts`
    int flowObjectType = 0;
    bool hiddenFromPlayer = false;

    BOOST_DESCRIBE_CLASS(FlowObjectEntityAttrMappingData, (),
                         (supportAwakeState, supportSwinScene, supportOnTrain, attributeID, attributeRightShift,
                          attributeRightMask, loadType, flowObjectType),
                         (), ())

    void IntializeOrRefreshFlowObject(ICreature& creature, bool awake, bool swinScene, bool onTrain) const;
    // shows the object with this id; 0 removes the current one
    void ChangeFlowObject(ICreature& creature, int id) const;
};

class FlowObjectEntityAttrMapping {
public:
    std::map<int, std::vector<FlowObjectEntityAttrMappingData>> config;  // by kind of entity

    static inline std::unique_ptr<FlowObjectEntityAttrMapping> instance;
    // Sets the shared instance. Throws if a kind has two entries with the same `loadType`.
    static void Initialize(FlowObjectEntityAttrMapping mapping);

    void LoadOrRefreshFlowObjects(ICreature& creature) const;
    // Updates the accompanying object whose id the changed attribute contains. Returns false if the attribute contains
    // no such id for the creature's kind.
    bool ChangeFlowObjects(ICreature& creature, int attributeKey) const;
    // Hides the accompanying objects of these types (eOutfitParts) for a kind of entity, and shows all its others.
    // Takes effect when a creature's objects are next updated.
    void SetHiddenFromPlayer(int entityType, const std::vector<int>& loadTypes);

    BOOST_DESCRIBE_CLASS(FlowObjectEntityAttrMapping, (), (config), (), ())
};

}  // namespace client
