// Creates a creature for the cut-scene, in an entity world of its own. It remains after the cut-scene, until the same
// cut-scene is played again or the clip begins again.
//
//     {"CreateActorClip": {"template": {"parent": {"name": "places/left"}, "mainBodyModelId": 1001,
//         "attachmentPartList": [5], "attachmentIdList": [3], "creatureVariable": "guard", "modelRootActive": true}}}
#pragma once

#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"

namespace client {

class CreateActorBehaviour : public CreatureCommonBehaviour {
public:
    bool executeOnAwake = false;  // creates the creature when the cut-scene is built, not when the clip begins
    ExposedReference<Transform> parent;
    int actorType = TYPE_CLIENT_CREATRUE;
    int mainBodyModelId = 0;
    std::vector<int> attachmentPartList, attachmentIdList;  // parts with their ids; an id below 1 removes the part
    std::string creatureVariable, modelRootVariable;        // the variables that receive the creature and its model
    bool modelRootActive = false;

    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override {
        RemoveEarlier(node.director.get());
        if (executeOnAwake) Make(node);
    }
    void OnEnter(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!executeOnAwake) Make(node);
    }
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CreateActorBehaviour, (CreatureCommonBehaviour),
                         (executeOnAwake, parent, actorType, mainBodyModelId, attachmentPartList, attachmentIdList,
                          creatureVariable, modelRootVariable, modelRootActive),
                         (), ())

private:
    void RemoveEarlier(const Director* director) const;
    void Make(ClipNode& node) const;
    void Dress(Actor& actor) const;
};

}  // namespace client
