// Clips that hand a creature, and what belongs to it, to others by variables: all that are asked for, or none. They try
// again each frame until everything is there.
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
    bool executeOnAwake = true;      // tries first while the play is built
    bool isDeleteCreateData = true;  // an animator that it had to add goes with the cut-scene
    // By index: some of `relatedObjectKeys`; the first of equal ones counts.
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

// Looks for the creature itself: one of the world, or one that waits there for its removal.
class FindEntityBehaviour : public GetRelatedObjectBehaviour {
public:
    int id = 0;  // of its configuration; below 0: any
    eEntityType entityType = TYPE_MONSTER;

    void OnCreate(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override {}
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(FindEntityBehaviour, (GetRelatedObjectBehaviour), (id, entityType), (), ())

private:
    void Find();
};

}  // namespace client
