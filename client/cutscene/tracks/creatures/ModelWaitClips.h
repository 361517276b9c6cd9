// Clips that wait until models are loaded. Nobody is kept waiting for one that can't come: a creature that has gone, or
// for which nothing has been on its way for some seconds, counts as there.
#pragma once

#include "client/cutscene/tracks/creatures/CreatureCommonClip.h"

namespace client {

class ModelWait {
public:
    static constexpr double patience = 3;  // seconds

    explicit ModelWait(std::shared_ptr<CreaturePtr> creature) : m_Creature(std::move(creature)) {}
    bool IsOver();

private:
    std::shared_ptr<CreaturePtr> m_Creature;
    double m_IdleSince = -1;  // real time; below 0: something loads
};

// Waits for several; then it switches an object on, or ends the cut-scene.
class CheckActorLoadFinishBehaviour : public CreatureCommonBehaviour {
public:
    bool finishStopDirector = false;
    ExposedReference<SceneObject> target;
    std::vector<std::string> creatureVariables;  // who is stored there, now and later

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishBehaviour, (CreatureCommonBehaviour),
                         (finishStopDirector, target, creatureVariables), (), ())

private:
    void Add(const Variant& value);
    std::vector<ModelWait> creatures;
};

// Repeats the end of the clip until the bound creature's model is there, and jumps on then.
class CheckActorLoadFinishJumpTimeBehaviour : public CreatureCommonBehaviour {
public:
    double finishLoadJumpToTime = 0;
    double recheckBackTime = 0.5;  // how much of it

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishJumpTimeBehaviour, (CreatureCommonBehaviour),
                         (finishLoadJumpToTime, recheckBackTime), (), ())

private:
    friend class CheckActorLoadFinishJumpTimeClip;
    double m_StartTime = 0, m_EndTime = 0, m_RecheckTime = 0;  // of the clip, in the cut-scene
    std::optional<ModelWait> m_Wait;
};

class CheckActorLoadFinishJumpTimeClip : public CreatureClip<CheckActorLoadFinishJumpTimeBehaviour> {
public:
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(CheckActorLoadFinishJumpTimeClip, (CreatureClip<CheckActorLoadFinishJumpTimeBehaviour>), (),
                         (), ())
};

}  // namespace client
