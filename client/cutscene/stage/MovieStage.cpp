/*
 * Manages a stage's view, creatures, rotation and touch input. Init claims the view and the
 * stage's camera, and Fini gives them back; `IsInitialized` pairs the two, so either may be called
 * repeatedly. CreateModel has to prepare a slot before the methods that change its creature are
 * useful, and it places the creature at the position stored for the slot. Automatic rotation and
 * swipes both turn ActorPlane, and `show` pauses the former during the latter. OnDestroy undoes
 * the claims and removes the gesture handlers.
 */
#include "client/cutscene/stage/MovieStage.h"

#include "client/actor/model/Actor.h"
#include "engine/animation/Animation.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

// ---- initialisation and destruction

void MovieStage::Awake() {
    BehaviorTreeProxyArray::Awake();
    // Empty slots get a zero position, too, so that the indexes match those of `Actors`.
    for (const Ref<MovieActor>& each : Actors)
        ActorDefaultPosition.push_back(each ? each->transform().position() : Vec3::zero);
}

void MovieStage::Start() {
    Init();
    // UpdateAutoRotation is called by name about 100 times a second, so an `autoSpeed` of 0.5
    // turns the stage by about 50 degrees a second.
    InvokeRepeating("UpdateAutoRotation", 0.01f, 0.01f);
}

void MovieStage::OnDestroy() {
    Fini();
    DisbaleTouch();
    BehaviorTreeProxyArray::OnDestroy();
}

void MovieStage::Init() {
    // MovieStageScene may call Init() before Start() does; the second call then does nothing.
    // StageCamera must be set by the first call, as it is claimed only here.
    if (std::exchange(IsInitialized, true)) return;
    view_.Take(*this, CanvasIndex, mCanvas ? &mCanvas->transform() : nullptr);
    if (StageCamera) ClaimSwitch(shows_, *StageCamera, true);
}
void MovieStage::Fini() {
    if (!std::exchange(IsInitialized, false)) return;
    // the stage's camera stays off, even if it was enabled before Init()
    if (StageCamera) StageCamera->SetEnabled(false);
    shows_.End();
    view_.GiveBack();
}
void MovieStage::KillSelf() {
    // Gives the view back while the stage still exists. The call of Fini() in OnDestroy() then has
    // no effect.
    Fini();
    DestroyImmediate(sceneObject());
}

// ---- creatures

MovieActor& MovieStage::ActorAt(int index) const {
    if (index < 0 || index >= int(Actors.size()))
        throw OutOfRange(fmt::format("{} has no slot {}: the number of slots is {}", Describe(), index, Actors.size()));
    return *Actors[size_t(index)];
}
Creature& MovieStage::CreatureAt(int index) const {
    // An actor returns no creature until it has joined, so this throws for a slot whose actor
    // hasn't run Join() yet.
    Creature* creature = ActorAt(index).creature();
    if (!creature) throw MissingObject(fmt::format("slot {} of {} has no creature", index, Describe()));
    return *creature;
}

void MovieStage::CreateModel(int index, const std::string& name, int dir, int body, int weapon, int wing,
                             const std::vector<int>& attachments) {
    MovieActor& actor = ActorAt(index);
    // Must come before CreatureAt(), which throws for an actor that hasn't joined.
    actor.Join();
    Creature& creature = CreatureAt(index);
    constexpr float aboveThePlane = 0.25f;
    if (ActorPlane) {
        actor.GroundY = ActorPlane->position().y + aboveThePlane;
        actor.transform().SetParent(ActorPlane.get(), Placement::Local);
    }
    // Set after the change of parent, because the stored positions are in world space and
    // SetParent() with Placement::Local may move the creature.
    actor.transform().SetPosition(ActorDefaultPosition.at(size_t(index)));
    if (dir >= 0) creature.ChangeDir(dir, true);
    creature.InitializeShadowType(0);
    creature.ChangeBody(body);
    creature.ChangeWeapon(weapon);
    creature.ChangeWing(wing);
    if (!name.empty()) actor.sceneObject().SetName(name);
    // The list {5, 12, 7, 3} sets part 5 to id 12 and part 7 to id 3. An odd last element is left
    // out here and reported at the end, when the creature is complete.
    for (size_t i = 0; i + 1 < attachments.size(); i += 2)
        creature.ChangeBodyPart(eBodyParts(attachments[i]), attachments[i + 1]);
    actor.SetRecordingObjects(true);
    creature.SetEntityWorld(&actor);
    if (attachments.size() % 2 != 0) throw BadArgument("attachments come in pairs: part, id");
}

void MovieStage::SetActorOrgPosition(const std::vector<float>& positions) {
    // Changes only the stored positions; a creature moves there with its next CreateModel. Seven
    // numbers set two slots, and the seventh is ignored. Slots before one that is out of range
    // stay changed.
    for (size_t i = 0; i + 2 < positions.size(); i += 3) {
        if (i / 3 >= ActorDefaultPosition.size())
            throw OutOfRange(fmt::format("{} has only {} slots", Describe(), ActorDefaultPosition.size()));
        ActorDefaultPosition[i / 3] = {positions[i], positions[i + 1], positions[i + 2]};
    }
}

void MovieStage::SetActiveActor(int index, bool show) {
    // Unlike the methods that use ActorAt(), this ignores a slot that doesn't exist.
    if (index >= 0 && index < int(Actors.size()) && Actors[size_t(index)])
        Actors[size_t(index)]->sceneObject().SetActive(show);
}
void MovieStage::SetAnimation(int index, int animationID) {
    CreatureAt(index).RunAnimator(animationID, false, 1);
}
void MovieStage::ChangeModel(int index, int id) {
    CreatureAt(index).ChangeBody(id);
}
void MovieStage::ChangeWeapon(int index, int id) {
    CreatureAt(index).ChangeWeapon(id);
}
void MovieStage::ChangeWing(int index, int id) {
    CreatureAt(index).ChangeWing(id);
}
void MovieStage::ChangeBodyComponent(int index, int part, int partID) {
    CreatureAt(index).ChangeBodyPart(eBodyParts(part), partID);
}
void MovieStage::UseSkill(int index, int animatorID, int skillID, bool isMoving, const Vec3& movePosition,
                          SceneObject* target, const std::optional<MovieActor::Damage>& damage) {
    ActorAt(index).UseSkill(animatorID, skillID, isMoving, movePosition, target, damage);
}

SceneObject* MovieStage::FindActorObject(const std::string& name) const {
    // Searches below ActorPlane, where CreateModel puts the creatures. Without a plane or a name,
    // nothing is found.
    Transform* found = ActorPlane && !name.empty() ? ActorPlane->Find(name) : nullptr;
    return found ? &found->sceneObject() : nullptr;
}
MovieActor* MovieStage::FindActor(const std::string& name) const {
    SceneObject* object = FindActorObject(name);
    return object ? object->GetComponent<MovieActor>() : nullptr;
}

void MovieStage::PlayAnimation(const std::string& clip) {
    auto* animation = GetComponent<Animation>();
    if (!animation) return;
    animation->Stop();
    animation->Play(clip);
}

// ---- rotation

void MovieStage::SetRotation(float x, float y, float z) {
    if (ActorPlane) ActorPlane->SetEulerAngles({x, y, z});
}
void MovieStage::SetPostion(float x, float y, float z) {
    if (ActorPlane) ActorPlane->SetLocalPosition({x, y, z});
}

void MovieStage::SetAutoRotaion(float speed, bool on) {
    autoSpeed = speed;
    // Also ends a pause that a swipe has begun.
    show = true;
    showAuto = on;
}
void MovieStage::UpdateAutoRotation() {
    if (showAuto && show && ActorPlane) ActorPlane->Rotate({0, autoSpeed, 0});
}

void MovieStage::SetRotationSpeed(float speed) {
    _rotationSpeed = speed;
    // The handlers are added once; further calls only change the speed.
    if (std::exchange(_enableRotaion, true)) return;
    Gestures::swipe.Add({this, &MovieStage::OnSwipe});
    Gestures::swipeEnd.Add({this, &MovieStage::OnSwipeEnd});
}
void MovieStage::UnRotationTouch() {
    if (!std::exchange(_enableRotaion, false)) return;
    Gestures::swipe.Remove({this, &MovieStage::OnSwipe});
    Gestures::swipeEnd.Remove({this, &MovieStage::OnSwipeEnd});
}
void MovieStage::OnSwipe(const Gesture& gesture) {
    if (!ActorPlane) return;
    show = false;
    // With a speed of 0.5, a swipe of 20 pixels in positive x turns the stage by -10 degrees.
    // OnSwipeEnd resumes the automatic rotation.
    ActorPlane->Rotate({0, -_rotationSpeed * gesture.deltaPosition.x, 0});
}

// ---- touch input

void MovieStage::EnableTouch(bool uiModel) {
    // Only decides about gestures on UI elements. Taps and rotation have to be enabled separately.
    uiModel ? _isUIModel.Set(Gestures::sparesInterface, false) : _isUIModel.End();
}
void MovieStage::DisbaleTouch() {
    _isUIModel.End();
    DisbaleActorSimpleTab();
    DisbaleActorDoubleTab();
    UnRotationTouch();
}
void MovieStage::Listen(bool& isOn, GestureSignal& signal, const Delegate<void(const Gesture&)>& handler, bool on) {
    // The flag changes even if the handler is empty, so OnSimpleTap or OnDoubleTap must be set
    // before it is enabled. It must stay the same until it is disabled, because Remove() is given
    // the handler's current value.
    if (std::exchange(isOn, on) == on || !handler) return;
    on ? signal.Add(handler) : void(signal.Remove(handler));
}

}  // namespace client
