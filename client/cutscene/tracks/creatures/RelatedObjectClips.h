// Clips that store a creature and its related objects in variables for other clips. They retry in every frame until all
// requested objects exist, and only then set the variables.
//
//     {"GetRelatedObjectClip": {"template": {"variableKeys": ["Creature", "CreatureBodyAnim"],
//                                            "variables": ["boss", "bossMoves"]}}}
#pragma once

#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"
#include "engine/animation/Animator.h"

namespace client {

inline constexpr const char* relatedObjectKeys[] = {"Creature",         "CreatureTr",        "CreatureGo",
                                                    "CreatureAnim",     "CreatureBodyTr",    "CreatureBodyGo",
                                                    "CreatureBodyAnim", "CreatureRendererGo"};

class GetRelatedObjectBehaviour : public CreatureCommonBehaviour {
public:
    bool executeOnAwake = true;      // true: looks for the objects already when the cut-scene is built
    bool isDeleteCreateData = true;  // removes an animator that the clip had to add, at the end of the cut-scene
    // The object with the key `variableKeys[i]` (one of `relatedObjectKeys`) is stored in the variable `variables[i]`.
    // If a key is repeated, only its first variable is set.
    std::vector<std::string> variableKeys, variables;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(GetRelatedObjectBehaviour, (CreatureCommonBehaviour),
                         (executeOnAwake, isDeleteCreateData, variableKeys, variables), (), ())

protected:
    void Publish(ClipNode& node);
    bool isPublished() const { return m_IsPublished; }

private:
    Object* Related(Creature& creature, const std::string& key);

    Ref<Animator> m_AddedAnimator;
    bool m_IsPublished = false;
};

// Finds the creature by its id and type instead of the track's binding. Searches the world, then the despawned
// creatures that are waiting for their removal.
class FindEntityBehaviour : public GetRelatedObjectBehaviour {
public:
    int id = 0;  // the creature's id in the configuration tables; negative: any creature
    eEntityType entityType = TYPE_MONSTER;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override {}
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(FindEntityBehaviour, (GetRelatedObjectBehaviour), (id, entityType), (), ())

private:
    void Find();
};

}  // namespace client
