// Connects the client with a web page shown in a window. The program that embeds a browser sets `_registerMethod` and
// `_call`.
//
//     ZFBrowserWarpper::RegisterPlinthInterface("closeWindow", [](const std::string& how) { ... });   // page to client
//     ZFBrowserWarpper::InvokeJSFunc("setName", {"Ann"});                                             // client to page
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/core/Variant.h"

namespace client {

class ZFBrowserWarpper {
public:
    using PageCallback = std::function<void(const std::string&)>;

    static inline std::function<void(const std::string& name, PageCallback callback)> _registerMethod;
    static inline std::function<void(const std::string& name, const Variant::List& arguments)> _call;

    static void RegisterPlinthInterface(const std::string& methodName, PageCallback cbFunc) {
        if (!_registerMethod) return LogError("_registerMethod = null");
        LogInfo("_registerMethod {}", methodName);
        _registerMethod(methodName, std::move(cbFunc));
    }
    static void InvokeJSFunc(const std::string& methodName, const Variant::List& inputData) {
        if (!_call) return LogError("_call = null");
        LogInfo("_call {}", methodName);
        _call(methodName, inputData);
    }
};

}  // namespace client
