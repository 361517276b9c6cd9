// Lets Lua scripts control cut-scenes, by the tag of their `TimelineBehaviour` or by the path of their object.
//
//     TimelineManager.SetInvokeLuaMethodAction(function(isSelf, table, name, ...) ... end)     -- before the first map
//     TimelineManager.SetGenericBinding("BossArrives", "Boss", golem)
//     TimelineManager.StartWithTag("BossArrives")
//
// Calls for cut-scenes that don't exist are ignored.
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptHandle.h"
#include "engine/sequencer/Director.h"

namespace client {

class TimelineBehaviour;

class TimelineManager {
public:
    static void Start(SceneObject* playableDirector);
    static void StartWithTag(const std::string& tag);
    static void StartWithPath(const std::string& path);
    static void Pause(const std::string& tag);
    static void PauseWithPath(const std::string& path);
    static void Resume(const std::string& tag);
    static void ResumeWithPath(const std::string& path);
    static void Stop(const std::string& tag);
    static void StopWithPath(const std::string& path);
    static void SetTime(const std::string& tag, float time);
    static void SetTimeWithPath(const std::string& path, float time);
    static double GetDuration(const std::string& tag);  // seconds; -1 if the cut-scene doesn't exist
    static double GetDurationWithPath(const std::string& path);
    static bool HasEnded(const std::string& tag);  // also true if the cut-scene doesn't exist; false while it is paused

    // Binds the value to all tracks with this name.
    static void SetGenericBinding(const std::string& tag, const std::string& trackName, Object* value);
    static void SetGenericBindingWithPath(const std::string& path, const std::string& trackName, Object* value);
    static void SetReferenceValue(const std::string& tag, const std::string& referenceName, Object* value);
    static void SetReferenceValueWithPath(const std::string& path, const std::string& referenceName, Object* value);
    // Sets the callback of the first `InvokeLuaActionClip` with this name. Takes effect the next time the cut-scene is
    // played.
    using ClipAction = Delegate<void(const std::string& argument)>;
    static void SetClipAction(const std::string& tag, const std::string& trackName, const std::string& clipName,
                              const ClipAction& callback);
    static void SetSetClipActionWithPath(const std::string& path, const std::string& trackName,
                                         const std::string& clipName, const ClipAction& callback);
    static void SetTrackMuted(const std::string& tag, const std::string& trackName, bool muted);

    static void SetChildActive(const std::string& tag, int index, bool active);
    static void SetChildText(const std::string& tag, int index, const std::string& text);
    static void SetAudioSoundVolume(float volume);

    // Sets the function through which clips and action graphs call Lua: (isSelf, table, name, arguments...).
    static void SetInvokeLuaMethodAction(const ScriptFunction& action) { m_InvokeLuaMethodAction = action; }
    static const ScriptFunction& invokeLuaMethodAction() { return m_InvokeLuaMethodAction; }
    // Calls a Lua function. `arguments` contains the names of its table and of the function, then the function's own
    // arguments. Used by action graphs.
    static void InvokeLuaMethod(bool isSendSelf, const std::vector<std::string>& arguments);

    // Makes a cut-scene available by its tag. If several have the same tag, the latest one is used.
    static void Add(TimelineBehaviour& behaviour);

    BOOST_DESCRIBE_CLASS(TimelineManager, (),
                         (Start, StartWithTag, StartWithPath, Pause, PauseWithPath, Resume, ResumeWithPath, Stop,
                          StopWithPath, SetTime, SetTimeWithPath, GetDuration, GetDurationWithPath, HasEnded,
                          SetGenericBinding, SetGenericBindingWithPath, SetReferenceValue, SetReferenceValueWithPath,
                          SetClipAction, SetSetClipActionWithPath, SetTrackMuted, SetChildActive, SetChildText,
                          SetAudioSoundVolume, SetInvokeLuaMethodAction),
                         (), ())

private:
    static Director* Find(const std::string& tag);
    static Director* FindWithPath(const std::string& path);

    static inline ScriptFunction m_InvokeLuaMethodAction;
    static inline std::map<std::string, std::vector<Ref<TimelineBehaviour>>> m_PlayingPlayableDirectorDict;
};

}  // namespace client
