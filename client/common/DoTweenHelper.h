// The scripts' way to tweens by name, and three tweens for windows. What is common to all: engine/tween/Tween.h.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/tween/Tween.h"

namespace client {

class DoTweenHelper {
public:
    Tween tween;

    static int Complete(const std::string& id, bool withCallbacks) {
        return Tweens::CompleteAll({.id = id}, withCallbacks);
    }
    static int CompleteAll(bool withCallbacks) { return Tweens::CompleteAll({}, withCallbacks); }
    static int Flip(const std::string& id) { return Tweens::FlipAll({.id = id}); }
    static int FlipAll() { return Tweens::FlipAll(); }
    static int Goto(const std::string& id, float to, bool andPlay) { return Tweens::GotoAll(to, andPlay, {.id = id}); }
    static int GotoAll(float to, bool andPlay) { return Tweens::GotoAll(to, andPlay); }
    static bool IsTweening(const std::string& id) { return Tweens::IsTweening({.id = id}); }
    static int Kill(const std::string& id, bool complete) { return Tweens::KillAll({.id = id}, complete); }
    static int KillAll(bool complete) { return Tweens::KillAll({}, complete); }
    static int Pause(const std::string& id) { return Tweens::PauseAll({.id = id}); }
    static int PauseAll() { return Tweens::PauseAll(); }
    static int Play(const std::string& id) { return Tweens::PlayAll({.id = id}); }
    static int PlayTarget(Object* target, const std::string& id) { return Tweens::PlayAll({id, target}); }
    static int PlayAll() { return Tweens::PlayAll(); }
    static int PlayBackwards(const std::string& id) { return Tweens::PlayBackwardAll({.id = id}); }
    static int PlayBackwardsAll() { return Tweens::PlayBackwardAll(); }
    static int PlayForward(const std::string& id) { return Tweens::PlayForwardAll({.id = id}); }
    static int PlayForwardAll() { return Tweens::PlayForwardAll(); }
    static int Restart(const std::string& id, bool includeDelay) {
        return Tweens::RestartAll({.id = id}, includeDelay);
    }
    static int RestartTarget(Object* target, const std::string& id, bool includeDelay) {
        return Tweens::RestartAll({id, target}, includeDelay);
    }
    static int RestartAll(bool includeDelay) { return Tweens::RestartAll({}, includeDelay); }
    static int Rewind(const std::string& id, bool includeDelay) { return Tweens::RewindAll({.id = id}, includeDelay); }
    static int RewindAll(bool includeDelay) { return Tweens::RewindAll({}, includeDelay); }
    static int SmoothRewind(const std::string& id) { return Tweens::SmoothRewindAll({.id = id}); }
    static int SmoothRewindAll() { return Tweens::SmoothRewindAll(); }
    static void Clear(bool) { Tweens::Clear(); }
    static void ClearCachedTweens() {}
    // Whether there is one.
    static bool SetOnComplete(const std::string& id, const std::function<void()>& callback);

    // None for none. `DoScale` grows from nearly nothing.
    using Callback = std::function<void()>;
    static std::shared_ptr<DoTweenHelper> DoScale(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                  Callback OnComplete);
    static std::shared_ptr<DoTweenHelper> DoScaleback(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                      Callback OnComplete);
    static std::shared_ptr<DoTweenHelper> DOMove(SceneObject* go, const Vec3& form, const Vec3& to, float dur,
                                                 Callback OnStart, Callback OnComplete);
    void SetEase(Ease ease) { tween.SetEase(ease); }
    void SetLoops(int number, LoopType loop) { tween.SetLoops(number, loop); }

private:
    static std::shared_ptr<DoTweenHelper> Begin(Tween tween, Callback OnStart, Callback OnComplete);
};

}  // namespace client
