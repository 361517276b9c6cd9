// Effects that are drawn as lines: a beam between two creatures or positions, and a line between two nodes of a
// template.
#pragma once

#include "client/effects/flight/EffectMoveBase.h"
#include "engine/render/effects/LineRenderer.h"

namespace client {

class EffectMoveLineRenderer : public EffectMoveBase {
public:
    EffectMoveType ActionType() const override { return EffectMoveType::eEffectMoveLineRenderer; }
    bool IsTracing() const override { return true; }
    void Accept(const EffectBallisticsConfig& config, int pathIndex) override;
    // Sets the beam's target and its caster. The offset of each end is computed from the size or facing of the creature
    // at the other end.
    void SetParing(const std::shared_ptr<IGameEntityPtr>& t, const std::shared_ptr<IGameEntityPtr>& c);
    void SetPositions(const Vec3& StartPoint, const Vec3& EndPoint) override;
    // Stops following the target (`src`) or the caster (`dst`): that end of the beam stays where it is.
    void UnLink(bool src, bool dst);
    void Run() override;
    void DisableGameComponent() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EffectMoveLineRenderer, (EffectMoveBase), (), (), ())

private:
    static Transform* NodeOf(const std::shared_ptr<IGameEntityPtr>& creature);
    Vec3 EndOffset(const std::shared_ptr<IGameEntityPtr>& creature, bool byMass, bool byPoint, const Vec3& point) const;
    void TakeLines(SceneObject& rendered);
    void Draw();

    const EffectBallisticsPath* m_PathConfig = nullptr;
    std::vector<Ref<BoltRenderer>> m_LineRendererAnimations;
    std::shared_ptr<IGameEntityPtr> m_OtherTarget;
    Vec3 m_SrcOffset, m_DstOffset, m_SrcPos, m_DstPos;
    bool m_TraceSrc = false, m_TraceDst = false, m_Running = false;
};

class EffectLineRender : public EffectMoveBase {
public:
    enum class WaveType { None = 0, Random = 1, Sin = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(WaveType, None, Random, Sin)
    Ref<LineRenderer> m_LineRenderer;
    Ref<Transform> m_srcTransform, m_dstTransform;
    float m_TimeSpeed = 1;
    Vec3 m_WaveScale = Vec3::one, m_WaveAmplitude = Vec3::one;
    WaveType m_WaveType = WaveType::None;
    float m_minDistance = 1;  // metres; a shorter line is hidden

    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EffectLineRender, (EffectMoveBase),
                         (m_LineRenderer, m_srcTransform, m_dstTransform, m_TimeSpeed, m_WaveScale, m_WaveAmplitude,
                          m_WaveType, m_minDistance),
                         (), ())

private:
    Vec3 Wave(const Quat& turn, float share);
    float m_timePassed = 0;
};

}  // namespace client
