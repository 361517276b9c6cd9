#include "client/entity/looks/ShadowNode.h"

#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/SpawnPool.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client {

void ShadowNode::Awake() {
    m_renderer = sceneObject().GetComponentInChildren<Renderer>();
    if (!m_shadowFading || !m_renderer || !m_renderer->sharedMaterial()) return;
    m_oldMat = m_renderer->sharedMaterial();
    m_newMat = m_oldMat->Copy();
}

void ShadowNode::SetupRoot(Transform& root) {
    updateType = UpdateType::None;
    transform().SetParent(&root, Placement::Local);
    transform().SetLocalPosition(offset);
    transform().SetLocalRotation(Quat::identity);
    if (m_newMat) Begin(FadeIn);
}
void ShadowNode::Despawn() {
    transform().SetParent(EntityManager::Root());
    if (m_newMat)
        Begin(FadeOut);
    else
        Free();
}
void ShadowNode::Free() {
    m_fadeType = NoFade;
    SpawnPool* pool = PoolManager::FindSpawnPool(PreDefinedSpawnPools::ShadowNode);
    if (pool && pool->IsSpawned(transform()))
        pool->Despawn(transform());
    else
        Destroy(sceneObject());
}

void ShadowNode::SetPlayerShadow() {
    if (!m_renderer) return;
    Material& own = m_renderer->material();
    own.SetTexture("_MainTex", PlayerShadow.get());
    own.SetColor("_TintColor", {0.3f, 0.3f, 0.3f, 0.3f});
    transform().SetLocalScale(Vec3::one * 0.9f);
}

// ---- fading

void ShadowNode::Begin(Fade fade) {
    m_fadeType = fade;
    m_fadeT = 0;
    m_renderer->SetSharedMaterial(m_newMat.get());
    if (fade == FadeIn) m_newMat->SetColor("_TintColor", {0, 0, 0, 0});
    SetEnabled(true);
}

bool ShadowNode::AdvanceFade() {
    if (m_fadeType == NoFade) return true;
    m_fadeT += Time::delta();
    const float share = m_fadeDuration > 0 ? m_fadeT / m_fadeDuration : 2;
    if (share <= 1) {
        const float strength = m_fadeType == FadeIn ? share : 1 - share;
        m_newMat->SetColor("_TintColor", m_oldMat->GetColor("_TintColor") * strength);
        return true;
    }
    m_renderer->SetSharedMaterial(m_oldMat.get());
    if (std::exchange(m_fadeType, NoFade) == FadeOut) Free();
    return false;
}

void ShadowNode::LateUpdate() {
    if (!AdvanceFade()) return;
    if (m_fadeType == NoFade && updateType == UpdateType::None) SetEnabled(false);
    if (updateType == UpdateType::HeightMap) DetectGround();
    if (updateType == UpdateType::Normal) DetectGroundNormal();
}

// ---- the ground

void ShadowNode::DetectGround() {
    Vec3 place = transform().position();
    if (GridMap::Instance().DetectGround(place.x, place.z, place.y)) transform().SetPosition(place);
}
void ShadowNode::DetectGroundNormal() {
    const Matrix4& toWorld = transform().localToWorld();
    const Vec3 place = toWorld.position(), up = toWorld.Vector(Vec3::up).normalized();
    // The ground under a standing object seldom changes, so it is checked only every 12 to 19 frames, and not for all
    // objects in the same frame.
    const int frames = 12 + int(instanceId() % 8);
    if (place != m_detectedPlace || Time::frameCount() - m_detectedFrame >= frames) {
        m_detectedPlace = place;
        m_detectedFrame = Time::frameCount();
        if (!GridMap::Instance().DetectGroundNormal(place, m_groundNormal)) m_groundNormal = Vec3::zero;
    }
    if (m_groundNormal != Vec3::zero && SqrDistance(up, m_groundNormal) > 1e-6f)
        transform().SetRotation(Quat::FromTo(up, m_groundNormal) * transform().rotation());
}

}  // namespace client
