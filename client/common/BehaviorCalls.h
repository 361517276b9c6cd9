// The functions that cut-scenes call by name on components that run a behaviour tree. There is one for each type of
// value, since the calls carry only plain numbers and texts.
//
//     Register<ActorBehavior>("ActorBehavior");
//     AddBehaviorCalls<ActorBehavior>();
#pragma once

#include "engine/core/NamedOperation.h"

namespace client {

template <class Behavior>
void AddBehaviorCalls() {
    using engine::AddOperation;
    using Text = std::string;
    AddOperation<+[](Behavior& b, const Text& name, int v) { b.SetBehaviorValue(name, v); }>("SetBehaviorValueInt");
    AddOperation<+[](Behavior& b, const Text& name, bool v) { b.SetBehaviorValue(name, v); }>("SetBehaviorValueBool");
    AddOperation<+[](Behavior& b, const Text& name, float v) { b.SetBehaviorValue(name, v); }>("SetBehaviorValueFloat");
    AddOperation<+[](Behavior& b, const Text& name, const Text& v) { b.SetBehaviorValue(name, v); }>(
        "SetBehaviorValueString");
    AddOperation<+[](Behavior& b, const Text& event) { b.SendBehaviorEvent(event); }>("SendBehaviorEvent");
    AddOperation<+[](Behavior& b, const Text& event, const Text& v) { b.SendBehaviorEvent(event, v); }>(
        "SendBehaviorEventString");
    AddOperation<+[](Behavior& b, const Text& event, const Text& v, const Text& w) {
        b.SendBehaviorEvent(event, v, w);
    }>("SendBehaviorEventStringString");
}

}  // namespace client
