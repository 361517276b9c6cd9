#include "client/effects/flight/EffectMoves.h"

#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"

namespace client {

// ---- movements that stay with a creature

void EffectMoveAttach::LateUpdate() {
    if (!hasTarget()) return;
    auto* place = dynamic_cast<ICachedTransform*>(Target());
    Transform* node = place ? place->cachedTransform() : nullptr;
    if (!node) return EndOfAction(transform().position(), true);
    transform().SetPosition(node->position());
    if (IsRotated) transform().SetRotation(node->rotation());
}

void EffectMovePathAttach::Accept(const EffectBallisticsConfig& config, int index) {
    m_Config = &config;
    const EffectBallisticsPath& path = config.Path(index);
    IsRotated = path.IsRotated;
    mOffset = path.Points.empty() ? Vec3::zero : path.Points.front().offset;
    mDampVelcity = {};
    translationDelay_ = config.ZMaxLength;
    rotationDelay_ = config.ZMinLength;
    const bool turnsLate = IsRotated && rotationDelay_ > 0, movesLate = translationDelay_ > 0;
    using enum eAttachType;
    AttachType = path.EaseFunc == 0 ? eBase
                 : movesLate        ? (turnsLate ? eDampAll : eDampTranslate)
                                    : (turnsLate ? eDampRotation : eBase);
}

void EffectMovePathAttach::Run() {
    RunInit();
    Follow(false);  // without delay, so that the effect is at the creature from the first frame on
}

void EffectMovePathAttach::Follow(bool mayLag) {
    auto* place = dynamic_cast<ICachedTransform*>(Target());
    Transform* node = place ? place->cachedTransform() : nullptr;
    if (!node) return EndOfAction(transform().position(), true);
    using enum eAttachType;
    // If only the rotation lags behind, the offset isn't rotated.
    const Vec3 offset = IsRotated && AttachType != eDampRotation ? node->rotation() * mOffset : mOffset;
    Vec3 position = node->position() + offset;
    if (mayLag && (AttachType == eDampAll || AttachType == eDampTranslate))
        position = SmoothDamp(transform().position(), position, mDampVelcity, translationDelay_,
                              std::numeric_limits<float>::infinity(), Time::delta());
    transform().SetPosition(position);
    if (!IsRotated) return;
    const bool late = mayLag && (AttachType == eDampAll || AttachType == eDampRotation);
    transform().SetRotation(
        late ? RotateTowards(transform().rotation(), node->rotation(), rotationDelay_ * Time::delta())
             : node->rotation());
}

// ---- EffectMove2PointsDirection

void EffectMove2PointsDirection::SetupAction(const Vec3& pos, const Vec3& forward, float dst, float startspeed,
                                             float endspeed, Ease ease) {
    mSrc = pos;
    m_Dir = forward;
    mDistance = dst;
    mStartSpeed = startspeed;
    mEndSpeed = endspeed;
    EaseFunc = ease;
    IsRotated = false;
}

void EffectMove2PointsDirection::Run() {
    RunInit();
    transform().SetPosition(mSrc);
    mPassedTime = 0;
    Speed = mEndSpeed;
}

void EffectMove2PointsDirection::Update() {
    if (m_Step == MoveStep::eNone || !(mDistance > 0)) return;
    mPassedTime += Time::delta();
    if (Distance(mSrc, transform().position()) > mDistance) return EndOfAction(transform().position(), true);
    if (EaseFunc != Ease::Linear && mAccelerateTime > 0) {
        const float share = mPassedTime / mAccelerateTime;
        Speed = share > 1 ? mEndSpeed : mStartSpeed + (mEndSpeed - mStartSpeed) * Evaluate(EaseFunc, share);
    }
    transform().SetPosition(transform().position() + m_Dir * (Speed * Time::delta()));
}

// ---- EffectMoveCreator

static const EffectBallisticsConfig* FindFlight(const std::string& name) {
    const EffectBallisticsConfig* config = EffectBallisticsManager::Instance().Find(name);
    if (!config) LogError("unable to find EffectBallisticsConfig {}", name);
    return config && !config->Paths.empty() ? config : nullptr;
}

EffectMoveBase* EffectMoveCreator::Create(EffectObjectBase& obj, const std::string& name, const Vec3& srcPos,
                                          const Vec3& endPos, const std::shared_ptr<IGameEntityPtr>& SrcPtr,
                                          const std::shared_ptr<IGameEntityPtr>& TargetPtr, int groupIndex, int,
                                          float speed) {
    const EffectBallisticsConfig* config = FindFlight(name);
    if (!config) return nullptr;
    if (config->PathType == ePathType::Attach) return CreateAttach(obj, TargetPtr, name, groupIndex);
    if (config->PathType >= ePathType::Line && config->PathType <= ePathType::Link) {
        if (groupIndex < 0 || groupIndex >= int(config->Paths.size())) return nullptr;
        auto* beam =
            dynamic_cast<EffectMoveLineRenderer*>(obj.AddAttachMovement(EffectMoveType::eEffectMoveLineRenderer));
        if (!beam) return nullptr;
        beam->Accept(*config, groupIndex);
        beam->SetParing(TargetPtr, SrcPtr);
        beam->SetPositions(srcPos, endPos);
        const bool followsTarget = config->PathType == ePathType::Link || config->PathType == ePathType::LinkSrcOnly;
        const bool followsSource = config->PathType == ePathType::Link || config->PathType == ePathType::LinkDstOnly;
        beam->UnLink(!followsTarget, !followsSource);
        return beam;
    }
    EffectMoveBase* path = obj.AddAttachMovement(EffectMoveType::eEffectMovePath);
    if (!path) return nullptr;
    path->SetTracing(TargetPtr);
    path->SetPositions(srcPos, endPos);
    path->Speed = speed;
    path->Accept(*config, groupIndex);
    return path;
}

EffectMoveBase* EffectMoveCreator::CreateAttach(EffectObjectBase& obj, const std::shared_ptr<IGameEntityPtr>& creature,
                                                const std::string& name, int index) {
    const EffectBallisticsConfig* config = FindFlight(name);
    EffectMoveBase* follower = config ? obj.AddAttachMovement(EffectMoveType::eEffectMovePathAttach) : nullptr;
    if (!follower) return nullptr;
    follower->SetTracing(creature);
    follower->Accept(*config, index);
    return follower;
}

// ---- ParabolicBase

void ParabolicBase::Fire() {
    if (!pointA || !pointB || !(time > 0)) return;
    transform().SetPosition(pointA->position());
    const Vec3 way = pointB->position() - pointA->position();
    speed = {way.x / time, way.y / time - 0.5f * g * time, way.z / time};
    dTime = 0;
    flying_ = true;
}

void ParabolicBase::Update() {
    if (!flying_) return;
    dTime += Time::delta();
    const Vec3 now = speed + Vec3{0, g * dTime, 0};
    transform().SetPosition(transform().position() + now * Time::delta());
    transform().SetRotation(now.length() > 0.00001f ? Quat::LookRotation(now, Vec3::up) : Quat::identity);
}

}  // namespace client
