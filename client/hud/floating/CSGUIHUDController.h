// One floating text. It starts at the screen position of a point in the world, is offset, jumps, drifts and scales as
// its template says, fades out and returns to its pool. Distances are in the world units of the interface's camera.
//
//     text.SetBornPosition(wolf.position(), depth);
//     text.SetDirection(awayFromTheAttacker);
//     text.StartTween();
//     text.SetText("-125");
//     while (!text.OnUpdate()) ...;         // once a frame
#pragma once

#include "client/assets/pools/PooledAsset.h"
#include "engine/math/Curve.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {

using CharMap = std::unordered_map<char32_t, char32_t>;

// The interface by which floating texts use their canvas.
class CSGUIHUDTextManager {
public:
    virtual Vec3 GetGUIPosition(const Vec3& worldPosition) = 0;

protected:
    ~CSGUIHUDTextManager() = default;
};

class CSGUIHUDController : public HUDPooledAsset {
public:
    Ref<Text> HUDText;
    Ref<UIImage> HUDImage;
    Color BaseColor = Color::white;
    Ref<RectTransform> m_TweenTransform;  // the part that moves and scales; defaults to this object

    // Offsets and scaling when the text appears. Each is off if its duration or minimum is 0.
    // factor for the vertical part of the direction in which the text flies
    float m_DirYWeight = 1;
    float PunchMinPower = 0, PunchMaxPower = 0;    // limits of a random offset in the direction in which the text flies
    float RandomMinRange = 1, RandomMaxRange = 1;  // random offset in any direction
    float PunchScaleDuration = 1;                  // seconds in which the scale overshoots and swings back
    Vec3 PunchScaleValue;
    int PunchVibrato = 10;
    float PunchElasticity = 1;

    float m_ScaleCurveDuration = 0;
    AnimationCurve m_ScaleCurve;  // the text's scale, by the elapsed fraction of m_ScaleCurveDuration, 0 to 1

    // Movement along the direction: a steady one or, if its duration is 0, a series of jumps.
    float m_DirBaseMoveDuration = 0, m_DirBaseMoveDelay = 0, m_DirBaseMoveDistance = 2;
    Ease m_DirBaseMoveEase = Ease::OutQuad;
    float m_JumpDuration = 0, m_JumpDelay = 1, m_JumpPower = 1, m_JumpDistance = 2;
    int m_JumpTimes = 1;
    Ease m_JumpEase = Ease::OutQuad;
    // Additional movement by a fixed vector.
    float m_MoveDuration = 0, m_MoveDelay = 1;
    Vec3 m_MoveVector3{0, 1, 0};

    float m_FadeoutDelay = 1, m_FadeoutDuration = 1;

    // The canvas that shows this text, and the text's character replacements. Both are set by the canvas.
    Ref<CSGUIHUDTextManager> hudTextManager;
    std::shared_ptr<const CharMap> CharRemapping;

    bool SupportPunchMinPower() const { return PunchMinPower > 0; }
    bool DisablePunchMinPower() const { return !SupportPunchMinPower(); }
    bool SupportRandomMinRange() const { return RandomMinRange > 0; }
    bool DisableRandomMinRange() const { return !SupportRandomMinRange(); }
    bool SupportPunchScale() const { return PunchScaleDuration > 0; }
    bool SupportScaleCurve() const { return m_ScaleCurveDuration > 0; }
    bool SupportJump() const { return m_JumpDuration > 0; }
    bool SupportDirBaseMove() const { return m_DirBaseMoveDuration > 0; }
    bool SupportMove() const { return m_MoveDuration > 0; }

    virtual void StartTween();
    virtual void SetBornPosition(const Vec3& pos, float canvasPostionZ);
    virtual void SetDirection(const Vec3& dir);
    virtual bool OnUpdate();  // returns true when the text has returned to its pool
    virtual void SetText(const std::string& text);
    // Starts the text in a random direction, to try out a template.
    void TestTween();

    // For the auditing mode (see CSGUIHUDTextCanvasAuditingMode), in which another object replaces the text's own
    // graphics.
    Ref<SceneObject> auditingNode;
    int auditingKind = 0;
    void HideOwnLook();
    void ShowOwnLook();

    void Awake() override;
    void OnRespawnFromSpawnPool() override;
    void OnDespawnToSpawnPool() override;

    BOOST_DESCRIBE_CLASS(CSGUIHUDController, (HUDPooledAsset),
                         (HUDText, HUDImage, BaseColor, m_TweenTransform, m_DirYWeight, PunchMinPower, PunchMaxPower,
                          RandomMinRange, RandomMaxRange, PunchScaleDuration, PunchScaleValue, PunchVibrato,
                          PunchElasticity, m_ScaleCurveDuration, m_ScaleCurve, m_DirBaseMoveDuration,
                          m_DirBaseMoveDelay, m_DirBaseMoveDistance, m_DirBaseMoveEase, m_JumpDuration, m_JumpDelay,
                          m_JumpPower, m_JumpDistance, m_JumpTimes, m_JumpEase, m_MoveDuration, m_MoveDelay,
                          m_MoveVector3, m_FadeoutDelay, m_FadeoutDuration, TestTween),
                         (), ())

protected:
    Ref<CanvasGroup> m_CanvasGroup;

private:
    void StartMoves(RectTransform& moving);

    static inline std::string stringBuilder;
    std::string m_TemplateText;
    std::vector<Ref<Graphic>> m_Hidden;
    Vec3 WorldPosition, m_GUIPosition, m_GUIDir;  // m_GUIDir: direction on the screen, of length 1 or 0
    float m_ScaleCurveTimePassed = 0, m_FadeoutDelayValue = 0, m_FadeoutTimePass = 0;
};

}  // namespace client
