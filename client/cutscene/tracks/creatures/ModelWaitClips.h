// Clips that wait until the models of creatures have loaded. To avoid waiting forever, a creature also counts as loaded
// if it no longer exists or if nothing has been loading for some seconds.
#pragma once

#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"

namespace client {

class ModelWait {
public:
    static constexpr double patience = 3;  // the wait ends when nothing has been loading for this many seconds

    explicit ModelWait(std::shared_ptr<CreaturePtr> creature) : m_Creature(std::move(creature)) {}
    bool IsOver();

private:
    std::shared_ptr<CreaturePtr> m_Creature;
    // real time in seconds since which nothing has been loading; negative: something is loading
    double m_IdleSince = -1;
};

// Waits for several creatures, then activates an object or stops the cut-scene.
class CheckActorLoadFinishBehaviour : public CreatureCommonBehaviour {
public:
    bool finishStopDirector = false;
    ExposedReference<SceneObject> target;
    // names of variables; the clip waits for the creatures in them, including those that are assigned while it waits
    std::vector<std::string> creatureVariables;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishBehaviour, (CreatureCommonBehaviour),
                         (finishStopDirector, target, creatureVariables), (), ())

private:
    void Add(const Variant& value);
    std::vector<ModelWait> creatures;
};

// Repeats the end of the clip until the bound creature's model has loaded, and then jumps to another time.
class CheckActorLoadFinishJumpTimeBehaviour : public CreatureCommonBehaviour {
public:
    double finishLoadJumpToTime = 0;
    double recheckBackTime = 0.5;  // the repeated part begins this many seconds before the end of the clip

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishJumpTimeBehaviour, (CreatureCommonBehaviour),
                         (finishLoadJumpToTime, recheckBackTime), (), ())

private:
    friend class CheckActorLoadFinishJumpTimeClip;
    double m_StartTime = 0, m_EndTime = 0, m_RecheckTime = 0;  // times of the clip within the cut-scene
    std::optional<ModelWait> m_Wait;
};

class CheckActorLoadFinishJumpTimeClip : public CreatureClip<CheckActorLoadFinishJumpTimeBehaviour> {
public:
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishJumpTimeClip, (CreatureClip<CheckActorLoadFinishJumpTimeBehaviour>), (),
                         (), ())
};

}  // namespace client
