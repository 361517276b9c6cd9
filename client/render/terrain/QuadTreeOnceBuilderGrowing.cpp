// The moment when scenery appears near the player, and its animation.
#include "client/frame/GameFrame.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/tween/Tween.h"

namespace client {

void QuadTreeOnceBuilder::Update() {
    if (!m_SystemEnabled || !m_Quadtree) return;
    if (!Time::IsDue(m_UpdateTickPass, m_UpdateTick)) return;
    Transform* target = nullptr;
    const IMainCameraController* camera = GameFrame::mainMapCameraRoot();
    if (!camera || !camera->GetFollowTarget(target)) return m_QueryTargetCenter.reset();
    const bool looksAtOnce = m_UpdateOnInitTarget && !m_QueryTargetCenter;
    // The next frame updates again instead of waiting for the interval.
    if (looksAtOnce) m_UpdateTickPass = m_UpdateTick;
    const Vec3 before = m_QueryTargetCenter.value_or(Vec3::zero), now = target->position();
    m_QueryTargetCenter = now;
    if (looksAtOnce || before.xz() != now.xz()) QueryTree(*target);
}

void QuadTreeOnceBuilder::QueryTree(const Transform& target) {
    const Vec2 ahead = target.forward().xz().normalized() * m_ForwardScale;
    m_QueryBounds.center = target.position() + Vec3{ahead.x, 0, ahead.y};
    const Vec3 corner = m_QueryBounds.min(), size = m_QueryBounds.size();
    std::vector<QuadTreeOnceNodeData*> found;
    m_Quadtree->Query({corner.x, corner.z, size.x, size.z}, found);
    for (QuadTreeOnceNodeData* item : found) OnCollide(*item);
    m_DelayGameObjectSetActive->Update();
}

void QuadTreeOnceBuilder::OnCollide(QuadTreeOnceNodeData& item) {
    item.IsDead = true;
    if (!item.target) return;
    const QuadTreeOnceBuilderProfile& look = *m_CurrentQuadTreeOnceBuilderProfile;
    Random& chance = Random::Shared();
    Transform& thing = *item.target;
    item.unseen.End();
    Tweens::Scale(thing, item.localScale, look.m_ScaleDuration)
        .SetEase(look.m_ScaleEase)
        .SetDelay(chance.Range(0.0f, look.m_ScaleDelayMax));
    thing.SetLocalPosition(item.localPosition + Vec3::up * look.m_LocalMoveYStart);
    const float delay = chance.Range(0.0f, look.m_LocalMoveYDelayMax);
    Tweens::MoveLocalAxis(thing, 1, item.localPosition.y, look.m_LocalMoveYDuration)
        .SetEase(look.m_LocalMoveYEase)
        .SetDelay(delay);
    PlayEffect(delay + look.m_LocalMoveYDuration * 0.5f, item.position);
}

void QuadTreeOnceBuilder::PlayEffect(float delay, const Vec3& position) {
    if (!m_DustEffectPrefab || m_DelayGameObjectSetActive->updatingCount() >= m_MaxUpdatingCount) return;
    RemoveDead(m_DustEffectInstancePool);
    Ref<SceneObject> dust;
    if (m_DustEffectInstancePool.empty()) {
        dust = &Instantiate(m_DustEffectPrefab->root(), {.parent = &transform()});
    } else {
        dust = m_DustEffectInstancePool.back();
        m_DustEffectInstancePool.pop_back();
    }
    m_DelayGameObjectSetActive->Spawn(delay, m_DustEffectDuration, position + m_DustEffectOffset, *dust);
}

}  // namespace client
