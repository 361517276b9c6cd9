// What the platform's side answers to the scripts: a function's name and a JSON text. Answers may come on any thread;
// the scripts get at most one a frame, in order, once they have set their callback.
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
