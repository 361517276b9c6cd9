// Moves, turns and sizes an object when it is shown, and sets it back when it is hidden, as designers described it.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/tween/Tween.h"

namespace client {

// Blended tweens add up with others.
enum class eDOTweenTransformType { eLocal = 0, eWorld = 1, eBlendLocal = 2, eBlendWorld = 3 };
BOOST_DESCRIBE_ENUM(eDOTweenTransformType, eLocal, eWorld, eBlendLocal, eBlendWorld)
enum class eDOTweenPlayMode { eOnce = 0, eRestart = 1 };
BOOST_DESCRIBE_ENUM(eDOTweenPlayMode, eOnce, eRestart)

struct DOTweenScale {
    float delay = 0, duration = 1;
    Ease easeType = Ease::OutQuad;
    Vec3 value;
    eDOTweenTransformType transformType = eDOTweenTransformType::eLocal;
    bool speedBased = false;  // the duration is a speed
};
BOOST_DESCRIBE_STRUCT(DOTweenScale, (), (delay, duration, easeType, value, transformType, speedBased))
struct DOTweenMove : DOTweenScale {};
BOOST_DESCRIBE_STRUCT(DOTweenMove, (DOTweenScale), ())
struct DOTweenRotation : DOTweenScale {
    RotateMode optionalRotationMode = RotateMode::Fast;  // of eLocal
};
BOOST_DESCRIBE_STRUCT(DOTweenRotation, (DOTweenScale), (optionalRotationMode))

struct DOTweenInfo {
    std::vector<DOTweenRotation> mDOTweenRotation;
    std::vector<DOTweenScale> mDOTweenScale;
    std::vector<DOTweenMove> mDOTweenMove;
    std::string name;
};
BOOST_DESCRIBE_STRUCT(DOTweenInfo, (), (mDOTweenRotation, mDOTweenScale, mDOTweenMove, name))

class DOTweenBuilder : public Component {
public:
    // The interface's shared descriptions by name, set by their owner; none for an unknown one.
    static inline std::function<const DOTweenInfo*(const std::string& id)> getSharedInfo = [](const std::string&) {
        return nullptr;
    };

    std::vector<DOTweenRotation> mDOTweenRotation;
    std::vector<DOTweenScale> mDOTweenScale;
    std::vector<DOTweenMove> mDOTweenMove;
    bool AutoPlay = true;
    eDOTweenPlayMode PlayMode = eDOTweenPlayMode::eOnce;
    std::string sharedTweenID;  // replaces the lists

    void Run() { Tweens::PlayAll({.target = &sceneObject()}); }
    void Restart() { Tweens::RestartAll({.target = &sceneObject()}); }
    void DORewind();

    void Awake() override;
    void OnEnable() override { PlayAutomatically(); }
    void Start() override { PlayAutomatically(); }
    void OnDisable() override;
    void OnDestroy() override { Tweens::KillAll({.target = &sceneObject()}); }

    BOOST_DESCRIBE_CLASS(DOTweenBuilder, (Component),
                         (mDOTweenRotation, mDOTweenScale, mDOTweenMove, AutoPlay, PlayMode, sharedTweenID, Run,
                          Restart, DORewind),
                         (), ())

private:
    void PlayAutomatically();
    void Keep(Tween tween, const DOTweenScale& description);
    std::vector<Tween> PlayingTweener;
    bool IsStarted = false;
};

}  // namespace client
