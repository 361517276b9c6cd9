// Components that align interface elements with objects in a scene, or objects in a scene with interface elements.
#pragma once

#include "client/Common.h"
#include "engine/math/Curve.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace engine {
class Camera;
}  // namespace engine

namespace client {

// Follows an object, but keeps the height that the object had when SetData was called:
//
//     follower:SetData(creature, nil)
class CSGUIFollowTarget : public Component {
public:
    // this object copies the position of the first and the scale of the second
    Ref<Transform> m_targetPos, m_targetScale;
    int m_targetCameraIdx = 0, m_selfCameraIdx = 2;
    // true: the map's camera shows the target (`m_isTaget3dCamera`) or this object (`m_isSelf3dCamera`). false: the
    // interface's camera with the index `m_targetCameraIdx` or `m_selfCameraIdx` does.
    bool m_isTaget3dCamera = false, m_isSelf3dCamera = false;
    Vec3 m_offsetPos = {};

    void SetData(Transform* targetPos, Transform* targetScale);
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CSGUIFollowTarget, (Component),
                         (m_targetPos, m_targetScale, m_targetCameraIdx, m_selfCameraIdx, m_isTaget3dCamera,
                          m_isSelf3dCamera, m_offsetPos, SetData),
                         (), ())

private:
    float m_initPosY = 0;
};

// Keeps an object in a scene behind a rectangle of the interface, at the distance at which it fills the rectangle.
class CSGUIRectTransformWorldPosSnap : public Component {
public:
    struct ModelBox {
        std::string name;
        float boundSize = 0, distance = 0;
        BOOST_DESCRIBE_CLASS(ModelBox, (), (name, boundSize, distance), (), ())
    };
    std::vector<ModelBox> m_ModelBox;
    Ref<Camera> m_TargetUICamera;  // defaults to the canvas's camera
    Ref<RectTransform> m_AnchorRectTransform;
    Ref<Transform> m_Node;
    AnimationCurve m_WorldDistanceCurve = AnimationCurve::Constant(0, 1, 1);
    float worldDistanceZ = 10;
    // Height of the rectangle at which the object is `worldDistanceZ` away. Below 0: the rectangle's height at the
    // start.
    float defaultRectHeight = 10;

    void Snap();
    float GetRectTransformWorldHeight() const;
    float CalculateDistance(float boundSize);

    void Awake() override;
    void Update() override { Snap(); }

    BOOST_DESCRIBE_CLASS(CSGUIRectTransformWorldPosSnap, (Component),
                         (m_ModelBox, m_TargetUICamera, m_AnchorRectTransform, m_Node, m_WorldDistanceCurve,
                          worldDistanceZ, defaultRectHeight, Snap, CalculateDistance),
                         (), ())
};

// Fades an element out and shrinks it while the map's camera is near.
class CSGUIFadeCanvasGroupCameraDistance : public Component {
public:
    Vec2 m_SizeDelta = {};  // size while faded out
    float m_FadeDuration = 0.5f, m_FadeCameraDistance = 8;
    Ref<CanvasGroup> m_CanvasGroup;

    void StartFadeIn();
    void CompleteFadeOut();

    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override { fade_.Kill(); }

    BOOST_DESCRIBE_CLASS(CSGUIFadeCanvasGroupCameraDistance, (Component),
                         (m_SizeDelta, m_FadeDuration, m_FadeCameraDistance, m_CanvasGroup), (), ())

private:
    enum class TweenMode { None = 0, FadeIn = 1, FadeOut = 2 };
    void Fade(TweenMode mode);

    TweenMode m_FadeTweenMode = TweenMode::None;
    std::optional<Vec2> m_CacheSizeDelta;  // the original size
    Tween fade_;
};

}  // namespace client
