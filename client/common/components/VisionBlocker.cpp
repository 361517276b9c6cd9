#include "client/common/components/VisionBlocker.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"

namespace client {
namespace {

bool HasTag(const RaycastHit& hit, const std::string& tag) {
    return hit.collider->sceneObject().tag() == tag;
}

void Hide(const Ref<IVisionBlocker>& blocker, Claim<bool>& claim) {
    static auto* all = new ClaimsByObject<Ref<IVisionBlocker>, bool>;
    all->Set(claim, blocker, true, false, {[blocker](bool hidden) {
                 if (blocker) hidden ? blocker->Block(0) : blocker->UnBlock();
             }});
}

}  // namespace

void VisionBlocker::Awake() {
    auto add = [this](auto& properties) {
        for (RendererRuntimeProperty& property : properties)
            if (property.DOIntialize()) m_rendererRuntimeProperty.push_back(&property);
    };
    add(m_rendererRuntimePropertyFloat);
    add(m_rendererRuntimePropertyColor);
    add(m_MaterialFadeProerty);
    if (m_rendererRuntimeProperty.empty()) SetEnabled(false);
}

void VisionBlocker::Fade(eState state) {
    if (m_state == state) return;
    m_state = state;
    m_timePass = 0;
    SetEnabled(true);
    for (RendererRuntimeProperty* property : m_rendererRuntimeProperty)
        property->OnBeforeFade(state == eState::Fadeout);
}

void VisionBlocker::Update() {
    if (m_state == eState::None) return;
    // also before the end of the fade: the frame may have been a long one
    const float t = m_timePass < m_duration ? m_timePass / m_duration : 1;
    for (RendererRuntimeProperty* property : m_rendererRuntimeProperty) property->ChangeValue(t);
    if (m_duration < m_timePass) {
        for (RendererRuntimeProperty* property : m_rendererRuntimeProperty)
            m_state == eState::Fadein ? property->OnAfterFadeIn() : property->OnAfterFadeOut();
        m_state = eState::None;
        return SetEnabled(false);
    }
    m_timePass += Time::delta();
}

void VisionBlockerDetector::Awake() {
    VisionBlocker::sOnAwakeVisionBlocker.Add({this, &VisionBlockerDetector::OnAwakeVisionBlocker});
    VisionBlocker::sOnDestroyVisionBlocker.Add({this, &VisionBlockerDetector::OnDestoryVisionBlocker});
}

void VisionBlockerDetector::OnDestroy() {
    VisionBlocker::sOnAwakeVisionBlocker.Remove({this, &VisionBlockerDetector::OnAwakeVisionBlocker});
    VisionBlocker::sOnDestroyVisionBlocker.Remove({this, &VisionBlockerDetector::OnDestoryVisionBlocker});
}

void VisionBlockerDetector::Update() {
    if (!m_target) return OnDisable();  // without a target nothing can block the view, so all blockers fade in again
    if (m_ActiveVisionBlocker.empty()) return;
    if (!Time::IsDue(m_Timepassed, m_interval)) return;

    const Vec3 forward = m_target->forward();
    std::array<RaycastHit, 8> hits;
    int count = Physics::RaycastInto({m_target->position() - forward * m_RaycastDistance, forward},
                                     2 * m_RaycastDistance, hits, m_RaycastLayerMask);
    const Blockers blocked = CheckIfBlockPlayer({hits.data(), size_t(count)});
    std::vector<Claim<bool>> hidden(blocked.size());
    for (size_t i = 0; i < blocked.size(); ++i) Hide(blocked[i], hidden[i]);
    // dropping the old claims fades in the blockers that are no longer in the way
    m_WasHittedBlockers = std::move(hidden);
}

VisionBlockerDetector::Blockers VisionBlockerDetector::CheckIfBlockPlayer(std::span<const RaycastHit> hits) const {
    const auto player = std::find_if(hits.begin(), hits.end(), [&](auto& hit) { return HasTag(hit, m_PlayerTag); });
    const float nearerThan = player == hits.end() ? std::numeric_limits<float>::max() : player->distance;
    Blockers blockers;
    for (const RaycastHit& hit : hits) {
        const SceneObject& object = hit.collider->sceneObject();
        if (hit.distance > nearerThan || (player != hits.end() && &hit == &*player)) continue;
        if (!m_VisionBlockerTag.empty() && !HasTag(hit, m_VisionBlockerTag)) continue;
        if (!(m_VisionBlockLayerMask & 1 << object.layer())) continue;
        Ref<IVisionBlocker> blocker = object.GetComponentInParent<IVisionBlocker>();
        if (blocker && !Contains(blockers, blocker)) blockers.push_back(blocker);
    }
    return blockers;
}

}  // namespace client
