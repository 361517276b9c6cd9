// Animates position, rotation and scale of an object when it is shown, as designers configured it, and resets them when
// it is hidden.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/tween/Tween.h"

namespace client {

// The blended types add their movement to that of other tweens.
enum class eDOTweenTransformType { eLocal = 0, eWorld = 1, eBlendLocal = 2, eBlendWorld = 3 };
BOOST_DESCRIBE_ENUM(eDOTweenTransformType, eLocal, eWorld, eBlendLocal, eBlendWorld)
enum class eDOTweenPlayMode { eOnce = 0, eRestart = 1 };
BOOST_DESCRIBE_ENUM(eDOTweenPlayMode, eOnce, eRestart)

struct DOTweenScale {
    float delay = 0, duration = 1;
    Ease easeType = Ease::OutQuad;
    Vec3 value;
    eDOTweenTransformType transformType = eDOTweenTransformType::eLocal;
    bool speedBased = false;  // `duration` is a speed instead, in units or degrees per second
};
BOOST_DESCRIBE_STRUCT(DOTweenScale, (), (delay, duration, easeType, value, transformType, speedBased))
struct DOTweenMove : DOTweenScale {};
BOOST_DESCRIBE_STRUCT(DOTweenMove, (DOTweenScale), ())
struct DOTweenRotation : DOTweenScale {
    RotateMode optionalRotationMode = RotateMode::Fast;  // only used if `transformType` is eLocal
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
    // Returns the tweens that the UI shares under this name, or null if the name is unknown. GUIConfig assigns this
    // function.
    static inline std::function<const DOTweenInfo*(const std::string& id)> getSharedInfo = [](const std::string&) {
        return nullptr;
    };

    std::vector<DOTweenRotation> mDOTweenRotation;
    std::vector<DOTweenScale> mDOTweenScale;
    std::vector<DOTweenMove> mDOTweenMove;
    bool AutoPlay = true;
    eDOTweenPlayMode PlayMode = eDOTweenPlayMode::eOnce;
    std::string sharedTweenID;  // name of the shared tweens to play instead of the three lists above; empty: none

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
