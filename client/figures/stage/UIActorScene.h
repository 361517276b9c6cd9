// The 3D set that shows character previews in UI windows: players on a stage, with their own light and camera, and
// further objects. There is only one; it is part of a scene and stays across scene changes. Lua scripts address the
// players by index:
//
//     local stage = ActorSystem.UIActorScene
//     stage.ShowAndResetScene(true)                      -- pauses the world's view: input, overhead displays, tips
//     stage.ChangeModel(0, 1001, 0, 0, 0)
//     stage.HideScene()
//     stage.EnableSceneCamera()                          -- resumes it
//
// UIActorSceneScripts.cpp and UIActorPlayerScripts.cpp list everything that scripts can call.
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
    // ---- assigned in the template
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
    std::vector<Ref<SceneObject>> childTransformArray;  // objects that scripts switch on and off by index

    std::function<void(int player, int configID)> onBodyModelChanged;
    std::function<void(int player, int part, int configID)> onAttachmentChanged;
    bool enableFLookAnimator = true;  // lets the players' heads look at the viewer
    UIActorSceneLightController lightController;
    int rendererLayer() const { return m_RendererLayer; }

    // ---- the players. FindPlayer returns null if the index is unknown, or if the player's object has been destroyed.
    UIActorPlayer* FindPlayer(int index) const;
    // Like FindPlayer, but doesn't log an error if the object has been destroyed.
    UIActorPlayer* PlainPlayer(int index) const;
    UIActorPlayer& CreatePlayer(int index, int layer, int nameID);
    UIActorPlayer& FindOrCreatePlayer(int index);
    void _ChangeModel(int index, int modelId, int poseId, int animationId, float updateDelta);
    static void LoadWeapon(UIActorPlayer& player, int weaponId);
    void DestoryPlayers(const std::vector<int>& indexArray);
    void ClearPlayers();
    // Exchanges the indices of two players. Callbacks still report each player's original index.
    void SwapActorPlayer(int index0, int index1);
    void SetDragRotationAction(int index, CSGUIDragListeners& dragListener);

    // ---- showing and hiding. Showing pauses the view of the world until EnableSceneCamera is called.
    void ShowScene(float cameraAngleX, float offsetX, float offsetY, float offsetZ);
    void ShowAndResetScene(bool resetAll);
    void HideScene();
    static void EnableSceneCamera();
    void ApplyStageSettings();
    // true after HideScene(); a stage that is loaded then leaves the camera off
    bool isHidden() const { return isHidden_; }
    // whether the character previews are shown, by this scene's own camera or by that of the stage
    bool isShown() const { return isShown_; }
    void EnableCamera(bool flag);
    Camera* GetUIActorCamera() const { return actorCamera ? actorCamera->cam.get() : nullptr; }
    void SetCameraAngleX(float angle);
    void SetCameraOffset(const Vec3& offset);
    void SetCameraParam(float cameraAngleX, const Vec3& offset, float fov);
    void SetCustomReflection(int profile);

    // The target that heads look at: the stage's node, or else that of the set.
    Transform* GetFLookAnimatorLookAtNode() const;
    void SetFLookAnimatorLookAtNode(Transform* node);
    UIActorPlayerWaterStepControl* waterStepControl() const { return m_WaterStepControl.get(); }
    void SetWaterStepControl(UIActorPlayerWaterStepControl* ctrl, bool flag);

    // ---- the light, which other components may use. These functions do nothing while no UIActorScene exists.
    static void UseActorLight(Component& component, bool flag, LightShadows shadow);
    static void SetActorLightActive(bool active, bool force);
    // switches the light on or off for as long as the claim lasts
    static void ForceActorLight(Claim<bool>& claim, bool active);
    static bool GetActorLightActiveState();

    // ---- positions
    void ResetAllRoot();
    void SnapPlayer(UIActorPlayer& player, int anchorIndex, float distance);
    void SnapPlayer(UIActorPlayer& player, Transform& anchorTransform, float distance);
    // Converts the position of the effect on a player's attachment point to the space of a UI camera. Returns 0 if
    // there is no effect.
    Vec3 GetEffectPosByHP(int index, const std::string& hp, int cameraIndex) const;

    // ---- further objects, by index
    void ChangeOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation, const Vec3& scale);
    void SetOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation, const Vec3& scale);
    void ShowOther(int index, bool isShow);
    void ClearOthers();

    // ---- a line through given points, or through the effects on a player's attachment points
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

    ProfileClaim light_;
    struct {
        Claim<bool> input, signs, tips;
        // pause the player's input, the overhead displays and the messages at the bottom until EnableSceneCamera is
        // called
    } suspended_;
    Claim<bool> closeLook_;
    std::vector<Claim<bool>> darkened_;  // the stage's environment settings, disabled while it is hidden
    bool isHidden_ = false, isShown_ = false;
    int m_RendererLayer = 0, m_RenderSettingsIndex = 0;
    OrderedMap<int, Ref<UIActorPlayer>> _playerDic;
    OrderedMap<int, Ref<UIActorOther>> _otherDic;
    std::vector<std::string> _hpNames;  // attachment points with the effects that the line connects; see SetLineByHP
    int _curLineAtIndex = -1;
    float _cameraAngleX = 0;
    Vec3 _cameraOffset;
    Tween m_CanvasFade;
    std::function<void()> onCanvasFaded_;
    AssetRefHolder m_PostProcessProfileAssetRef;
    Ref<UIActorPlayerWaterStepControl> m_WaterStepControl;
};

}  // namespace client
