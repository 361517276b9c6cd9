// The notices that fly over the screen, as all know them who have something to tell. The windows that show them take
// these places while they are open; until then a notice goes to the log.
//
//     SystemTips::Instance().AddPlayerWarnNotify("your bag is full");
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/math/Vec.h"

namespace client {

class SystemTips {
public:
    virtual ~SystemTips() = default;
    static SystemTips& Instance() { return *instance_; }
    static void Provide(std::shared_ptr<SystemTips> tips) {
        instance_ = tips ? std::move(tips) : std::make_shared<SystemTips>();
    }

    virtual void PushMsgToLamp(const std::string& msg) { Drop(msg); }
    virtual void AddSystemNotify(const std::string& msg, bool mergeMsg) { Drop(msg); }
    virtual void AddPlayerNotify(const std::string& msg, bool mergeMsg) { Drop(msg); }
    virtual void AddPlayerWarnNotify(const std::string& msg) { Drop(msg); }
    virtual void AddPlayerWarnNotifyXY(const std::string& message, const Vec3& position) { Drop(message); }
    virtual void AddSealTip(const std::string& msg) { Drop(msg); }
    virtual void AddFightTip(int64_t newvalue, int64_t oldvalue) {}
    virtual void ResetFightTipValue() {}
    virtual void AddPetFightTip(int64_t newvalue, int64_t oldvalue) {}
    virtual void ResetPetFightTipValue() {}
    virtual void AddAdvanceTipXY(const std::string& message, const Vec3& position, int index) { Drop(message); }
    virtual void ClearAdvanceTipXY() {}
    virtual void ClearAllMsg() {}

protected:
    static void Drop(const std::string& msg) { LogInfo("nobody shows: {}", msg); }

private:
    static inline std::shared_ptr<SystemTips> instance_ = std::make_shared<SystemTips>();
};

// The text that rolls at the lower edge.
struct BottomTips {
    static inline std::function<void(const std::string& msg)> AddAttrChangeNotify = [](const std::string& msg) {
        LogInfo("nobody shows: {}", msg);
    };
    static inline std::function<void()> ClearMsg = [] {};
};

}  // namespace client
