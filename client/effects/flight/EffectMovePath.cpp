// EffectMovePath: flies along a path, then homes in on a target that may have moved.
#include "client/effects/flight/EffectMoves.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"

namespace client {

void EffectMovePath::SetTracing(const std::shared_ptr<IGameEntityPtr>& t) {
    m_Target = t;
    m_Tracing = Target() != nullptr;
    if (m_Tracing)
        m_TracePosition = t->hitMassCenter();
    else
        m_Target = nullptr;
}

void EffectMovePath::SetPositions(const Vec3& StartPoint, const Vec3& EndPoint) {
    m_StartPosition = StartPoint;
    m_EndPosition = EndPoint;
}

void EffectMovePath::Accept(const EffectBallisticsConfig& config, int index) {
    m_Config = &config;
    const EffectBallisticsPath& path = config.Path(index);
    const Vec3 way = m_EndPosition - m_StartPosition;
    const Vec3 ahead = Vec3{way.x, 0, way.z}.normalized();
    const Quat turn = ahead == Vec3::zero ? Quat::identity : Quat::LookRotation(ahead, Vec3::up);
    const size_t count = path.Points.size();
    m_Path.resize(count);
    for (size_t i = 0; i < count; ++i) {
        const float along = i + 1 == count ? 1 : i == 0 ? 0 : std::clamp(path.Points[i].weight, 0.0f, 1.0f);
        m_Path[i] = m_StartPosition + way * along + turn * path.Points[i].offset;
    }
    IsRotated = path.IsRotated;
    m_EaseFunc = Ease(path.EaseFunc);
    m_PathType = path.PathType;
    m_TraceT = path.TraceT;
}

void EffectMovePath::Run() {
    RunInit();
    transform().SetRotation(Quat::identity);
    if (m_Path.empty()) m_Path = {m_StartPosition, m_EndPosition};
    const Vec3 start = m_Path.front(), end = m_Path.back();
    const float straight = Distance(start, end);
    LastPosition = start;
    transform().SetPosition(start);
    if (!(Speed > 0)) {  // without speed, the effect would never arrive
        transform().SetPosition(end);
        return TweenComplete();
    }
    const bool isStraight = m_Path.size() <= 2 || (m_Config && straight < m_Config->ZMinLength);
    Tween flight =
        isStraight ? Tweens::Move(transform(), end, Speed)
                   : Tweens::MoveAlong(transform(), m_Path, Speed, ::engine::PathType(std::clamp(m_PathType, 0, 2)));
    flight.SetSpeedBased().SetEase(m_EaseFunc).OnComplete([this] { TweenComplete(); });
    if (!m_Tracing) return;
    m_TimePassed = 0;
    m_RealTraceT = straight * (m_TraceT > 0 ? m_TraceT : 0.5f) / Speed;
}

void EffectMovePath::TweenComplete() {
    EndOfAction(transform().position(), !m_Tracing);
}

void EffectMovePath::Turn() {
    const Vec3 moved = transform().position() - LastPosition;
    LastPosition = transform().position();
    if (IsRotated && moved.length() > 0.00001f) transform().SetRotation(Quat::LookRotation(moved, Vec3::up));
}

void EffectMovePath::Update() {
    if (m_Step == MoveStep::eNone) return;
    Turn();
    m_TimePassed += Time::delta();
    if (m_Step == MoveStep::eTween && m_Tracing && m_TimePassed > m_RealTraceT) {
        m_Step = MoveStep::eTrace;
        KillTweens();
    }
    if (m_Step == MoveStep::eTrace) Home();
}

void EffectMovePath::Home() {
    IGameEntityPtr* creature = Target();
    const bool alive = creature && creature->hasEntityCollider3D();
    if (alive) m_TracePosition = creature->hitMassCenter();
    const Vec3 position = MoveTowards(transform().position(), m_TracePosition, Speed * Time::delta());
    transform().SetPosition(position);
    // Reaching the exact centre counts as well: some creatures have a radius of 0.
    const bool there = alive ? creature->IsInHitMassRadius(position) || position == m_TracePosition
                             : Distance(position, m_TracePosition) < 1;
    if (there) EndOfAction(position, false);
}

}  // namespace client
