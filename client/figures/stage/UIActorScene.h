// The set on which windows show figures: players on their stage, a light and a camera of their own, and other things
// beside them. There is one; it is placed in a scene and outlives all others. Scripts reach it by players' indexes:
//
//     local stage = ActorSystem.UIActorScene
//     stage.ShowAndResetScene(true)                      -- the world behind it rests from now on
//     stage.ChangeModel(0, 1001, 0, 0, 0)
//     stage.HideScene()
//     stage.EnableSceneCamera()                          -- and goes on
//
// What they find there is listed in UIActorSceneScripts.cpp.
#pragma once

#include "client/figures/stage/UIActorCamera.h"
#include "client/figures/stage/UIActorSceneLightController.h"
#include "client/figures/stage/UIActorStage.h"
#include "client/figures/stage/players/UIActorPlayer.h"
#include "client/frame/base/Singleton.h"
#include "client/render/terrain/EnvironmentRenderSettings.h"
#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class LineRenderer;
}  // namespace engine

namespace client {

class CSGUIDragListeners;
class MirrorReflection;
class ScreenSnap;
class UIActorOther;
class UIActorPlayerWaterStepControl;

class UIActorScene : public SharedSingletonBehaviour<UIActorScene> {
public:
    // ---- the set's parts, from its template
    Ref<Transform> actorRoot, otherRoot, lightRoot, tableRoot, allRoot, lookAtNode, shadowLightRoot;
    std::string rendererLayerName = "3DGUI";
    Ref<UIActorCamera> actorCamera;
    Ref<ScreenSnap> screenSnap;
    Ref<UIActorStage> actorStage;
    Ref<LineRenderer> lineRenderer;
    Ref<CanvasGroup> canvasFader;
    std::vector<Ref<SceneObject>> actorPlayerPrefabs;
    Ref<MirrorReflection> mirrorReflection;
    std::vector<Strong<EnvironmentRenderSettingProfile>> environmentRenderSettingProfile;
    std::vector<Ref<SceneObject>> childTransformArray;  // that scripts switch

    std::function<void(int player, int configID)> onBodyModelChanged;
    std::function<void(int player, int part, int configID)> onAttachmentChanged;
    bool enableFLookAnimator = true;  // heads look at who watches
    UIActorSceneLightController lightController;
    int rendererLayer() const { return m_RendererLayer; }

    // ---- its players. None for an unknown index, and for one whose object others have destroyed.
    UIActorPlayer* FindPlayer(int index) const;
    // As it is registered, without a word.
    UIActorPlayer* PlainPlayer(int index) const;
    UIActorPlayer& CreatePlayer(int index, int layer, int nameID);
    UIActorPlayer& FindOrCreatePlayer(int index);
    void _ChangeModel(int index, int modelId, int poseId, int animationId, float updateDelta);
    static void LoadWeapon(UIActorPlayer& player, int weaponId);
    void DestoryPlayers(const std::vector<int>& indexArray);
    void ClearPlayers();
    void SwapActorPlayer(int index0, int index1);  // each still tells of itself under its first index
    void SetDragRotationAction(int index, CSGUIDragListeners& dragListener);

    // ---- whether the set is seen. Shown, it suspends the view of the world, which only EnableSceneCamera gives back.
    void ShowScene(float cameraAngleX, float offsetX, float offsetY, float offsetZ);
    void ShowAndResetScene(bool resetAll);
    void HideScene();
    static void EnableSceneCamera();
    void ApplyStageSettings();
    bool isHidden() const { return isHidden_; }  // since HideScene: a stage that arrives leaves the camera off
    bool isShown() const { return isShown_; }    // by its own camera or the stage's
    void EnableCamera(bool flag);
    Camera* GetUIActorCamera() const { return actorCamera ? actorCamera->cam.get() : nullptr; }
    void SetCameraAngleX(float angle);
    void SetCameraOffset(const Vec3& offset);
    void SetCameraParam(float cameraAngleX, const Vec3& offset, float fov);
    void SetCustomReflection(int profile);

    // Where heads turn: the stage's node, or else the set's own.
    Transform* GetFLookAnimatorLookAtNode() const;
    void SetFLookAnimatorLookAtNode(Transform* node);
    UIActorPlayerWaterStepControl* waterStepControl() const { return m_WaterStepControl.get(); }
    void SetWaterStepControl(UIActorPlayerWaterStepControl* ctrl, bool flag);

    // ---- its light, which others may borrow. Nothing happens while there is no set.
    static void UseActorLight(Component& component, bool flag, LightShadows shadow);
    static void SetActorLightActive(bool active, bool force);
    static void ForceActorLight(Claim<bool>& claim, bool active);  // for as long as the claim lasts
    static bool GetActorLightActiveState();

    // ---- where things are
    void ResetAllRoot();
    void SnapPlayer(UIActorPlayer& player, int anchorIndex, float distance);
    void SnapPlayer(UIActorPlayer& player, Transform& anchorTransform, float distance);
    // Where an interface's camera shows what glows on a player's hang point; zero when nothing does.
    Vec3 GetEffectPosByHP(int index, const std::string& hp, int cameraIndex) const;

    // ---- other things, by numbers of their own
    void ChangeOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation, const Vec3& scale);
    void SetOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation, const Vec3& scale);
    void ShowOther(int index, bool isShow);
    void ClearOthers();

    // ---- a line, also through what glows on a player's hang points
    void SetLine(std::vector<Vec3> points);
    void SetLineByHP(int index, std::vector<std::string> hangPoints);

    void SetCanvasFader(float fade, float duration, std::function<void()> onFaderComplete);

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(UIActorScene, (Component),
                         (actorRoot, otherRoot, lightRoot, tableRoot, allRoot, lookAtNode, shadowLightRoot,
                          rendererLayerName, actorCamera, screenSnap, actorStage, lineRenderer, canvasFader,
                          actorPlayerPrefabs, mirrorReflection, environmentRenderSettingProfile, childTransformArray,
                          lightController),
                         (), ())

private:
    void SuspendWorldView();
    void ReflectProfile();
    void DarkenStage();
    Sequence LoadProfiles();
    void OnProfilesLoaded(const std::vector<PostProcessProfile*>& profiles, const AssetRefPtr& bundle);
    Vec3 _CalculateActorPosition(const Vec3& offsetAdjust);
    UIActorOther& ShowOtherObject(int index, const std::string& abName, const Vec3& rotation, const Vec3& scale);

    LightClaim light_;
    struct {
        Claim<bool> input, signs, tips;
    } suspended_;  // of the world
    Claim<bool> closeLook_;
    std::vector<Claim<bool>> darkened_;  // lights of the stage, while nobody sees it
    bool isHidden_ = false, isShown_ = false;
    int m_RendererLayer = 0, m_RenderSettingsIndex = 0;
    OrderedMap<int, Ref<UIActorPlayer>> _playerDic;
    OrderedMap<int, Ref<UIActorOther>> _otherDic;
    std::vector<std::string> _hpNames;  // that the line follows, on the player
    int _curLineAtIndex = -1;
    float _cameraAngleX = 0;
    Vec3 _cameraOffset;
    Tween m_CanvasFade;
    std::function<void()> onCanvasFaded_;
    AssetRefHolder m_PostProcessProfileAssetRef;
    Ref<UIActorPlayerWaterStepControl> m_WaterStepControl;
};

}  // namespace client
