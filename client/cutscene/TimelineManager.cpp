/*
 * Passes calls from Lua on to the director of a cut-scene. The director is found either by tag, in
 * a map that each TimelineBehaviour enters when it awakes, or by path, with a search of the scene.
 * A cut-scene can therefore be reached by its tag only after it has awoken. Most calls then go
 * through Tell or a similar helper that does nothing without a director. The map and the Lua
 * function for InvokeLuaMethod are static, so they are shared by all cut-scenes and outlive them.
 */
#include "client/cutscene/TimelineManager.h"

#include "client/cutscene/TimelineBehaviour.h"
#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/calls/InvokeLuaClips.h"
#include "client/frame/log/WarnOnce.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/lua/ScriptCall.h"
#include "engine/sequencer/AudioTrack.h"

namespace client {

// ---- finding a cut-scene

void TimelineManager::Add(TimelineBehaviour& behaviour) {
    std::vector<Ref<TimelineBehaviour>>& all = m_PlayingPlayableDirectorDict[behaviour.tag];
    // Behaviours don't remove themselves when they are destroyed, so dead references are cleared
    // here and in Find. The list is filed under the tag of this moment; changing the tag later
    // doesn't move the behaviour.
    RemoveDead(all);
    all.emplace_back(&behaviour);
}

Director* TimelineManager::Find(const std::string& tag) {
    // Uses find instead of the index operator, so that asking for an unknown tag doesn't add an
    // empty list.
    const auto found = m_PlayingPlayableDirectorDict.find(tag);
    if (found == m_PlayingPlayableDirectorDict.end()) return nullptr;
    RemoveDead(found->second);
    // The latest behaviour wins. Once it is destroyed, an earlier one with the same tag that still
    // exists is used again.
    return found->second.empty() ? nullptr : found->second.back()->GetComponent<Director>();
}
Director* TimelineManager::FindWithPath(const std::string& path) {
    SceneObject* object = path.empty() ? nullptr : SceneObject::Find(path);
    // The path may also name a parent of the object that has the director.
    return object ? object->GetComponentInChildren<Director>() : nullptr;
}

// ---- playing

template <class... P, class... A>
static void Tell(Director* director, void (Director::*operation)(P...), const A&... arguments) {
    // The parameter types and the argument types are deduced separately, so they needn't be
    // identical; arguments are converted in the call as usual.
    if (director) (director->*operation)(arguments...);
}

void TimelineManager::Start(SceneObject* playableDirector) {
    // Looks only at the object itself, unlike FindWithPath, which also searches below it.
    Tell(playableDirector ? playableDirector->GetComponent<Director>() : nullptr, &Director::Play);
}
void TimelineManager::StartWithTag(const std::string& tag) {
    Director* director = Find(tag);
    // Only starting a cut-scene warns about a missing one. Pause, Stop and the others ignore it
    // silently, so scripts can call them without checking first.
    if (!director) WarnOnce("no cut-scene is tagged \"{}\"", tag);
    Tell(director, &Director::Play);
}
void TimelineManager::StartWithPath(const std::string& path) {
    Director* director = FindWithPath(path);
    if (!director) WarnOnce("there is no cut-scene at \"{}\"", path);
    Tell(director, &Director::Play);
}
void TimelineManager::Pause(const std::string& tag) {
    Tell(Find(tag), &Director::Pause);
}
void TimelineManager::PauseWithPath(const std::string& path) {
    Tell(FindWithPath(path), &Director::Pause);
}
void TimelineManager::Resume(const std::string& tag) {
    Tell(Find(tag), &Director::Resume);
}
void TimelineManager::ResumeWithPath(const std::string& path) {
    Tell(FindWithPath(path), &Director::Resume);
}
void TimelineManager::Stop(const std::string& tag) {
    Tell(Find(tag), &Director::Stop);
}
void TimelineManager::StopWithPath(const std::string& path) {
    Tell(FindWithPath(path), &Director::Stop);
}
void TimelineManager::SetTime(const std::string& tag, float time) {
    Tell(Find(tag), &Director::SetTime, time);
}
void TimelineManager::SetTimeWithPath(const std::string& path, float time) {
    Tell(FindWithPath(path), &Director::SetTime, time);
}

static double Duration(const Director* director) {
    return director ? director->duration() : -1;
}
double TimelineManager::GetDuration(const std::string& tag) {
    return Duration(Find(tag));
}
double TimelineManager::GetDurationWithPath(const std::string& path) {
    return Duration(FindWithPath(path));
}
bool TimelineManager::HasEnded(const std::string& tag) {
    const Director* director = Find(tag);
    // A missing cut-scene counts as ended, so a script that waits for the end of one that was
    // destroyed doesn't wait forever.
    return !director || director->hasEnded();
}

// ---- bindings and references

void TimelineManager::SetGenericBinding(const std::string& tag, const std::string& trackName, Object* value) {
    TimelineUtility::SetPlayableDirectorBinding(Find(tag), trackName, value);
}
void TimelineManager::SetGenericBindingWithPath(const std::string& path, const std::string& trackName, Object* value) {
    TimelineUtility::SetPlayableDirectorBinding(FindWithPath(path), trackName, value);
}

void TimelineManager::SetReferenceValue(const std::string& tag, const std::string& referenceName, Object* value) {
    Tell(Find(tag), &Director::SetReferenceValue, referenceName, value);
}
void TimelineManager::SetReferenceValueWithPath(const std::string& path, const std::string& referenceName,
                                                Object* value) {
    Tell(FindWithPath(path), &Director::SetReferenceValue, referenceName, value);
}

static void SetClipActionImp(Director* director, const std::string& trackName, const std::string& clipName,
                             const TimelineManager::ClipAction& callback) {
    const auto clips = TimelineUtility::GetClipsOnTrack<InvokeLuaActionClip>(director, trackName, clipName);
    // Sets the callback on the clip's template, not on a running copy, which is why it has no
    // effect until the next play. Further clips with the same name keep their own callbacks.
    if (!clips.empty()) clips[0]->template_.luaCallback = callback;
}
void TimelineManager::SetClipAction(const std::string& tag, const std::string& trackName, const std::string& clipName,
                                    const ClipAction& callback) {
    SetClipActionImp(Find(tag), trackName, clipName, callback);
}
void TimelineManager::SetSetClipActionWithPath(const std::string& path, const std::string& trackName,
                                               const std::string& clipName, const ClipAction& callback) {
    SetClipActionImp(FindWithPath(path), trackName, clipName, callback);
}

void TimelineManager::SetTrackMuted(const std::string& tag, const std::string& trackName, bool muted) {
    TimelineUtility::SetTrackMutedState(Find(tag), trackName, muted);
}

// ---- child objects, sound volume and Lua calls

static TimelineBehaviour* BehaviourOf(const Director* director) {
    // The behaviour sits on the same object as its director, so this leads back from the director
    // to the list of child objects.
    return director ? director->GetComponent<TimelineBehaviour>() : nullptr;
}
void TimelineManager::SetChildActive(const std::string& tag, int index, bool active) {
    if (TimelineBehaviour* behaviour = BehaviourOf(Find(tag))) behaviour->SetChildActive(index, active);
}
void TimelineManager::SetChildText(const std::string& tag, int index, const std::string& text) {
    if (TimelineBehaviour* behaviour = BehaviourOf(Find(tag))) behaviour->SetChildText(index, text);
}

void TimelineManager::SetAudioSoundVolume(float volume) {
    // One value for all cut-scenes, which is why there is no tag or path.
    TimelineExtensions::audioSoundVolume = volume;
}

void TimelineManager::InvokeLuaMethod(bool isSendSelf, const std::vector<std::string>& arguments) {
    // Until a script has set the function, calls are dropped without a message.
    if (!m_InvokeLuaMethodAction) return;
    ScriptCall call(m_InvokeLuaMethodAction);
    // The order must match what the Lua function expects. With true and {"Shop", "Open", "7"}, it
    // receives (true, "Shop", "Open", "7"). The arguments stay strings, so the 7 arrives as text.
    call.Push(isSendSelf);
    for (const std::string& argument : arguments) call.Push(argument);
    // An error is logged, and the action graph continues.
    Attempt("a script that an action graph calls", [&] { call.Run(0); });
}

}  // namespace client
