// Functions for a cut-scene as a whole: access to its variables, tracks and clips by name.
//
//     TimelineUtility::SetTimelineVariable(node.director.get(), "boss", &golem);
//     for (TimeMachineClip* jump : TimelineUtility::GetClipsOnTrack<TimeMachineClip>(director, "Jumps", "")) ...
//
// Without a director, or without `TimelineVariables` on the director's object or a parent, nothing happens and nothing
// is found.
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
    // Registers a callback that is called after each assignment to the variable.
    static void SetTimelineVariableAction(Director* director, const std::string& name,
                                          Delegate<void(const Variant&)> callback);
    // Gets the value of a variable. Returns whether the variable exists, even if its value is nil.
    static bool TryGetTimelineVariable(Director* director, const std::string& name, Variant& value);
    // Gets the component of type T that the variable contains, or that belongs to the object in the variable.
    template <class T>
    static bool TryGetTimelineComponentVariable(Director* director, const std::string& name, T*& component) {
        Variant value;
        component = TryGetTimelineVariable(director, name, value) ? ComponentIn<T>(ObjectIn(value)) : nullptr;
        return component;
    }

    // Binds the value to all tracks with this name.
    static void SetPlayableDirectorBinding(Director* director, const std::string& trackName, const Variant& value);
    // Returns the first track with this name, or null.
    static CutSceneTrack* TryGetTrack(Director* director, const std::string& trackName);
    static void SetTrackMutedState(Director* director, const std::string& trackName, bool muted);

    // Returns the clips of this type in the order of the tracks. An empty clip name returns all of them.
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
    // Returns the track's entry for this clip, or null if the cut-scene doesn't contain it.
    static const CutSceneClip* GetTimelineClip(const CutSceneGraph& graph, const ClipAsset& clip);

    // Returns whether clips that act once, when they begin, should act in this frame. They shouldn't if no time has
    // passed since the last frame and their weight is 0.
    static bool IsPlayEvent(const CutSceneFrame& frame) { return frame.first || frame.step > 0 || frame.weight > 0; }

    // Add and scale rotations for weighted sums. The results are no unit quaternions.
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
