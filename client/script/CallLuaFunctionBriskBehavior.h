// Lets events that are wired in a template, such as a click, call a global script function.
#pragma once

#include "engine/core/Component.h"

namespace client {
using namespace engine;

class CallLuaFunctionBriskBehavior : public Component {
public:
    std::string functionName;

    void CallLuaFunction();
    void CallLuaFunction(bool flag);

    BOOST_DESCRIBE_CLASS(CallLuaFunctionBriskBehavior, (Component),
                         (functionName, (void())CallLuaFunction, (void(bool))CallLuaFunction), (), ())
};

}  // namespace client
