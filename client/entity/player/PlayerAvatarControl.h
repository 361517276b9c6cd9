// The local player: which creature he is, and what he does when a finger taps or is held, when the stick leads him, and
// when he stands on a teleport.
//
//     if (Creature* player = EntityManager::MainPlayer()) ...
//     PlayerAvatarControl::OnJoystickMove({0, 1});      // away from the camera, each frame that the stick is held
//     PlayerAvatarControl::CallWalkCommand(place, true, true);
//
// Everything does nothing without a living player. Main thread.
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "engine/core/Signal.h"
#include "engine/core/Variant.h"

namespace engine {
struct Ray;
}

namespace client {

class Creature;
class CreaturePtr;
class PoseHeightOffsetScriptableObject;
struct teleportconfig;

class PlayerAvatarControl {
public:
    // ---- who he is
    static bool HasPlayer() { return LocalPlayer::creature() != nullptr; }
    static int64_t PlayerHandle() { return _s_PlayerHandle; }
    static int GetPlayerJob();  // -1: nobody
    // Everybody is friend or foe anew.
    static void SetPlayerAvatar(ICreature* avatar);
    static void Reset();
    static inline Signal<void(int64_t playerID)> onPlayerCreated;

    static void EnterMode();
    static void LeaveMode();

    // ---- fingers. `filter`: kinds that a tap selects though they are no enemies; without `mayWalk` it only selects.
    using TouchFilter = std::unordered_set<int>;
    static inline Vec2 FingerStartPoint, FingerDownPoint, FingerUpPoint;  // pixels
    static inline float TouchDownDragDistance = 0.5f;                     // pixels, and metres around the player
    static inline float TouchSwitchToJoyStickInterval = 0.3f;             // on a desktop: held longer it leads him
    static void OnTouchStart();
    static void OnTouchDown(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk);
    static void OnTouchUp(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk);

    // ---- the stick: x to the right, y up
    static bool IsJoyMove();  // it leads him
    static void OnJoystickMoveStart();
    static void OnJoystickMove(const Vec2& stick);
    static void OnJoystickMove(float x, float y) { OnJoystickMove({x, y}); }
    static void OnJoystickMoveEnd();
    static void ResetWalkToAngleSet();  // the next step plans its way anew

    // False when he can't; he is told so now and then. Where a skill keeps him, `addTail` lets him go afterwards.
    static bool CallWalkCommand(const Vec3& target, bool showGotoMarker, bool addTail);
    static inline float CantWalkNotifyCD = 3;  // seconds between two such words

    // ---- his target and its ring, and the marker where he walks to
    static void OnSelectTarget(Creature* creature);  // by hand; none lets go
    static void LetGoByTap();
    static void OnEntityDead(const Creature& creature);
    static void SwapSelectionEffect(const CreaturePtr& before, const CreaturePtr& now);
    static void ReSelect(Creature& creature);
    static bool IsSelected(const Creature& creature);
    static void ClearCurrentSelectEffect();
    static void PlayGotoEffect(const Vec3& point);
    static void StopGotoEffect();
    // By type of monster, 0 for all others: farther away they are let go. Filled by scripts.
    static inline std::map<int, float> CancelSelectDistance;

    // Where a ray meets the plane at his feet, and where that is from him.
    static bool GetTouchPosition(const Ray& ray, Vec3& point);
    static bool GetTouchDirection(const Ray& ray, Vec3& direction);

    // ---- teleports
    static bool CheckIfArrivedTeleport();  // true: he departs
    static void DepartFromTeleport(int teleportID, float x, float y, int dir, int camYaw, int behaviorID);
    static void EnableCheckTeleport(bool flag) { s_canCheckTeleport = flag; }
    static bool GetCanCheckTeleport() { return s_canCheckTeleport && !s_isAllTeleportDisabled; }
    // Tells the player why.
    static bool IsTeleportDisabled(const teleportconfig& teleport, Creature& player);
    static bool IsTransferPoinDisabled(const teleportconfig& teleport, const Creature& player);  // his level is too low
    // Closes those with a true flag, for that reason, and opens the others. None opens all.
    static void SetTeleportDisabled(const std::optional<std::vector<int>>& ids, const std::vector<bool>& flags,
                                    const std::vector<std::string>& reasons);
    static void SetAllTeleportDisabled(bool flag) { s_isAllTeleportDisabled = flag; }
    static void ResetTeleportDisabled();
    // Seconds between two words about a closed one. The other is kept for the scripts.
    static inline float s_disabledTeleportErrorInterval = 3, s_teleportCheckInterval = 3;
    static std::function<bool(int teleportID)> isTrainStation;  // whether one leaves by train there

    // ---- the camera, which sits higher behind a rider
    static void SetMapCameraDistanceOffset(float distance);
    static void SetMapCameraDampingThenRestore(const PoseHeightOffsetScriptableObject* offset);

private:
    static void OnEntityCollectable(const std::vector<Variant>& args);
    static void SpawnCurrentSelectEffect(Creature& creature);
    static void DestroyGotoEffect();
    static void ForgetSteering();

    static inline int64_t _s_PlayerHandle = 0;
    static inline bool s_canCheckTeleport = true, s_isAllTeleportDisabled = false;
};

}  // namespace client
