// Controls the local player: which creature it is, and how it reacts to taps, held touches, the joystick and teleport
// points.
//
//     if (Creature* player = EntityManager::MainPlayer()) ...
//     PlayerAvatarControl::OnJoystickMove({0, 1});      // away from the camera; called in each frame while it is held
//     PlayerAvatarControl::CallWalkCommand(place, true, true);
//
// All functions do nothing if there is no living player. Main thread.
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
    // ---- identity
    static bool HasPlayer() { return LocalPlayer::creature() != nullptr; }
    static int64_t PlayerHandle() { return _s_PlayerHandle; }
    static int GetPlayerJob();  // the profession; -1 without a player
    // Makes this creature the local player. Also updates the camps of all other creatures, since they depend on the
    // player's.
    static void SetPlayerAvatar(ICreature* avatar);
    static void Reset();
    static inline Signal<void(int64_t playerID)> onPlayerCreated;

    static void EnterMode();
    static void LeaveMode();

    // ---- touches. `filter` lists further entity types that a tap selects besides enemies. Without `mayWalk` a tap
    // only selects.
    using TouchFilter = std::unordered_set<int>;
    // where the touch began, where it is held, and where it ended, in screen pixels
    static inline Vec2 FingerStartPoint, FingerDownPoint, FingerUpPoint;
    // Touching the ground within this many metres of the player stops the player.
    static inline float TouchDownDragDistance = 0.5f;
    // On a desktop, a press that lasts longer than this many seconds steers the player instead of counting as a tap.
    static inline float TouchSwitchToJoyStickInterval = 0.3f;
    static void OnTouchStart();
    static void OnTouchDown(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk);
    static void OnTouchUp(const Vec3& point, SceneObject* object, const TouchFilter& filter, bool mayWalk);
    // The touch was interrupted, or its end won't be reported. Stops the player if it steered him.
    static void OnTouchLost();

    // ---- joystick: x to the right, y up
    static bool IsJoyMove();  // whether the joystick is steering the player
    static void OnJoystickMoveStart();
    static void OnJoystickMove(const Vec2& stick);
    static void OnJoystickMove(float x, float y) { OnJoystickMove({x, y}); }
    static void OnJoystickMoveEnd();
    static void ResetWalkToAngleSet();  // makes the next joystick event start a new walk, even in the same direction

    // Starts a walk. Returns false if the player can't walk, and shows a message about it now and then. If a cast
    // prevents the walk and `addTail` is set, the walk starts after the cast.
    static bool CallWalkCommand(const Vec3& target, bool showGotoMarker, bool addTail);
    static inline float CantWalkNotifyCD = 3;  // seconds between two messages that the player can't walk somewhere

    // ---- the player's target with its selection ring, and the marker at the end of a walk
    static void OnSelectTarget(Creature* creature);  // sets the target selected by the user; null clears it
    static void LetGoByTap();
    static void OnEntityDead(const Creature& creature);
    static void SwapSelectionEffect(const CreaturePtr& before, const CreaturePtr& now);
    static void ReSelect(Creature& creature);
    static bool IsSelected(const Creature& creature);
    static void ClearCurrentSelectEffect();
    static void PlayGotoEffect(const Vec3& point);
    static void StopGotoEffect();
    // Metres at which a monster is deselected, by monster type; 0 stands for all other types. Set by scripts.
    static inline std::map<int, float> CancelSelectDistance;

    // Return the point where a ray meets the plane at the player's feet, and its direction from the player.
    static bool GetTouchPosition(const Ray& ray, Vec3& point);
    static bool GetTouchDirection(const Ray& ray, Vec3& direction);

    // ---- teleports
    // If the player stands on an enabled teleport point, starts the teleport and returns true.
    static bool CheckIfArrivedTeleport();
    static void DepartFromTeleport(int teleportID, float x, float y, int dir, int camYaw, int behaviorID);
    static void EnableCheckTeleport(bool flag) { s_canCheckTeleport = flag; }
    static bool GetCanCheckTeleport() { return s_canCheckTeleport && !s_isAllTeleportDisabled; }
    // Returns whether the teleport is disabled. If it is, shows the reason to the player.
    static bool IsTeleportDisabled(const teleportconfig& teleport, Creature& player);
    // If the player's level is too low for the teleport's destination, shows a warning and returns true.
    static bool IsTransferPoinDisabled(const teleportconfig& teleport, const Creature& player);
    // Disables the teleports whose flag is true, with the given reason, and enables the others. std::nullopt enables
    // all.
    static void SetTeleportDisabled(const std::optional<std::vector<int>>& ids, const std::vector<bool>& flags,
                                    const std::vector<std::string>& reasons);
    static void SetAllTeleportDisabled(bool flag) { s_isAllTeleportDisabled = flag; }
    static void ResetTeleportDisabled();
    // Seconds between two messages about a disabled teleport. The second value is only stored for scripts.
    static inline float s_disabledTeleportErrorInterval = 3, s_teleportCheckInterval = 3;
    static std::function<bool(int teleportID)> isTrainStation;  // whether a train leaves from this teleport point

    // ---- camera distance, which is greater while riding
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
