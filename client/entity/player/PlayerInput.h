// Receives touches and joystick input. Each event is first passed to a script table, whose functions are named like the
// members of `InputEvent`. PlayerAvatarControl turns the events that the scripts don't handle into walks and target
// selections.
//
//     input = {onTouchDownDelegate = function(point, object) return 1 end}        -- select, but don't walk
//     Framework.PlayerInput.SetTable("input")
//
// A function that fails is logged and treated as missing, so that the player can still walk. Touches on the UI are only
// reported as `onUIElementTouchUp`.
#pragma once

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/input/Gestures.h"

namespace engine {
class OnScreenStick;
}

namespace client {

enum class InputEvent {
    // for this and the next two, a result other than 0 means that the scripts have handled the event
    onJoystickMoveStartDelegate = 0,
    onJoystickMoveDelegate = 1,  // argument: the joystick's position, x to the right, y up
    onJoystickMoveEndDelegate = 2,
    onSwipeStartDelegate = 3,
    onSwipeDelegate = 4,
    onSwipeEndDelegate = 5,
    onBtnClickDelegate = 6,
    onSingleTapDelegate = 7,
    onDoubleTapDelegate = 8,  // arguments: point, isCreature
    onSelectActorDelegate = 9,
    // arguments: point, isOnGround; a result other than 0 means that the scripts have handled the touch
    onTouchStartDelegate = 10,
    // arguments: (point), (point, object) or (point, object, handle text, handle, entity type, id, isEnemy). A result
    // below 0 drops the touch, 0 allows walking, above 0 the touch only selects.
    onTouchDownDelegate = 11,
    onTouchUpDelegate = 12,
    onPinchDelegate = 13,
    onPinchInDelegate = 14,
    onPinchOutDelegate = 15,
    onPinchEndDelegate = 16,
    onSelectTarget = 17,       // argument: handle as text; no argument if there is no target
    onOtherPlayerAttack = 18,  // argument: the attacker's handle as text
    onEntityDead = 19,         // argument: handle
    onClickAreaMap = 20,       // argument: position
    onAreaEvent = 21,          // arguments: type, event, index
    onUIElementTouchUp = 22,   // arguments: pixel, object; a result below 0 suppresses the touch effect
    Max = 23
};
BOOST_DESCRIBE_ENUM(InputEvent, onJoystickMoveStartDelegate, onJoystickMoveDelegate, onJoystickMoveEndDelegate,
                    onSwipeStartDelegate, onSwipeDelegate, onSwipeEndDelegate, onBtnClickDelegate, onSingleTapDelegate,
                    onDoubleTapDelegate, onSelectActorDelegate, onTouchStartDelegate, onTouchDownDelegate,
                    onTouchUpDelegate, onPinchDelegate, onPinchInDelegate, onPinchOutDelegate, onPinchEndDelegate,
                    onSelectTarget, onOtherPlayerAttack, onEntityDead, onClickAreaMap, onAreaEvent, onUIElementTouchUp,
                    Max)

class PlayerInput : public Component, public IGameStateListener {
public:
    static PlayerInput* Instance() { return instance_.get(); }

    // ---- called by scripts
    // Sets the script table that receives the events, by its global name. Creates the table if it is missing.
    static void SetTable(const std::string& name);
    static void Subscribe();
    static void UnSubcribe();
    static void BindJoyStick(Transform* stick);  // uses this joystick instead of the previous one
    static void FindAndBindJoyStick(const std::string& name);
    static void UnBindJoyStick();
    static void CreateTouchFilters(int count);
    static void AddTouchFilter(int index, int entityType);
    static void SetTOUCHMASK(int mask);
    static int GetSwipeEventInThisFrame();  // returns a SwipeEventType
    static int GetPinchEventInThisFrame();
    // sets how many seconds ago the last swipe and the last pinch happened
    static void LastSwipeAndPinchEventUntilNow(float& swipe, float& pinch);
    static bool IsScreenPositionOverUI(const Vec2& position);
    static float Axis2Angle(const Vec2& axis);
    static void ResetTouchTempEvents();

    static inline bool enableMobileOperate = true;  // touches move the player on mobile devices, too
    // true: touches with two or more fingers are only for the camera; they neither select anything nor move the player
    static inline bool enableMapCameraSwipe2Fingers = false;
    float touchDownInterval = 0.05f;
    bool enableTouchUIElementEffect = true;
    static bool isMobileOperate();
    static bool isCanOperate() { return !isMobileOperate() || enableMobileOperate; }

    // ---- notifying the script table
    static void OnSelectTarget(int64_t handle) { TellHandle(InputEvent::onSelectTarget, handle); }
    static void OnOtherPlayerAttack(int64_t handle) { TellHandle(InputEvent::onOtherPlayerAttack, handle); }
    static void OnEntityDead(int64_t handle);
    static void OnClickAreaMap(const Vec3& place);
    static void OnAreaEvent(int type, int eventID, int index);

    // ---- listening to gestures on the map
    void _Subscribe();
    bool isHeard() const { return isHeard_; }
    void _Unsubscribe() { isHeard_ = false; }
    // Ignores gestures while the claim lasts. For screens with a camera of their own.
    void Silence(Claim<bool>& claim) { claim.Set(isHeard_, false); }

    void StartupApplication() override;
    void QuitApplication() override { m_LuaFunctionTable = nullptr; }
    void Awake() override;
    void OnEnable() override { _Subscribe(); }
    void OnDisable() override { _Unsubscribe(); }
    void OnDestroy() override;
    void OnApplicationFocus(bool hasFocus) override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(PlayerInput, (Component),
                         (enableMobileOperate, enableMapCameraSwipe2Fingers, touchDownInterval,
                          enableTouchUIElementEffect, SetTable, Subscribe, UnSubcribe, BindJoyStick,
                          FindAndBindJoyStick, UnBindJoyStick, CreateTouchFilters, AddTouchFilter, SetTOUCHMASK,
                          GetSwipeEventInThisFrame, GetPinchEventInThisFrame, LastSwipeAndPinchEventUntilNow,
                          IsScreenPositionOverUI, Axis2Angle, ResetTouchTempEvents, isMobileOperate, isCanOperate,
                          OnSelectTarget, OnOtherPlayerAttack, OnEntityDead, OnClickAreaMap, OnAreaEvent),
                         (), ())

private:
    enum class SwipeEventType { None = 0, SwipeStart = 1, Swipe = 2, SwipeEnd = 3 };
    enum class PinchEventType { None = 0, Pinch = 1, PinchOut = 2, PinchIn = 3, PinchEnd = 4 };

    // Calls a script function; returns an empty value if it doesn't exist.
    template <class... A>
    static std::optional<int> Ask(InputEvent event, const A&... arguments);
    static void TellHandle(InputEvent event, int64_t handle);

    void Hear(const bool& gestures);
    static void HideFingersArrow();
    template <class Visit>
    void ForEachGesture(Visit visit);
    template <SwipeEventType type>
    void OnSwipe(const Gesture& gesture);
    template <PinchEventType type>
    void OnPinch(const Gesture& gesture);
    void OnDoubleTap(const Gesture& gesture);
    void OnTouchStart(const Gesture& gesture);
    void OnTouchDown(const Gesture& gesture);
    void OnTouchUp(const Gesture& gesture);
    void OnInterfaceTouchUp(const Gesture& gesture);
    void OnJoystickMoveStart();
    void OnJoystickMove(Vec2 stick);
    void OnJoystickMoveEnd();

    // What lies under a finger, and whether the scripts allow walking there.
    struct Touched {
        Vec3 point;
        Ref<SceneObject> object;
        bool mayWalk = true;
    };
    bool RayHits(const Ray& ray, Touched& touched) const;
    // Passes a touch to the scripts; returns false if they drop it.
    static bool Offer(InputEvent event, Touched& touched);
    static bool IsForCamera(const Gesture& gesture);
    static const PlayerAvatarControl::TouchFilter& FirstFilter();

    static inline Ref<PlayerInput> instance_;
    static inline std::vector<PlayerAvatarControl::TouchFilter> touchFilters;
    std::shared_ptr<LuaFunctionTable> m_LuaFunctionTable;
    Ref<engine::OnScreenStick> m_Joystick;
    bool hearsInterface_ = false;
    Claimed<bool> isHeard_{false, {this, &PlayerInput::Hear}};
    int TOUCHMASK = 0;
    double m_LastTouchDown = -1e9;                                        // game time
    double m_LastSwipeEventTimestamp = 0, m_LastPinchEventTimestamp = 0;  // real time
    SwipeEventType m_SwipeEventInThisFrame = SwipeEventType::None;
    PinchEventType m_PinchEventInThisFrame = PinchEventType::None;
};

}  // namespace client
