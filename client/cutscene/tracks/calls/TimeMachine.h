// Clips that control the cut-scene's time: jump to a time, to a marker on the same track or to the end, or pause.
//
//     {"TimeMachineTrack": {"name": "Jumps", "clips": [
//         {"start": 8, "duration": 0.3, "asset": {"TimeMachineClip": {"action": "Marker", "markerLabel": "fight"}}},
//         {"start": 2, "duration": 0.3, "asset": {"TimeMachineClip": {"action": "JumpToMarker", "jumpToMark": "fight",
//             "template": {"conditionCompareAction": "Equal"}}}}]}}
//
// Other clips can set the condition before the jump is reached (CompareEntityTypeClip). If several directors play the
// same cut-scene, each has its own condition.
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "engine/sequencer/CutScene.h"
#include "engine/sequencer/Director.h"

namespace client {

class ConditionBaseBehaviour : public ClipBehaviour {
public:
    ConditionCompareAction conditionCompareAction = ConditionCompareAction::Greater;
    bool condition = false;

    bool ConditionMet() const;
    BOOST_DESCRIBE_CLASS(ConditionBaseBehaviour, (ClipBehaviour), (conditionCompareAction, condition), (), ())
};

class ConditionBaseClip : public ClipAsset {
public:
    // Sets the condition of the clip's jump, for this director's current and later plays.
    virtual void SetConditionClipValue(Director& director, bool value) = 0;
    BOOST_DESCRIBE_CLASS(ConditionBaseClip, (ClipAsset), (), (), ())
};

enum class TimeMachineAction { Marker = 0, JumpToTime = 1, JumpToMarker = 2, JumpToEnd = 3, Pause = 4 };
BOOST_DESCRIBE_ENUM(TimeMachineAction, Marker, JumpToTime, JumpToMarker, JumpToEnd, Pause)

class TimeMachineBehaviour : public ConditionBaseBehaviour {
public:
    TimeMachineAction action = TimeMachineAction::Marker;
    double jumpToTime = 0;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(TimeMachineBehaviour, (ConditionBaseBehaviour), (), (), ())
};

class TimeMachineClip : public ConditionBaseClip {
public:
    TimeMachineBehaviour template_;
    TimeMachineAction action = TimeMachineAction::Marker;
    std::string jumpToMark, markerLabel;
    double jumpToTime = 0;

    void SetConditionClipValue(Director& director, bool value) override;
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(TimeMachineClip, (ConditionBaseClip), (template_, action, jumpToMark, markerLabel, jumpToTime),
                         (), ())

private:
    struct Play {
        // the value from SetConditionClipValue; empty: the template's value is used
        std::optional<bool> condition;
        std::weak_ptr<TimeMachineBehaviour> m_Behaviour;  // the behaviour in the director's latest play
    };
    std::unordered_map<Ref<Director>, Play> plays_;
};

class TimeMachineTrack : public CutSceneTrack {
public:
    // Sets the target time of each jump to a marker. If several markers have the same label, the first one is used.
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(TimeMachineTrack, (CutSceneTrack), (), (), ())
};

class PauseResumePlayableDirectorBehaviour : public ClipBehaviour {
public:
    bool pause = false;  // true: pauses the cut-scene; false: resumes it
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(PauseResumePlayableDirectorBehaviour, (ClipBehaviour), (pause), (), ())
};

class PlayStopPlayableDirectorBehaviour : public ClipBehaviour {
public:
    bool play = false;  // true: plays the cut-scene; false: stops it
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(PlayStopPlayableDirectorBehaviour, (ClipBehaviour), (play), (), ())
};

void RegisterFlowClips();

}  // namespace client
