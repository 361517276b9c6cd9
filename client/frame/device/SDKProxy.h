// Queues results of the platform's services for the scripts: the name of a function and a JSON text. Results can be
// added from any thread. Once the scripts have set their callback, it gets one result a frame, in order.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class ISDKProxy {
public:
    virtual ~ISDKProxy() = default;
    virtual void Update() = 0;
    virtual void OnApplicationQuit() = 0;
};

class SDKAnswers {
public:
    using Callback = Delegate<void(const std::string& funcName, const std::string& jsonStr)>;

    void SetCallback(Callback callback) { luaCallback = std::move(callback); }
    void Add(std::string funcName, std::string jsonStr);
    void DeliverOne();

private:
    Callback luaCallback;
    std::mutex lock_;
    std::deque<std::pair<std::string, std::string>> callbackQuene;
};

}  // namespace client
