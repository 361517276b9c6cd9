// Interface for short notices to the player. The notice window registers itself here while it is open; otherwise
// notices are only logged.
//
//     SystemTips::Instance().AddPlayerWarnNotify("your bag is full");
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/math/Vec.h"

namespace client {

class SystemTips {
public:
    static SystemTips& Instance() {
        static SystemTips nobody;
        return instance_ ? *instance_ : nobody;
    }
    // The caller keeps ownership, and must call Provide(nullptr) before `tips` is destroyed.
    static void Provide(SystemTips* tips) { instance_ = tips; }

    virtual void PushMsgToLamp(const std::string& msg) { Drop(msg); }
    virtual void AddSystemNotify(const std::string& msg, bool mergeMsg) { Drop(msg); }
    virtual void AddPlayerNotify(const std::string& msg, bool mergeMsg) { Drop(msg); }
    virtual void AddPlayerWarnNotify(const std::string& msg) { Drop(msg); }
    virtual void AddPlayerWarnNotifyXY(const std::string& message, const Vec3& position) { Drop(message); }
    virtual void AddAttrChangeNotify(const std::string& msg) { Drop(msg); }
    virtual void AddSealTip(const std::string& msg) { Drop(msg); }
    virtual void AddFightTip(int64_t newvalue, int64_t oldvalue) {}
    virtual void ResetFightTipValue() {}
    virtual void AddPetFightTip(int64_t newvalue, int64_t oldvalue) {}
    virtual void ResetPetFightTipValue() {}
    virtual void AddAdvanceTipXY(const std::string& message, const Vec3& position, int index) { Drop(message); }
    virtual void ClearAdvanceTipXY() {}
    virtual void ClearAllMsg() {}

protected:
    ~SystemTips() = default;
    static void Drop(const std::string& msg) { LogInfo("no part of the interface shows the notice: {}", msg); }

private:
    static inline SystemTips* instance_ = nullptr;
};

}  // namespace client
