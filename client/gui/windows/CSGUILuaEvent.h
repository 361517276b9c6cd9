// Passes events of controls on to functions of the window's script table. The template connects them:
//
//     "InputField": {"onEndEdit": {"calls": [{"target": "..", "operation": "InputFieldOnEndEdit"}]}}
//     function Chat:InputFieldOnEndEditFunc(text) ... end
//
// CSGUILuaEventGeneric has four slots for functions whose names the template chooses.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class CSGUILuaEventBase : public Component {
public:
    void Awake() override { _target = GetComponent<CSGUIWindowLua>(); }
    BOOST_DESCRIBE_CLASS(CSGUILuaEventBase, (Component), (), (), ())

protected:
    template <class T>
    void Forward(const std::string& function, const T& value) {
        if (_target && !function.empty()) _target->Call(function, value);
    }

private:
    Ref<CSGUIWindowLua> _target;
};

class CSGUILuaEvent : public CSGUILuaEventBase {
public:
    std::string InputFieldOnValueChangeFunc = "InputFieldOnValueChangeFunc";
    std::string InputFieldOnEndEditFunc = "InputFieldOnEndEditFunc";
    std::string ScrollRectOnValueChangeFunc = "ScrollRectOnValueChange";

    void InputFieldOnValueChange(const std::string& text) { Forward(InputFieldOnValueChangeFunc, text); }
    void InputFieldOnEndEdit(const std::string& text) { Forward(InputFieldOnEndEditFunc, text); }
    void ScrollRectOnValueChange(const Vec2& position) { Forward(ScrollRectOnValueChangeFunc, position); }

    BOOST_DESCRIBE_CLASS(CSGUILuaEvent, (CSGUILuaEventBase),
                         (InputFieldOnValueChangeFunc, InputFieldOnEndEditFunc, ScrollRectOnValueChangeFunc,
                          InputFieldOnValueChange, InputFieldOnEndEdit, ScrollRectOnValueChange),
                         (), ())
};

class CSGUILuaEventGeneric : public CSGUILuaEventBase {
public:
#define CLIENT_SLOT(n)                                                                     \
    std::string functionName_##n;                                                          \
    void CallLuaInt_##n(int value) { Forward(functionName_##n, value); }                   \
    void CallLuaVector2_##n(const Vec2& value) { Forward(functionName_##n, value); }       \
    void CallLuaString_##n(const std::string& value) { Forward(functionName_##n, value); } \
    void CallLuaFloat_##n(float value) { Forward(functionName_##n, value); }
    CLIENT_SLOT(0)
    CLIENT_SLOT(1)
    CLIENT_SLOT(2)
    CLIENT_SLOT(3)
#undef CLIENT_SLOT

    BOOST_DESCRIBE_CLASS(CSGUILuaEventGeneric, (CSGUILuaEventBase),
                         (functionName_0, functionName_1, functionName_2, functionName_3, CallLuaInt_0,
                          CallLuaVector2_0, CallLuaString_0, CallLuaFloat_0, CallLuaInt_1, CallLuaVector2_1,
                          CallLuaString_1, CallLuaFloat_1, CallLuaInt_2, CallLuaVector2_2, CallLuaString_2,
                          CallLuaFloat_2, CallLuaInt_3, CallLuaVector2_3, CallLuaString_3, CallLuaFloat_3),
                         (), ())
};

}  // namespace client
