// Gives scripts access to tweens by name, and three ready-made tweens for windows. For the general rules see
// engine/tween/Tween.h.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/tween/Tween.h"

namespace client {

class DoTweenHelper {
public:
    Tween tween;

    // `targetOrId` is either the id of a tween, if it is a text, or the object that is tweened.
    static int Complete(const Variant& targetOrId, bool withCallbacks) {
        return Tweens::CompleteAll(Meant(targetOrId), withCallbacks);
    }
    static int CompleteAll(bool withCallbacks) { return Tweens::CompleteAll({}, withCallbacks); }
    static int Flip(const Variant& targetOrId) { return Tweens::FlipAll(Meant(targetOrId)); }
    static int FlipAll() { return Tweens::FlipAll(); }
    static int Goto(const Variant& targetOrId, float to, bool andPlay) {
        return Tweens::GotoAll(to, andPlay, Meant(targetOrId));
    }
    static int GotoAll(float to, bool andPlay) { return Tweens::GotoAll(to, andPlay); }
    static bool IsTweening(const Variant& targetOrId) { return Tweens::IsTweening(Meant(targetOrId)); }
    static int Kill(const Variant& targetOrId, bool complete) { return Tweens::KillAll(Meant(targetOrId), complete); }
    static int KillAll(bool complete) { return Tweens::KillAll({}, complete); }
    static int Pause(const Variant& targetOrId) { return Tweens::PauseAll(Meant(targetOrId)); }
    static int PauseAll() { return Tweens::PauseAll(); }
    static int Play(const Variant& targetOrId) { return Tweens::PlayAll(Meant(targetOrId)); }
    static int PlayTarget(Object* target, const std::string& id) { return Tweens::PlayAll({id, Meant(target).target}); }
    static int PlayAll() { return Tweens::PlayAll(); }
    static int PlayBackwards(const Variant& targetOrId) { return Tweens::PlayBackwardAll(Meant(targetOrId)); }
    static int PlayBackwardsAll() { return Tweens::PlayBackwardAll(); }
    static int PlayForward(const Variant& targetOrId) { return Tweens::PlayForwardAll(Meant(targetOrId)); }
    static int PlayForwardAll() { return Tweens::PlayForwardAll(); }
    static int Restart(const Variant& targetOrId, bool includeDelay) {
        return Tweens::RestartAll(Meant(targetOrId), includeDelay);
    }
    static int RestartTarget(Object* target, const std::string& id, bool includeDelay) {
        return Tweens::RestartAll({id, Meant(target).target}, includeDelay);
    }
    static int RestartAll(bool includeDelay) { return Tweens::RestartAll({}, includeDelay); }
    static int Rewind(const Variant& targetOrId, bool includeDelay) {
        return Tweens::RewindAll(Meant(targetOrId), includeDelay);
    }
    static int RewindAll(bool includeDelay) { return Tweens::RewindAll({}, includeDelay); }
    static int SmoothRewind(const Variant& targetOrId) { return Tweens::SmoothRewindAll(Meant(targetOrId)); }
    static int SmoothRewindAll() { return Tweens::SmoothRewindAll(); }
    static void Clear(bool) { Tweens::Clear(); }
    static void ClearCachedTweens() {}
    // Sets the function to call at the end of a tween. Returns false if there is no such tween.
    static bool SetOnComplete(const std::string& id, const std::function<void()>& callback);

    // Start a tween that scales or moves `go`. Return null if `go` is null. `DoScale` starts from nearly zero.
    using Callback = std::function<void()>;
    static std::shared_ptr<DoTweenHelper> DoScale(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                  Callback OnComplete);
    static std::shared_ptr<DoTweenHelper> DoScaleback(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                      Callback OnComplete);
    static std::shared_ptr<DoTweenHelper> DOMove(SceneObject* go, const Vec3& form, const Vec3& to, float dur,
                                                 Callback OnStart, Callback OnComplete);
    void SetEase(Ease ease) { tween.SetEase(ease); }
    void SetLoops(int number, LoopType loop) { tween.SetLoops(number, loop); }

    // Returns the component of this type on `go`, and adds it if it is missing. Null if `go` is null.
    static Component* AddComponent(const Type& type, SceneObject* go);

private:
    static TweenFilter Meant(const Variant& targetOrId);
    static std::shared_ptr<DoTweenHelper> Begin(Tween tween, Callback OnStart, Callback OnComplete);
};

}  // namespace client
