#include "client/cutscene/TimelineUtility.h"

#include "client/cutscene/TimelineVariables.h"
#include "client/frame/log/WarnOnce.h"
#include "engine/core/Log.h"

namespace client {

static CutSceneVariables* VariablesOf(Director* director, const std::string& name) {
    return director && !name.empty() ? director->variables() : nullptr;
}

void TimelineUtility::SetTimelineVariable(Director* director, const std::string& name, const Variant& value) {
    if (CutSceneVariables* variables = VariablesOf(director, name)) variables->SetVariable(name, value);
}

void TimelineUtility::SetTimelineVariable(Director* director, const Values& values) {
    const Ref<Director> alive = director;  // a listener may destroy the director
    for (const auto& [name, value] : values) SetTimelineVariable(alive.get(), name, value);
}

void TimelineUtility::SetTimelineVariableAction(Director* director, const std::string& name,
                                                Delegate<void(const Variant&)> callback) {
    if (CutSceneVariables* variables = VariablesOf(director, name)) variables->WatchVariable(name, std::move(callback));
}

bool TimelineUtility::TryGetTimelineVariable(Director* director, const std::string& name, Variant& value) {
    CutSceneVariables* variables = VariablesOf(director, name);
    const Variant* found = variables ? variables->FindVariable(name) : nullptr;
    value = found ? *found : Variant();
    return found;
}

static void WarnNoTrack(const Director& director, const std::string& trackName) {
    WarnOnce("the cut-scene \"{}\" has no track \"{}\"", director.name(), trackName);
}

void TimelineUtility::SetPlayableDirectorBinding(Director* director, const std::string& trackName,
                                                 const Variant& value) {
    if (!director || !director->asset()) return;
    const Variant lasting = TimelineVariables::Lasting(value);
    bool isBound = false;
    for (CutSceneTrack* track : director->asset()->outputs()) {
        if (track->name() != trackName) continue;
        director->SetBinding(*track, lasting);
        isBound = true;
    }
    if (!isBound) WarnNoTrack(*director, trackName);
}

CutSceneTrack* TimelineUtility::TryGetTrack(Director* director, const std::string& trackName) {
    if (!director || !director->asset()) return nullptr;
    for (CutSceneTrack* track : director->asset()->outputs())
        if (track->name() == trackName) return track;
    return nullptr;
}

void TimelineUtility::SetTrackMutedState(Director* director, const std::string& trackName, bool muted) {
    if (CutSceneTrack* track = TryGetTrack(director, trackName))
        track->muted = muted;
    else if (director)
        WarnNoTrack(*director, trackName);
}

const CutSceneClip* TimelineUtility::GetTimelineClip(const CutSceneGraph& graph, const ClipAsset& clip) {
    if (!graph.asset()) return nullptr;
    for (CutSceneTrack* track : graph.asset()->outputs())
        for (const CutSceneClip& each : track->clips)
            if (each.asset.get() == &clip) return &each;
    return nullptr;
}

Quat TimelineUtility::NormalizeQuaternion(const Quat& q) {
    const float length = QuaternionMagnitude(q);
    if (length > 0) return ScaleQuaternion(q, 1 / length);
    LogWarning("不能标准化identity(0,0,0,0)值");
    return Quat::identity;
}

}  // namespace client
