// What clips and scripts do with a cut-scene as a whole: its variables, its tracks by name, its clips.
//
//     TimelineUtility::SetTimelineVariable(node.director.get(), "boss", &golem);
//     for (TimeMachineClip* jump : TimelineUtility::GetClipsOnTrack<TimeMachineClip>(director, "Jumps", "")) ...
//
// Without a director, or without `TimelineVariables` on it or above, nothing happens and nothing is found.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/Director.h"

namespace client {

class TimelineUtility {
public:
    using Values = std::vector<std::pair<std::string, Variant>>;

    static void SetTimelineVariable(Director* director, const std::string& name, const Variant& value);
    static void SetTimelineVariable(Director* director, const Values& values);
    // After each store.
    static void SetTimelineVariableAction(Director* director, const std::string& name,
                                          Delegate<void(const Variant&)> callback);
    // True for a stored nil, too.
    static bool TryGetTimelineVariable(Director* director, const std::string& name, Variant& value);
    // The value itself, or the component of the object that it is.
    template <class T>
    static bool TryGetTimelineComponentVariable(Director* director, const std::string& name, T*& component) {
        Variant value;
        component = TryGetTimelineVariable(director, name, value) ? ComponentIn<T>(ObjectIn(value)) : nullptr;
        return component;
    }

    // To every track of that name.
    static void SetPlayableDirectorBinding(Director* director, const std::string& trackName, const Variant& value);
    static CutSceneTrack* TryGetTrack(Director* director, const std::string& trackName);  // the first
    static void SetTrackMutedState(Director* director, const std::string& trackName, bool muted);

    // In the order of tracks, then of clips. Without a clip's name all of that kind.
    template <class Clip>
    static std::vector<Clip*> GetClipsOnTrack(Director* director, const std::string& trackName,
                                              const std::string& clipName) {
        std::vector<Clip*> clips;
        if (!director || !director->asset()) return clips;
        for (CutSceneTrack* track : director->asset()->outputs()) {
            if (track->name() != trackName) continue;
            for (const CutSceneClip& each : track->clips) {
                auto* clip = dynamic_cast<Clip*>(each.asset.get());
                if (clip && (clipName.empty() || each.displayName == clipName)) clips.push_back(clip);
            }
        }
        return clips;
    }
    // Where that clip stands; none when it doesn't.
    static const CutSceneClip* GetTimelineClip(const CutSceneGraph& graph, const ClipAsset& clip);

    // For clips that act once, as they begin: false when nothing of the clip is seen.
    static bool IsPlayEvent(const CutSceneFrame& frame) { return frame.first || frame.step > 0 || frame.weight > 0; }

    // Sums of rotations, which don't stay of length 1.
    static Quat AddQuaternions(const Quat& a, const Quat& b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    static Quat ScaleQuaternion(const Quat& q, float factor) {
        return {q.x * factor, q.y * factor, q.z * factor, q.w * factor};
    }
    static float QuaternionMagnitude(const Quat& q) { return std::sqrt(Dot(q, q)); }
    static Quat NormalizeQuaternion(const Quat& q);

private:
    template <class T>
    static T* ComponentIn(Object* object) {
        if (auto* component = dynamic_cast<T*>(object)) return component;
        auto* owner = dynamic_cast<SceneObject*>(object);
        return owner ? owner->GetComponent<T>() : nullptr;
    }
};

}  // namespace client
