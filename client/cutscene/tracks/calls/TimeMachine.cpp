// Jumps and pauses of a cut-scene.
#include "client/cutscene/tracks/calls/TimeMachine.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "engine/core/Log.h"
#include "engine/sequencer/CutSceneGraph.h"

namespace client {

// Returns whether the jump's condition is met. For NotEqual, the clip that writes the condition has already negated it.
bool ConditionBaseBehaviour::ConditionMet() const {
    switch (conditionCompareAction) {
        case ConditionCompareAction::Equal:
        case ConditionCompareAction::NotEqual:
            return condition;
        case ConditionCompareAction::Always:
            return true;
        // An unlisted comparison counts as not met, so the clip does nothing.
        default:
            return false;
    }
}

void TimeMachineBehaviour::OnEnter(ClipNode& node, const CutSceneFrame& frame, Object*) {
    Director* director = node.director.get();
    // Markers only supply a position for other clips and do nothing when reached. The condition
    // applies to pauses as well as to jumps.
    if (!director || action == TimeMachineAction::Marker || !TimelineUtility::IsPlayEvent(frame) || !ConditionMet())
        return;
    if (action == TimeMachineAction::Pause) return director->Pause();
    // Jumps to a marker use jumpToTime too: CreateTrackMixer has already written the marker's
    // start into the clip.
    director->SetTime(action == TimeMachineAction::JumpToEnd ? director->duration() : jumpToTime);
}

std::shared_ptr<ClipBehaviour> TimeMachineClip::CreateBehaviour(CutSceneGraph& graph) {
    // Plays are kept per director, because several directors can use the same clip. Entries whose
    // director is gone are dropped here, so the map doesn't keep growing.
    std::erase_if(plays_, [](const auto& each) { return !each.first; });
    Play& play = plays_[graph.director()];
    auto behaviour = std::make_shared<TimeMachineBehaviour>(template_);
    behaviour->action = action;
    behaviour->jumpToTime = jumpToTime;
    // A condition that was set for this director before the behaviour existed takes precedence
    // over the template's value.
    behaviour->condition = play.condition.value_or(template_.condition);
    // Held weakly, so the clip doesn't keep a finished behaviour alive.
    play.m_Behaviour = behaviour;
    return behaviour;
}

void TimeMachineClip::SetConditionClipValue(Director& director, bool value) {
    Play& play = plays_[&director];
    // Stored as well as passed on, so that the order doesn't matter: a value set early is picked
    // up by CreateBehaviour, and one set during the play reaches the running behaviour. The stored
    // value also applies when the graph is built again for this director.
    play.condition = value;
    if (auto behaviour = play.m_Behaviour.lock()) behaviour->condition = value;
}

std::shared_ptr<ClipBehaviour> TimeMachineTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    // If a label occurs twice, the first clip in the list wins, because emplace keeps the existing
    // entry. With "Hit" at 2 and then at 5, a jump to "Hit" goes to 2.
    std::map<std::string, double> markers;
    for (const CutSceneClip& each : clips)
        if (auto* clip = dynamic_cast<TimeMachineClip*>(each.asset.get());
            clip && clip->action == TimeMachineAction::Marker)
            markers.emplace(clip->markerLabel, each.start);
    // A second pass, so that a jump can lead to a marker that comes later in the list. It must run
    // before CreateBehaviour copies jumpToTime into the behaviour.
    for (const CutSceneClip& each : clips) {
        auto* clip = dynamic_cast<TimeMachineClip*>(each.asset.get());
        if (!clip || clip->action != TimeMachineAction::JumpToMarker) continue;
        // An unknown label is logged and leaves jumpToTime as it was.
        if (auto marker = markers.find(clip->jumpToMark); marker != markers.end())
            clip->jumpToTime = marker->second;
        else
            LogError("没有找到要跳转的标志:{}", clip->jumpToMark);
    }
    return nullptr;
}

void PauseResumePlayableDirectorBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    // Unlike the pause of a TimeMachineClip, this depends neither on a condition nor on the kind
    // of frame.
    if (node.director) pause ? node.director->Pause() : node.director->Resume();
}
void PlayStopPlayableDirectorBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    if (node.director) play ? node.director->Play() : node.director->Stop();
}

void RegisterFlowClips() {
    Register<TimeMachineTrack>("TimeTrack.TimeMachineTrack");
    Register<TimeMachineClip>("TimeMachineClip");
    Register<PlayableDirectorTrack>("PlayableDirectorTrack");
    Register<ClipOf<PauseResumePlayableDirectorBehaviour>>("PauseResumePlayableDirectorClip");
    Register<ClipOf<PlayStopPlayableDirectorBehaviour>>("PlayStopPlayableDirectorClip");
}

}  // namespace client
