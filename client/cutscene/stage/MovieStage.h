// A small set with its own creatures and camera, which replaces the view of the map for a while. Lua scripts define the
// creatures' models. The set can rotate automatically or by touch.
//
//     stage:CreateModel(0, "hero", 90, 1001, 3, 0, {5, 12})      -- slot, name, direction, body, weapon, wing, parts
//
// The template contains the creatures (`Actors`), their common parent (`ActorPlane`) and the camera.
#pragma once

#include "client/cutscene/stage/BehaviorTreeProxyArray.h"
#include "client/cutscene/stage/MovieActor.h"
#include "client/cutscene/stage/StageView.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Canvas.h"

namespace client {

class MovieStage : public BehaviorTreeProxyArray {
public:
    std::vector<Ref<MovieActor>> Actors;  // one for each slot
    Ref<Camera> StageCamera;
    int CanvasIndex = 10;  // index of the UI canvas on which damage numbers appear
    // Optional canvas of the stage for damage numbers. Scripts assign a UI camera to it with
    // CSGUIManager.SetCanvasRenderModeToCamera.
    Ref<Canvas> mCanvas;
    Ref<Transform> ActorPlane;
    std::vector<Vec3> ActorDefaultPosition;  // in world space, one for each slot

    // `showAuto` switches on the stage's automatic rotation. `show` is false while the player rotates the stage, which
    // pauses the automatic rotation.
    bool show = true, showAuto = false;
    float autoSpeed = 1;  // speed of the automatic rotation, in degrees per hundredth of a second

    // ---- replacing the map's view
    void Init();
    void Fini();
    void KillSelf();
    // Give the map's camera and the player's gestures back to the game for a while, and claim them again.
    void EnableSceneCamera() { view_.GiveBackMap(); }
    void DisableSceneCamera() { view_.TakeMap(*this); }

    // ---- creatures
    // A negative direction and an empty name leave the current values. `attachments` contains pairs of part and id.
    void CreateModel(int index, const std::string& name, int dir, int body, int weapon, int wing,
                     const std::vector<int>& attachments);
    void SetActorOrgPosition(const std::vector<float>& positions);  // x, y and z for each slot
    void SetActiveActor(int index, bool show);
    void SetAnimation(int index, int animationID);
    void ChangeModel(int index, int id);
    void ChangeWeapon(int index, int id);
    void ChangeWing(int index, int id);
    void ChangeBodyComponent(int index, int part, int partID);
    void UseSkill(int index, int animatorID, int skillID, bool isMoving, const Vec3& movePosition, SceneObject* target,
                  const std::optional<MovieActor::Damage>& damage);
    // Find a creature by the name that was passed to CreateModel.
    SceneObject* FindActorObject(const std::string& name) const;
    MovieActor* FindActor(const std::string& name) const;
    void PlayAnimation(const std::string& clip);  // plays a clip on the stage's own object

    // ---- rotation
    void SetRotation(float x, float y, float z);
    void SetPostion(float x, float y, float z);
    void SetRotationSpeed(float speed);  // enables rotation by touch; degrees for each pixel of a swipe
    void UnRotationTouch();
    void SetAutoRotaion(float speed, bool on);
    void AutoRotaion(float speed, bool on) { SetAutoRotaion(speed, on); }
    void UpdateAutoRotation();

    // ---- touch input
    void EnableTouch(bool uiModel);  // sets whether gestures that begin on UI elements are handled, too
    void DisbaleTouch();
    Delegate<void(const Gesture&)> OnSimpleTap, OnDoubleTap;
    void EnableActorSimpleTab() { Listen(_enableSimpleTab, Gestures::simpleTap, OnSimpleTap, true); }
    void DisbaleActorSimpleTab() { Listen(_enableSimpleTab, Gestures::simpleTap, OnSimpleTap, false); }
    void EnableActorDoubleTab() { Listen(_enableDoubleTab, Gestures::doubleTap, OnDoubleTap, true); }
    void DisbaleActorDoubleTab() { Listen(_enableDoubleTab, Gestures::doubleTap, OnDoubleTap, false); }

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(MovieStage, (BehaviorTreeProxyArray),
                         (Actors, StageCamera, CanvasIndex, mCanvas, ActorPlane, show, showAuto, autoSpeed, Init, Fini,
                          KillSelf, EnableSceneCamera, DisableSceneCamera, CreateModel, SetActorOrgPosition,
                          SetActiveActor, SetAnimation, ChangeModel, ChangeWeapon, ChangeWing, ChangeBodyComponent,
                          PlayAnimation, SetRotation, SetPostion, SetRotationSpeed, UnRotationTouch, SetAutoRotaion,
                          AutoRotaion, UpdateAutoRotation, EnableTouch, DisbaleTouch),
                         (), ())

protected:
    MovieActor& ActorAt(int index) const;   // throws if the slot doesn't exist
    Creature& CreatureAt(int index) const;  // throws if the slot doesn't exist or has no creature

private:
    static void Listen(bool& isOn, GestureSignal& signal, const Delegate<void(const Gesture&)>& handler, bool on);
    void OnSwipe(const Gesture& gesture);
    void OnSwipeEnd(const Gesture&) { show = true; }

    StageView view_;
    bool IsInitialized = false;
    bool _enableRotaion = false, _enableSimpleTab = false, _enableDoubleTab = false;
    float _rotationSpeed = 1;
    Claim<bool> _isUIModel, shows_;
};

}  // namespace client
