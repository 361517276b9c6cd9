#include "client/entity/player/PlayerInput.h"

#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gui/effects/TouchUIElementEffect.h"
#include "client/scene/MapHelper.h"
#include "client/ui/touch/CamouflageForUI.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptState.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Platform.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

template <class... A>
std::optional<int> PlayerInput::Ask(InputEvent event, const A&... arguments) {
    // Copies the pointer, because the called function may replace the table.
    const std::shared_ptr<LuaFunctionTable> table = instance_ ? instance_->m_LuaFunctionTable : nullptr;
    if (!table || !table->Callable(int(event))) return std::nullopt;
    std::optional<int> answer;
    Attempt(TypeOf<InputEvent>().EnumName(int(event)), [&] { answer = table->CallIntRet(int(event), arguments...); });
    return answer;
}

// ---- lifecycle

bool PlayerInput::isMobileOperate() {
    return Platform::isMobile();
}

void PlayerInput::Awake() {
    instance_ = this;
    TOUCHMASK = 1 << SceneDefault::LAYER_NAV | 1 << SceneDefault::LAYER_ACTOR;
    if (touchFilters.empty()) CreateTouchFilters(1);
    enableTouchUIElementEffect = AppDataModel::AppConfig_GetBool("enableTouchUIElementEffect", true);
    enableMobileOperate = AppDataModel::AppConfig_GetBool("enableMobileOperate", true);
    SceneObject& fingers = SceneObject::Create("Gestures");
    fingers.KeepAcrossScenes();
    fingers.AddComponent<Gestures>();
}

// Notifies the scripts that an entity has died. The argument is the entity's handle.
static void HearDeath(const MsgDispatcher::Parms& parms) {
    PlayerInput::OnEntityDead(parms.at(0).As<int64_t>());
}
// Notifies the scripts that another player attacks the local player. The last argument is the attacker's handle as
// text.
static void HearAttack(const MsgDispatcher::Parms& parms) {
    if (!parms.empty())
        PlayerInput::OnOtherPlayerAttack(std::strtoll(parms.back().As<std::string>().c_str(), nullptr, 10));
}

void PlayerInput::StartupApplication() {
    MsgDispatcher::AddEventListener(GlobalEventType::GAMELOGIC_ENTITY_DEAD_BROACAST, {HearDeath, {}});
    MsgDispatcher::AddEventListener(GlobalEventType::MAIN_PLAYER_ATTACKED, {HearAttack, {}});
}

void PlayerInput::OnDestroy() {
    m_LuaFunctionTable = nullptr;
    if (hearsInterface_) Gestures::interfaceTouchUp.Remove({this, &PlayerInput::OnInterfaceTouchUp});
}

// Ends steering by joystick when the window loses focus, because the joystick's release wouldn't be reported.
void PlayerInput::OnApplicationFocus(bool hasFocus) {
    if (!hasFocus && PlayerAvatarControl::IsJoyMove()) PlayerAvatarControl::OnJoystickMoveEnd();
}

void PlayerInput::Update() {
    ResetTouchTempEvents();
}

void PlayerInput::SetTable(const std::string& name) {
    if (!instance_) return;
    ScriptState& scripts = ScriptState::current();
    if (!scripts.Table(name)) scripts.Set(name, ScriptTable::New());
    auto table = std::make_shared<LuaFunctionTable>(scripts.Table(name), int(InputEvent::Max));
    table->BindMethods<InputEvent>();
    instance_->m_LuaFunctionTable = std::move(table);
}

// ---- joystick

void PlayerInput::BindJoyStick(Transform* stick) {
    auto* control = stick ? stick->GetComponent<OnScreenStick>() : nullptr;
    if (!instance_ || !control || control == instance_->m_Joystick.get()) return;
    UnBindJoyStick();  // the previous joystick may still be fading out
    instance_->m_Joystick = control;
    control->onMoveStart.Add({instance_.get(), &PlayerInput::OnJoystickMoveStart});
    control->onMove.Add({instance_.get(), &PlayerInput::OnJoystickMove});
    control->onMoveEnd.Add({instance_.get(), &PlayerInput::OnJoystickMoveEnd});
}
void PlayerInput::FindAndBindJoyStick(const std::string& name) {
    if (SceneObject* object = SceneObject::Find(name)) BindJoyStick(&object->transform());
}
void PlayerInput::UnBindJoyStick() {
    OnScreenStick* control = instance_ ? std::exchange(instance_->m_Joystick, {}).get() : nullptr;
    if (!control) return;
    control->onMoveStart.Remove({instance_.get(), &PlayerInput::OnJoystickMoveStart});
    control->onMove.Remove({instance_.get(), &PlayerInput::OnJoystickMove});
    control->onMoveEnd.Remove({instance_.get(), &PlayerInput::OnJoystickMoveEnd});
    if (control->held()) instance_->OnJoystickMoveEnd();
}

void PlayerInput::OnJoystickMoveStart() {
    if (Ask(InputEvent::onJoystickMoveStartDelegate).value_or(0) == 0) PlayerAvatarControl::OnJoystickMoveStart();
}
void PlayerInput::OnJoystickMove(Vec2 stick) {
    if (Ask(InputEvent::onJoystickMoveDelegate, stick).value_or(0) == 0) PlayerAvatarControl::OnJoystickMove(stick);
}
void PlayerInput::OnJoystickMoveEnd() {
    if (Ask(InputEvent::onJoystickMoveEndDelegate).value_or(0) == 0) PlayerAvatarControl::OnJoystickMoveEnd();
}
float PlayerInput::Axis2Angle(const Vec2& axis) {
    return std::atan2(axis.x, axis.y) * kRadToDeg;
}

// ---- touches

bool PlayerInput::IsForCamera(const Gesture& gesture) {
    return !MapCameraLocator::mainMapCamera() || (enableMapCameraSwipe2Fingers && gesture.fingerCount >= 2);
}

bool PlayerInput::RayHits(const Ray& ray, Touched& touched) const {
    constexpr float farthest = 1000;
    RaycastHit hit;
    if (!Physics::Raycast(ray, farthest, hit, TOUCHMASK)) return false;
    touched.point = hit.point;
    touched.object = &hit.collider->sceneObject();
    return true;
}

static Creature* CreatureOn(const Ref<SceneObject>& object) {
    return object && object->layer() == SceneDefault::LAYER_ACTOR ? object->GetComponent<Creature>() : nullptr;
}

bool PlayerInput::Offer(InputEvent event, Touched& touched) {
    std::optional<int> answer;
    if (const Creature* creature = CreatureOn(touched.object)) {
        const Creature* player = EntityManager::MainPlayer();
        answer = Ask(event, touched.point, touched.object.get(), creature->stringHandle(), creature->handle(),
                     creature->entityType(), creature->entityID(), player && player->IsEnemy(*creature));
    } else if (touched.object) {
        answer = Ask(event, touched.point, touched.object.get());
    } else {
        answer = Ask(event, touched.point);
    }
    touched.mayWalk = answer.value_or(0) == 0;
    return answer.value_or(0) >= 0;
}

void PlayerInput::OnTouchStart(const Gesture& gesture) {
    if (IsForCamera(gesture)) return;
    PlayerAvatarControl::FingerStartPoint = gesture.position;
    const Ray ray = MapCameraLocator::mainMapCamera()->ScreenRay(gesture.position);
    RaycastHit ground;
    const bool isOnGround =
        Physics::Raycast(ray, std::numeric_limits<float>::max(), ground, 1 << SceneDefault::LAYER_NAV);
    if (Ask(InputEvent::onTouchStartDelegate, ray.origin, isOnGround).value_or(0) == 0)
        PlayerAvatarControl::OnTouchStart();
}

void PlayerInput::OnTouchDown(const Gesture& gesture) {
    if (IsForCamera(gesture) || Time::exactTime() - m_LastTouchDown < touchDownInterval) return;
    m_LastTouchDown = Time::exactTime();
    if (PlayerAvatarControl::IsJoyMove()) return;
    PlayerAvatarControl::FingerDownPoint = gesture.position;
    const Ray ray = MapCameraLocator::mainMapCamera()->ScreenRay(gesture.position);
    Touched touched;
    if (!RayHits(ray, touched) && !PlayerAvatarControl::GetTouchPosition(ray, touched.point)) return;
    if (Offer(InputEvent::onTouchDownDelegate, touched))
        PlayerAvatarControl::OnTouchDown(touched.point, touched.object.get(), FirstFilter(), touched.mayWalk);
}

void PlayerInput::HideFingersArrow() {
    PlayerAvatar* player = PlayerAvatarControl::IsJoyMove() ? nullptr : PlayerAvatar::Instance();
    if (player) player->ShowDirectionArrow(false);
}

// A touch outside the map stands for the farthest reachable point in its direction.
void PlayerInput::OnTouchUp(const Gesture& gesture) {
    if (IsForCamera(gesture) || !PlayerAvatarControl::HasPlayer() || PlayerAvatarControl::IsJoyMove()) return;
    HideFingersArrow();  // wherever the finger is lifted
    if (gesture.canceled) return PlayerAvatarControl::OnTouchLost();
    PlayerAvatarControl::ResetWalkToAngleSet();  // the touch no longer steers the player
    PlayerAvatarControl::FingerUpPoint = gesture.position;
    const Ray ray = MapCameraLocator::mainMapCamera()->ScreenRay(gesture.position);
    Touched touched;
    if (!RayHits(ray, touched)) {
        constexpr float farthest = 65535;
        Vec3 direction;
        if (!PlayerAvatarControl::GetTouchDirection(ray, direction) ||
            !MapHelper::GridPathOnDirection(LocalPlayer::transform()->position(), direction, farthest, touched.point))
            return;
    }
    if (Offer(InputEvent::onTouchUpDelegate, touched))
        PlayerAvatarControl::OnTouchUp(touched.point, touched.object.get(), FirstFilter(), touched.mayWalk);
}

void PlayerInput::OnDoubleTap(const Gesture& gesture) {
    const Camera* eye = MapCameraLocator::mainMapCamera();
    Touched touched;
    if (eye && RayHits(eye->ScreenRay(gesture.position), touched))
        Ask(InputEvent::onDoubleTapDelegate, touched.point, CreatureOn(touched.object) != nullptr);
}

void PlayerInput::OnInterfaceTouchUp(const Gesture& gesture) {
    const int answer = Ask(InputEvent::onUIElementTouchUp, gesture.position, gesture.pickedInterface.get()).value_or(0);
    if (answer >= 0 && enableTouchUIElementEffect) TouchUIElementEffect::PlayAt(gesture.position);
}

bool PlayerInput::IsScreenPositionOverUI(const Vec2& position) {
    std::vector<RaycastResult> results;
    if (const EventSystem* events = EventSystem::current()) events->RaycastAll(position, results);
    return std::any_of(results.begin(), results.end(), [](const RaycastResult& result) {
        return !Contains(CamouflageForUI::IgnoreList, result.object);
    });
}

void PlayerInput::SetTOUCHMASK(int mask) {
    if (instance_) instance_->TOUCHMASK = mask;
}

// ---- entity types that a tap selects besides enemies

const PlayerAvatarControl::TouchFilter& PlayerInput::FirstFilter() {
    static const PlayerAvatarControl::TouchFilter none;
    return touchFilters.empty() ? none : touchFilters[0];
}

void PlayerInput::CreateTouchFilters(int count) {
    constexpr int most = 1024;
    touchFilters.assign(size_t(std::clamp(count, 0, most)), {});
}
void PlayerInput::AddTouchFilter(int index, int entityType) {
    At(touchFilters, index).insert(entityType);
}

// ---- notifying the scripts

void PlayerInput::TellHandle(InputEvent event, int64_t handle) {
    if (handle == 0)
        Ask(event);
    else
        Ask(event, std::to_string(handle));
}
void PlayerInput::OnEntityDead(int64_t handle) {
    Ask(InputEvent::onEntityDead, handle);
}
void PlayerInput::OnClickAreaMap(const Vec3& place) {
    Ask(InputEvent::onClickAreaMap, place);
}
void PlayerInput::OnAreaEvent(int type, int eventID, int index) {
    Ask(InputEvent::onAreaEvent, type, eventID, index);
}

}  // namespace client
