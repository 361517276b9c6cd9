// Components that move an effect: straight ahead, along a path, or with a creature. EffectMoveBase.h shows how to use
// them.
#pragma once

#include "client/effects/flight/EffectMoveBase.h"

namespace client {

// Stays at a creature's position.
class EffectMoveAttach : public EffectMoveBase {
public:
    EffectMoveType ActionType() const override { return EffectMoveType::eEffectMoveAttach; }
    bool IsTracing() const override { return true; }
    void SetPositions(const Vec3&, const Vec3& EndPoint) override { transform().SetPosition(EndPoint); }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EffectMoveAttach, (EffectMoveBase), (), (), ())
};

// Flies straight ahead for a distance; its speed may change on the way.
class EffectMove2PointsDirection : public EffectMoveBase {
public:
    Ease EaseFunc = Ease::Linear;
    float mDistance = 0, mStartSpeed = 0, mEndSpeed = 0, mAccelerateTime = 1;

    EffectMoveType ActionType() const override { return EffectMoveType::eEffectMove2PointsDirection; }
    void SetupAction(const Vec3& pos, const Vec3& forward, float dst, float startspeed, float endspeed, Ease ease);
    void Run() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(EffectMove2PointsDirection, (EffectMoveBase),
                         (EaseFunc, mDistance, mStartSpeed, mEndSpeed, mAccelerateTime), (), ())

private:
    Vec3 mSrc, m_Dir;
    float mPassedTime = 0;
};

// Flies along a path to a position. If it has a target creature, it homes in on it during the last part of the flight.
class EffectMovePath : public EffectMoveBase {
public:
    EffectMoveType ActionType() const override { return EffectMoveType::eEffectMovePath; }
    bool IsTracing() const override { return m_Tracing; }
    void SetTracing(const std::shared_ptr<IGameEntityPtr>& t) override;
    void SetPositions(const Vec3& StartPoint, const Vec3& EndPoint) override;
    void Accept(const EffectBallisticsConfig& config, int index) override;
    void Run() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(EffectMovePath, (EffectMoveBase), (), (), ())

private:
    void Turn();
    void Home();
    void TweenComplete();

    std::vector<Vec3> m_Path;
    Vec3 m_StartPosition, m_EndPosition, LastPosition;
    Ease m_EaseFunc = Ease::Linear;
    int m_PathType = 0;
    float m_TraceT = 0, m_RealTraceT = 0, m_TimePassed = 0;
    bool m_Tracing = false;
};

// Stays at an offset from a creature; its position or rotation can lag behind.
class EffectMovePathAttach : public EffectMoveBase {
public:
    enum class eAttachType { eBase = 0, eDampAll = 1, eDampTranslate = 2, eDampRotation = 3 };
    EffectMoveType ActionType() const override { return EffectMoveType::eEffectMovePathAttach; }
    bool IsTracing() const override { return true; }
    void Accept(const EffectBallisticsConfig& config, int index) override;
    void Run() override;
    void LateUpdate() override { Follow(true); }
    BOOST_DESCRIBE_CLASS(EffectMovePathAttach, (EffectMoveBase), (), (), ())

private:
    void Follow(bool mayLag);

    Vec3 mOffset, mDampVelcity;
    float translationDelay_ = 0, rotationDelay_ = 0;
    eAttachType AttachType = eAttachType::eBase;
};

// Creates the kind of movement that the named configuration asks for, and sets it up; the caller calls Run(). Returns
// null if the name is unknown.
struct EffectMoveCreator {
    static EffectMoveBase* Create(EffectObjectBase& obj, const std::string& name, const Vec3& srcPos,
                                  const Vec3& endPos, const std::shared_ptr<IGameEntityPtr>& SrcPtr,
                                  const std::shared_ptr<IGameEntityPtr>& TargetPtr, int groupIndex, int groupCount,
                                  float speed);
    static EffectMoveBase* CreateAttach(EffectObjectBase& obj, const std::shared_ptr<IGameEntityPtr>& creature,
                                        const std::string& name, int index);
};

// Throws its object from one point to another along a parabola.
class ParabolicBase : public Component {
public:
    float time = 3, g = -10;
    Ref<Transform> pointA, pointB;
    void Fire();
    void Update() override;
    BOOST_DESCRIBE_CLASS(ParabolicBase, (Component), (time, g, pointA, pointB, Fire), (), ())

private:
    Vec3 speed;
    float dTime = 0;
    bool flying_ = false;
};

}  // namespace client
