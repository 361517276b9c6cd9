// Messages to the player, the conditions for showing names and health bars above creatures, and integer functions that
// other rules call by name.
//
//     Lua.GameInterface.SendPlayerWarning("your bag is full")
//     Lua.GameInterface.EnableHUDNameCondition(MONSTER, {IN_BATTLE, true})  -- pairs: condition, whether it applies
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"
#include "engine/math/Vec.h"

namespace client {

class GameNotices {
public:
    static void SendHorseLampMessage(const std::string& message);
    static void SendSystemNotify(const std::string& message);
    static void SendSystemNotifyMergeMsg(const std::string& message);
    static void SendPlayerNotify(const std::string& message);
    // These three are shown as system notices.
    static void SendPlayerNotifyMergeMsg(const std::string& msg) { SendSystemNotifyMergeMsg(msg); }
    static void SendPlayerNotifyBottom(const std::string& message) { SendSystemNotify(message); }
    static void SendPlayerNotifyMergeMsgBottom(const std::string& msg) { SendSystemNotifyMergeMsg(msg); }
    static void SendPlayerWarning(const std::string& message);
    static void SendPlayerWarnNotifyXY(const std::string& message, const Vec3& position);
    static void SendAttrChangeNotify(const std::string& message);
    static void SendSealTip(const std::string& message);
    static void SendFightTip(int64_t newvalue, int64_t oldvalue);
    static void ResetFightTipValue();
    static void SendPetFightTip(const std::string& newvalue, const std::string& oldvalue);
    static void ResetPetFightTipValue();
    static void SendAdvanceTipXY(const std::string& message, const Vec3& position, int index);
    static void ClearAdvanceTipXY();
    static void ClearBottomMsgTip();
    // only clears the message at the bottom; ClearAllMsg clears all messages
    static void ClearSystemMsgTip() { ClearBottomMsgTip(); }
    static void ClearAllMsg();

    // ---- overhead displays
    static void RefreshAllEntityHUDCondition();
    static void EnableHUDNameCondition(int entityType, const std::optional<Variant::List>& switchs);
    static void EnableHUDHpbarCondition(int entityType, const std::optional<Variant::List>& switchs);
    static void ResetHUDCondition();

    // ---- define script functions that compute integers, and that the client calls by name. An existing function with
    // a higher version stays. Return the version that is valid afterwards.
    static int Define_GenericEvalIntFunction_1Int(const std::string& name, int ver, const std::function<int(int)>& f);
    static int Define_GenericEvalIntFunction_2Int(const std::string& name, int ver,
                                                  const std::function<int(int, int)>& f);
    static int Define_GenericEvalIntFunction_3Int(const std::string& name, int ver,
                                                  const std::function<int(int, int, int)>& f);
    static std::optional<std::string> CallScriptGameState(const std::string& name, const std::string& method,
                                                          const std::string& extra);

    BOOST_DESCRIBE_CLASS(GameNotices, (),
                         (SendHorseLampMessage, SendSystemNotify, SendSystemNotifyMergeMsg, SendPlayerNotify,
                          SendPlayerNotifyMergeMsg, SendPlayerNotifyBottom, SendPlayerNotifyMergeMsgBottom,
                          SendPlayerWarning, SendPlayerWarnNotifyXY, SendAttrChangeNotify, SendSealTip, SendFightTip,
                          ResetFightTipValue, SendPetFightTip, ResetPetFightTipValue, SendAdvanceTipXY,
                          ClearAdvanceTipXY, ClearBottomMsgTip, ClearSystemMsgTip, ClearAllMsg,
                          RefreshAllEntityHUDCondition, EnableHUDNameCondition, EnableHUDHpbarCondition,
                          ResetHUDCondition, Define_GenericEvalIntFunction_1Int, Define_GenericEvalIntFunction_2Int,
                          Define_GenericEvalIntFunction_3Int, CallScriptGameState),
                         (), ())
};

}  // namespace client
