/*
 * Draws beams between two creatures or positions, and wavy lines between two nodes. For a beam,
 * Accept must come first because SetParing reads its configuration, then SetPositions, which adds
 * the offsets that SetParing worked out, and then Run. Run takes the bolts of the rendered object,
 * at once or when its asset has loaded, and LateUpdate redraws them until a traced creature is
 * gone. EffectLineRender is independent of this and rewrites the points of its line renderer in
 * each late update.
 */
#include "client/effects/flight/EffectMoveLineRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

static bool IsAlive(const std::shared_ptr<IGameEntityPtr>& creature) {
    auto* life = dynamic_cast<IWeakPtr*>(creature.get());
    return creature && (!life || life->IsVaild());
}

// Returns null for a creature that is null, gone or without a cached transform; LateUpdate takes
// each of these as the end of the beam.
Transform* EffectMoveLineRenderer::NodeOf(const std::shared_ptr<IGameEntityPtr>& creature) {
    auto* place = IsAlive(creature) ? dynamic_cast<ICachedTransform*>(creature.get()) : nullptr;
    return place ? place->cachedTransform() : nullptr;
}

void EffectMoveLineRenderer::Accept(const EffectBallisticsConfig& config, int pathIndex) {
    m_Config = &config;
    // The chosen path is kept because a further call of Path with an index out of range could pick
    // another one.
    m_PathConfig = &config.Path(pathIndex);
    m_SrcOffset = m_DstOffset = {};  // clears the offsets of the previous use from the pool
}

Vec3 EffectMoveLineRenderer::EndOffset(const std::shared_ptr<IGameEntityPtr>& creature, bool byMass, bool byPoint,
                                       const Vec3& point) const {
    // The mass centre takes precedence over the point, and only its height is used. The creature
    // is dereferenced unchecked here, so callers must have tested it with IsAlive.
    if (byMass) return {0, creature->localHitMassCenter().y, 0};
    Transform* node = byPoint ? NodeOf(creature) : nullptr;
    if (!node) return {};
    // The point is turned by the creature's horizontal heading only, so a tilted creature doesn't
    // tilt it. For a creature that faces +X, the point (0, 1, 2) becomes (2, 1, 0). Looking
    // straight up or down gives no heading, and the point is used unturned.
    const Vec3 ahead = Vec3{node->forward().x, 0, node->forward().z}.normalized();
    return ahead == Vec3::zero ? point : Quat::LookRotation(ahead, Vec3::up) * point;
}

void EffectMoveLineRenderer::SetParing(const std::shared_ptr<IGameEntityPtr>& t,
                                       const std::shared_ptr<IGameEntityPtr>& c) {
    const auto& points = m_PathConfig->Points;
    const Vec3 first = points.empty() ? Vec3::zero : points.front().offset,
               last = points.empty() ? Vec3::zero : points.back().offset;
    // The assignment is intended: the flag records whether this creature is traced. If it isn't
    // alive, its offset stays at the zero that Accept set. Offsets are worked out once, so they
    // don't turn with the creature later.
    if ((m_TraceSrc = IsAlive(t))) {
        m_Target = t;
        m_SrcOffset = EndOffset(t, m_Config->addMassYOffsetToSrc(), m_Config->addPosOffsetToSrc(), first);
    }
    if ((m_TraceDst = IsAlive(c))) {
        m_OtherTarget = c;
        m_DstOffset = EndOffset(c, m_Config->addMassYOffsetToDst(), m_Config->addPosOffsetToDst(), last);
    }
}

void EffectMoveLineRenderer::SetPositions(const Vec3& StartPoint, const Vec3& EndPoint) {
    m_SrcPos = StartPoint + m_SrcOffset;
    m_DstPos = EndPoint + m_DstOffset;
}

void EffectMoveLineRenderer::UnLink(bool src, bool dst) {
    if (src) {
        m_Target = nullptr;
        m_TraceSrc = false;
    }
    if (dst) {
        m_OtherTarget = nullptr;
        m_TraceDst = false;
    }
}

void EffectMoveLineRenderer::Run() {
    m_Running = true;
    // EndOfAction ignores calls in eNone, so without this step the beam could never report its
    // end.
    m_Step = MoveStep::eTween;
    m_LineRendererAnimations.clear();
    // updated even without visible lines: the movement must end when its creatures are gone
    SetEnabled(m_TraceSrc || m_TraceDst);
    if (!m_Owner) return;
    if (m_Owner->hasRenderObject()) return TakeLines(m_Owner->sceneObject());
    // The earlier callback is kept and called first, so other listeners still learn of the load.
    // m_Running is checked on arrival because the effect may have been disabled while its asset
    // was loading.
    auto before = m_Owner->onAssetLoadFinishAction;
    m_Owner->onAssetLoadFinishAction = [this, before](SceneObject& rendered) {
        if (before) before(rendered);
        if (m_Running) TakeLines(rendered);
    };
}

void EffectMoveLineRenderer::TakeLines(SceneObject& rendered) {
    for (BoltRenderer* line : rendered.GetComponentsInChildren<BoltRenderer>(true)) {
        line->manual = true;
        m_LineRendererAnimations.push_back(line);
    }
    // Drawn at once, as LateUpdate doesn't run for a beam between fixed positions and would
    // otherwise never place it.
    Draw();
}

void EffectMoveLineRenderer::Draw() {
    for (const Ref<BoltRenderer>& line : m_LineRendererAnimations) {
        if (!line) continue;
        if (line->startObject) line->startObject->SetPosition(m_SrcPos);
        if (line->endObject) line->endObject->SetPosition(m_DstPos);
        line->UpdateBolt(m_SrcPos, m_DstPos);
    }
}

void EffectMoveLineRenderer::LateUpdate() {
    if (!m_Running) return;
    if (m_TraceSrc) {
        Transform* node = NodeOf(m_Target);
        // The loss of either creature ends the whole beam, reported as a timeout. Returning here
        // keeps the rest of the method from drawing a finished beam.
        if (!node) return EndOfAction(m_SrcPos, true);
        m_DstPos = node->position() + m_DstOffset;
    }
    if (m_TraceDst) {
        Transform* node = NodeOf(m_OtherTarget);
        if (!node) return EndOfAction(m_DstPos, true);
        m_SrcPos = node->position() + m_SrcOffset;
    }
    Draw();
}

void EffectMoveLineRenderer::DisableGameComponent() {
    // The links and lines are dropped before the base class runs, because it may call onTimeout,
    // which should find the beam already released.
    UnLink(true, true);
    m_Running = false;
    m_LineRendererAnimations.clear();
    EffectMoveBase::DisableGameComponent();
}

// ---- EffectLineRender: a line between two nodes

Vec3 EffectLineRender::Wave(const Quat& turn, float share) {
    const Vec3 &size = m_WaveAmplitude, &count = m_WaveScale;
    constexpr float pi = std::numbers::pi_v<float>;
    // The wave runs across the line, and an amplitude of 0 or less switches its axis off. At time
    // 0 with a scale of 2 and an amplitude of 0.5, the offset is 0.5 at a quarter of the line, 0
    // in the middle and -0.5 at three quarters. The remaining type draws new random offsets on all
    // three axes at each call.
    if (m_WaveType == WaveType::Sin)
        return turn * Vec3{size.x > 0 ? std::sin(m_timePassed + share * pi * count.x) * size.x : 0,
                           size.y > 0 ? std::sin(m_timePassed + share * pi * count.y) * size.y : 0, 0};
    auto any = [](float most) { return Random::Shared().Range(-most, most); };
    const float x = any(size.x), y = any(size.y), z = any(size.z);
    return turn * Vec3{x, y, z};
}

void EffectLineRender::LateUpdate() {
    if (!m_LineRenderer || !m_srcTransform || !m_dstTransform) return;
    const Vec3 start = m_srcTransform->position(), way = m_dstTransform->position() - start;
    const bool visible = way.length() >= m_minDistance;
    if (m_LineRenderer->enabled() != visible) m_LineRenderer->SetEnabled(visible);
    std::vector<Vec3> points = m_LineRenderer->positions();
    // With fewer than two points, last would be 0 or wrap around, and the shares below would have
    // no valid divisor.
    if (!visible || points.size() < 2) return;
    const size_t last = points.size() - 1;
    if (m_WaveType != WaveType::None) {
        if (m_WaveType == WaveType::Sin) m_timePassed += Time::delta() * m_TimeSpeed;
        // Nodes at almost the same place give no direction to look along, so the offsets stay
        // unturned.
        const Quat turn = way.length() > 0.00001f ? Quat::LookRotation(way, Vec3::up) : Quat::identity;
        // Inner points only, so the line stays attached to both nodes. With five points the shares
        // are 0.25, 0.5 and 0.75.
        for (size_t i = 1; i < last; ++i) {
            const float share = float(i) / float(last);
            points[i] = start + way * share + Wave(turn, share);
        }
    }
    points.front() = start;
    points[last] = start + way;
    m_LineRenderer->SetPositions(std::move(points));
}

}  // namespace client
