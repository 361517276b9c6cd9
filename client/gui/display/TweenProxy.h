// Tweens as scripts see them.
//
//     local move = DOTweenProxyExtensions.DOLocalMoveX(door, 2, 0.5, false)
//     move:SetEase(6)
//     self:AddTweenProxyToCache(move)      -- killed together with the window
//
// A proxy may outlive its tween. Its functions then do nothing and return fixed values.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/OrderedMap.h"
#include "engine/tween/Tween.h"

namespace client {

class TweenProxy : public std::enable_shared_from_this<TweenProxy> {
public:
    static inline int S_GUID = 0;  // the last id given out

    virtual ~TweenProxy() = default;
    Delegate<void(TweenProxy&)> onKillTweenAction;  // called once, when the tween is killed
    int id = 0;
    const Tween& tween() const { return m_Tween; }

    void SetDelay(float delay) { m_Tween.SetDelay(delay); }
    void SetEase(Ease ease) { m_Tween.SetEase(ease); }
    void SetId(const std::string& own) { m_Tween.SetId(own); }
    void SetLoops(int loops, LoopType loopType) { m_Tween.SetLoops(loops, loopType); }
    void OnComplete(const Delegate<void()>& callback) { m_Tween.OnComplete(callback); }
    void OnUpdate(const Delegate<void()>& callback) { m_Tween.OnUpdate(callback); }
    void Complete(bool withCallbacks) { m_Tween.Complete(withCallbacks); }
    void Flip() { m_Tween.Flip(); }
    void ForceInit() { m_Tween.ForceInit(); }
    void Goto(float to, bool andPlay) { m_Tween.Goto(to, andPlay); }
    void GotoWaypoint(int waypointIndex, bool andPlay) { m_Tween.GotoWaypoint(waypointIndex, andPlay); }
    void PlayBackwards() { m_Tween.PlayBackward(); }
    void PlayForward() { m_Tween.PlayForward(); }
    void Restart(bool includeDelay) { m_Tween.Restart(includeDelay); }
    void Rewind(bool includeDelay) { m_Tween.Rewind(includeDelay); }
    void SmoothRewind() { m_Tween.SmoothRewind(); }
    void TogglePause() { m_Tween.TogglePause(); }
    void Kill(bool complete) { Kill_Impl(complete); }

    int CompletedLoops() const { return m_Tween.completedLoops(); }
    int Loops() const { return m_Tween.loops(); }
    float Delay() const { return m_Tween.delay(); }
    float Duration(bool includeLoops) const { return m_Tween.duration(includeLoops); }
    float Elapsed(bool includeLoops) const { return m_Tween.elapsed(includeLoops); }
    float ElapsedPercentage(bool includeLoops) const;
    float ElapsedDirectionalPercentage() const { return m_Tween.directionalShare(); }
    bool IsActive() const { return m_Tween.isActive(); }
    bool IsBackwards() const { return m_Tween.isBackward(); }
    bool IsPlaying() const { return m_Tween.isPlaying(); }
    bool IsComplete() const { return !m_Tween || m_Tween.isComplete(); }
    bool IsInitialized() const { return !m_Tween || m_Tween.isInitialized(); }
    bool IsTweenKilled() const { return !m_Tween; }

    // Return the length of the tween's path, and the point at a share of it. Without a path, they return 0 or an empty
    // value.
    float PathLength() const;
    Vec3 PathGetPoint(float pathPercentage) const;
    std::vector<Vec3> PathGetDrawPoints(int subdivisionsXSegment) const;

    virtual void Kill_Impl(bool complete) { m_Tween.Kill(complete); }

    BOOST_DESCRIBE_CLASS(TweenProxy, (),
                         (id, SetEase, SetDelay, SetId, SetLoops, OnComplete, OnUpdate, Complete, CompletedLoops, Delay,
                          Duration, Elapsed, ElapsedDirectionalPercentage, ElapsedPercentage, Flip, ForceInit, Goto,
                          GotoWaypoint, IsActive, IsBackwards, IsComplete, IsInitialized, IsTweenKilled, IsPlaying,
                          Kill, Loops, PathGetDrawPoints, PathGetPoint, PathLength, PlayBackwards, PlayForward, Restart,
                          Rewind, SmoothRewind, TogglePause),
                         (), ())

protected:
    template <class Proxy>
    static std::shared_ptr<Proxy> Init(const Tween& tween) {
        auto proxy = std::make_shared<Proxy>();
        proxy->Take(tween);
        return proxy;
    }
    virtual void OnKill();

private:
    void Take(const Tween& tween);
    Tween m_Tween;
};

class TweenerProxy : public TweenProxy {
public:
    static std::shared_ptr<TweenerProxy> New(const Tween& tweener) { return Init<TweenerProxy>(tweener); }
    BOOST_DESCRIBE_CLASS(TweenerProxy, (TweenProxy), (), (), ())
};

class SequenceProxy : public TweenProxy {
public:
    static std::shared_ptr<SequenceProxy> New() { return New(Tweens::NewSequence()); }
    static std::shared_ptr<SequenceProxy> New(const Tween& sequence) { return Init<SequenceProxy>(sequence); }

    void Append(const TweenProxy& s) { Tween(tween()).Append(s.tween()); }
    void Prepend(const TweenProxy& s) { Tween(tween()).Prepend(s.tween()); }
    void Join(const TweenProxy& s) { Tween(tween()).Join(s.tween()); }
    void Insert(float atPosition, const TweenProxy& s) { Tween(tween()).Insert(atPosition, s.tween()); }
    void AppendInterval(float time) { Tween(tween()).AppendInterval(time); }
    void AppendCallback(const Delegate<void()>& callback) { Tween(tween()).AppendCallback(callback); }

    BOOST_DESCRIBE_CLASS(SequenceProxy, (TweenProxy),
                         ((std::shared_ptr<SequenceProxy>())New, Append, Insert, Join, Prepend, AppendInterval,
                          AppendCallback),
                         (), ())
};

// The tweens that belong to a window, until they are killed.
class DOTweenProxyCache {
public:
    DOTweenProxyCache() = default;
    DOTweenProxyCache(const DOTweenProxyCache&) = delete;
    ~DOTweenProxyCache();

    int AddTweenProxyToCache(const std::shared_ptr<TweenProxy>& proxy);
    void KillTweenProxyWithId(int id, bool complete);
    void StopTweenProxyWidthId(int id);  // moves the tween to its end
    // Throws WrongType if the tween is a sequence.
    void SetTweennerProxySetLoops(int id, int number, LoopType loop);
    std::shared_ptr<TweenerProxy> GetTweennerProxy(int id) const;
    void KillAllTweenProxy();
    void OnKillTweenAction(TweenProxy& proxy) { m_TweenProxyCache.Remove(proxy.id); }

private:
    std::shared_ptr<TweenProxy> Find(int id) const;
    OrderedMap<int, std::shared_ptr<TweenProxy>> m_TweenProxyCache;
};

}  // namespace client
