// Makes a figure for the cut-scene, in an entity world of its own. It stays below its parent when all is over, until the
// same cut-scene is told again, or comes back to the clip.
//
//     {"CreateActorClip": {"template": {"parent": {"name": "places/left"}, "mainBodyModelId": 1001,
//         "attachmentPartList": [5], "attachmentIdList": [3], "creatureVariable": "guard", "modelRootActive": true}}}
#pragma once

#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"

namespace client {

class CreateActorBehaviour : public CreatureCommonBehaviour {
public:
    bool executeOnAwake = false;  // while the play is built, not when the clip begins
    ExposedReference<Transform> parent;
    int actorType = TYPE_CLIENT_CREATRUE;
    int mainBodyModelId = 0;
    std::vector<int> attachmentPartList, attachmentIdList;  // in pairs; an id below 1 takes the part off
    std::string creatureVariable, modelRootVariable;        // who gets them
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
