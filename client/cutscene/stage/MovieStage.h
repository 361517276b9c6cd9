// A small set with figures and a camera of its own, which takes the place of the map for a while. Scripts dress the
// figures; they turn by themselves or under the player's finger.
//
//     stage:CreateModel(0, "hero", 90, 1001, 3, 0, {5, 12})      -- slot, name, direction, body, weapon, wing, parts
//
// The template brings the figures (`Actors`), the plane below which they stand, and the camera.
#pragma once

#include "client/cutscene/stage/BehaviorTreeProxyArray.h"
#include "client/cutscene/stage/MovieActor.h"
#include "client/cutscene/stage/StageView.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Canvas.h"

namespace client {

class MovieStage : public BehaviorTreeProxyArray {
public:
    std::vector<Ref<MovieActor>> Actors;  // by slot
    Ref<Camera> StageCamera;
    int CanvasIndex = 10;  // the interface's layer on which texts fly
    // Its own, if its texts shall fly elsewhere: scripts give it one of the interface's cameras
    // (CSGUIManager.SetCanvasRenderModeToCamera).
    Ref<Canvas> mCanvas;
    Ref<Transform> ActorPlane;
    std::vector<Vec3> ActorDefaultPosition;  // by slot, in the world

    bool show = true, showAuto = false;  // may turn by itself, and shall
    float autoSpeed = 1;                 // degrees in a hundredth of a second

    // ---- taking over the view
    void Init();
    void Fini();
    void KillSelf();
    // The map's camera and the player's gestures alone: for a moment in which the stage shows the map, and after it.
    void EnableSceneCamera() { view_.GiveBackMap(); }
    void DisableSceneCamera() { view_.TakeMap(*this); }

    // ---- its figures
    // A direction below 0 and an empty name stay as they are. Attachments are pairs: part, id.
    void CreateModel(int index, const std::string& name, int dir, int body, int weapon, int wing,
                     const std::vector<int>& attachments);
    void SetActorOrgPosition(const std::vector<float>& positions);  // x, y, z of each slot
    void SetActiveActor(int index, bool show);
    void SetAnimation(int index, int animationID);
    void ChangeModel(int index, int id);
    void ChangeWeapon(int index, int id);
    void ChangeWing(int index, int id);
    void ChangeBodyComponent(int index, int part, int partID);
    void UseSkill(int index, int animatorID, int skillID, bool isMoving, const Vec3& movePosition, SceneObject* target,
                  const std::optional<MovieActor::Damage>& damage);
    // By the names that CreateModel gave.
    SceneObject* FindActorObject(const std::string& name) const;
    MovieActor* FindActor(const std::string& name) const;
    void PlayAnimation(const std::string& clip);  // of the stage itself

    // ---- turning
    void SetRotation(float x, float y, float z);
    void SetPostion(float x, float y, float z);
    void SetRotationSpeed(float speed);  // degrees for each pixel of a swipe, from now on
    void UnRotationTouch();
    void SetAutoRotaion(float speed, bool on);
    void AutoRotaion(float speed, bool on) { SetAutoRotaion(speed, on); }
    void UpdateAutoRotation();

    // ---- touches
    void EnableTouch(bool uiModel);  // true: touches that begin on the interface count, too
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
    MovieActor& ActorAt(int index) const;   // throws for a wrong slot
    Creature& CreatureAt(int index) const;  // and for one without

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
