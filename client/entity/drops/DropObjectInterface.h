// The script functions for drops: callbacks, settings for automatic pickup, and how drops move.
//
//     local Drops = Lua.DropObjectInterface
//     Drops.SetAutoPickupSettingWithAllColor(3, true)                 -- all potions
//     Drops.Create_DropObjectCollector(heroHandle)
//     Drops.SetOnDropObjectPickupCallback(function(result, handle) ... end, function(result, handle) ... end)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/Transform.h"

namespace client {

class Creature;

class DropObjectInterface {
public:
    // ---- notifying the scripts
    using Answer = Delegate<void(int result, int64_t drop)>;
    static inline Answer onDropObjectPickupSuccess, onDropObjectPickupError;
    static inline Delegate<void(const std::vector<int>& idsAndCounts)> onUpdateLuaDropInfoCallback;
    // Called when a drop should fly to the bag button. `x` and `y` are the drop's position on the screen in pixels, `z`
    // is its distance from the camera in metres.
    static inline Delegate<void(float x, float y, float z)> onClientDropToBagBtnCallback;
    static inline Delegate<std::optional<std::string>(int awardType, int awardID, int count)> getDropHUDNameCallBack;

    static void SetOnDropObjectPickupCallback(Answer okcb, Answer errcb);
    static void SetOnUpdateLuaDropInfoCallback(Delegate<void(const std::vector<int>&)> callback);
    static void SetClientDropToBagBtnCallback(Delegate<void(float, float, float)> callback);
    static void SetDropHUDNameCallBack(Delegate<std::optional<std::string>(int, int, int)> callback);
    static std::optional<std::string> GetDropHUDName(int awardType, int awardID, int count);

    // ---- full bags and automatic pickup, by type and colour
    static void SetBagIsFull(int bagType, bool isFull) { s_BagStateDict[bagType] = isFull; }
    static bool IsBagFull(int bagId);
    static void SetAutoPickupSetting(int dropType, int color, bool value);
    static void SetAutoPickupSettingWithAllColor(int dropType, bool value);
    static bool CheckAutoPickupSetting(int dropType, int color);

    // ---- collectors
    static void Create_DropObjectCollector(int64_t handler);
    static void Enable_DropObjectCollector(int64_t handler, bool enable);
    // Shows the message, but at most one every `notifyMsgTimeInterval` seconds.
    static void NotifyPickupFailedMessage(const std::string& msg);

    // ---- movement
    static void SetDropObjectBallistic(const std::string& movement, float speed);
    static void SetMonsterDropAnimation(int ease, float speed);
    static inline std::string dropObjectBallisticMovement = "dropObjectPickupTrace";
    static inline float dropObjectBallisticMovementSpeed = 10;
    static inline int monsterDropGroupEase = 6;
    static inline float monsterDropGroupMoveSpeed = 5;
    static inline float monsterDropGroupDelay = 0.1f;  // seconds between two drops of one monster
    static inline bool enableDropObjectRandomRotation = false;
    // Plays an effect that flies from `source` to the creature. Does nothing if they are very close.
    static void ProjectTracer(const Creature& target, const Transform& source, const std::string& effectMovement,
                              float effectSpeed, int effectId, int hitEffectId);

    // ---- positions of the client's own drops: on square rings around the monster or player from which they come
    // Sets how far drops may lie from the centre of the rings, in metres. Keeps the positions of earlier ranges, so
    // some positions occur twice.
    static void SetClientDropRange(int range);
    // Adds the offset of the drop number `index` from the centre of the rings to `x` and `y`, in centimetres.
    static void GetClientDropPosOffset(int index, int& x, int& y);
    static void ClearClientDropEvent();

    // ---- time between two pickups in milliseconds, and their range in centimetres
    static inline int defaultPickupCoolDown = 500, defaultPickupRange = 50;
    static inline int minPickupCoolDown = 0, minPickupRange = 30;
    static inline float notifyMsgTimeInterval = 5;  // minimum time in seconds between two messages about failed pickups
    // For auto-play: how many seconds the player waits at a drop, and the squared distances up to which the player
    // walks to one.
    static inline float aiPickupTimeout = 1;
    static inline float minSqrDistEnterPickupAI = std::numeric_limits<float>::max(),
                        minSqrDistInTimeOfOwnershipEnterPickupAI = std::numeric_limits<float>::max(),
                        minSqrDistBagIsFullEnterPickupAI = 2147483648.0f,
                        minSqrDistNotifyInTimeOfOwnership = std::numeric_limits<float>::max();

    BOOST_DESCRIBE_CLASS(DropObjectInterface, (),
                         (SetOnDropObjectPickupCallback, SetOnUpdateLuaDropInfoCallback, SetClientDropToBagBtnCallback,
                          SetDropHUDNameCallBack, GetDropHUDName, SetDropObjectBallistic, SetMonsterDropAnimation,
                          SetBagIsFull, IsBagFull, SetAutoPickupSetting, SetAutoPickupSettingWithAllColor,
                          CheckAutoPickupSetting, SetClientDropRange, ClearClientDropEvent, Create_DropObjectCollector,
                          Enable_DropObjectCollector, NotifyPickupFailedMessage, monsterDropGroupDelay,
                          defaultPickupCoolDown, defaultPickupRange, minPickupCoolDown, minPickupRange,
                          notifyMsgTimeInterval, aiPickupTimeout, minSqrDistEnterPickupAI,
                          minSqrDistInTimeOfOwnershipEnterPickupAI, minSqrDistBagIsFullEnterPickupAI,
                          minSqrDistNotifyInTimeOfOwnership, enableDropObjectRandomRotation),
                         (), ())

private:
    static inline std::map<int, bool> s_BagStateDict;
    // by drop type: the colours that are picked up automatically, one bit each
    static inline std::map<int, int> s_AutoPickupSetting;
    // when the last message about a failed pickup was shown, in unscaled seconds; 0: never
    static inline double s_LastNotifyTimeStamp = 0;
    static inline int s_ClientDropRange = 0;
    // offsets from the centre of the rings, in metres
    static inline std::vector<std::pair<int, int>> clientDropPosList;
};

}  // namespace client
