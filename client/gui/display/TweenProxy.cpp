#include "client/gui/display/TweenProxy.h"

#include "engine/core/Errors.h"

namespace client {

// ---- a single tween

void TweenProxy::Take(const Tween& tween) {
    id = ++S_GUID;
    m_Tween = tween;
    m_Tween.OnKill([self = weak_from_this()] {
        if (std::shared_ptr<TweenProxy> proxy = self.lock()) proxy->OnKill();
    });
}

void TweenProxy::OnKill() {
    if (Delegate<void(TweenProxy&)> action = std::exchange(onKillTweenAction, nullptr)) action(*this);
    m_Tween = {};
}

float TweenProxy::ElapsedPercentage(bool includeLoops) const {
    const float whole = Duration(includeLoops);
    return whole > 0 ? Elapsed(includeLoops) / whole : 0;
}

float TweenProxy::PathLength() const {
    auto path = m_Tween.path();
    return path ? path->length() : 0;
}

Vec3 TweenProxy::PathGetPoint(float pathPercentage) const {
    auto path = m_Tween.path();
    return path ? path->PointAt(Clamp01(pathPercentage)) : Vec3::zero;
}

std::vector<Vec3> TweenProxy::PathGetDrawPoints(int subdivisionsXSegment) const {
    auto path = m_Tween.path();
    return path ? path->Points(subdivisionsXSegment) : std::vector<Vec3>();
}

// ---- the tweens of a window

DOTweenProxyCache::~DOTweenProxyCache() {
    for (auto& [id, proxy] : m_TweenProxyCache) proxy->onKillTweenAction = nullptr;
}

std::shared_ptr<TweenProxy> DOTweenProxyCache::Find(int id) const {
    const std::shared_ptr<TweenProxy>* found = m_TweenProxyCache.Find(id);
    return found ? *found : nullptr;
}

int DOTweenProxyCache::AddTweenProxyToCache(const std::shared_ptr<TweenProxy>& proxy) {
    if (!proxy) throw BadArgument("no tween was given to keep");
    if (proxy->IsTweenKilled()) return proxy->id;  // a tween that is already killed would never leave the cache
    m_TweenProxyCache[proxy->id] = proxy;
    proxy->onKillTweenAction = {this, &DOTweenProxyCache::OnKillTweenAction};
    return proxy->id;
}

void DOTweenProxyCache::KillTweenProxyWithId(int id, bool complete) {
    std::shared_ptr<TweenProxy> proxy = Find(id);
    if (!proxy) return;
    m_TweenProxyCache.Remove(id);
    proxy->onKillTweenAction = nullptr;
    proxy->Kill_Impl(complete);
}

void DOTweenProxyCache::StopTweenProxyWidthId(int id) {
    if (std::shared_ptr<TweenProxy> proxy = Find(id)) proxy->Complete(false);
}

void DOTweenProxyCache::SetTweennerProxySetLoops(int id, int number, LoopType loop) {
    if (!Find(id)) return;
    std::shared_ptr<TweenerProxy> tweener = GetTweennerProxy(id);
    if (!tweener) throw WrongType(fmt::format("tween {} is a sequence", id));
    tweener->SetLoops(number, loop);
}

std::shared_ptr<TweenerProxy> DOTweenProxyCache::GetTweennerProxy(int id) const {
    return std::dynamic_pointer_cast<TweenerProxy>(Find(id));
}

void DOTweenProxyCache::KillAllTweenProxy() {
    // Uses a copy: callbacks may add further tweens, which are kept.
    std::vector<std::shared_ptr<TweenProxy>> all;
    for (auto& [id, proxy] : m_TweenProxyCache) all.push_back(proxy);
    m_TweenProxyCache.Clear();
    for (const std::shared_ptr<TweenProxy>& proxy : all) {
        proxy->onKillTweenAction = nullptr;
        proxy->Kill_Impl(false);
    }
}

}  // namespace client
