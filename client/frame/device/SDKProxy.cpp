#include "client/frame/device/SDKProxy.h"

namespace client {

void SDKAnswers::Add(std::string funcName, std::string jsonStr) {
    std::scoped_lock guard(lock_);
    callbackQuene.emplace_back(std::move(funcName), std::move(jsonStr));
}

void SDKAnswers::DeliverOne() {
    if (!luaCallback) return;
    std::pair<std::string, std::string> answer;
    {
        std::scoped_lock guard(lock_);
        if (callbackQuene.empty()) return;
        answer = std::move(callbackQuene.front());
        callbackQuene.pop_front();
    }
    Callback callback = luaCallback;  // the callback may be replaced while it runs
    callback(answer.first, answer.second);
}

}  // namespace client
