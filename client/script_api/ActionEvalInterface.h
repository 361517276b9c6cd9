// Sets the variables and graphs by which action graphs make decisions, for scripts. Deprecated in favour of the rules
// of `EvalFunctionGeneric`; every call logs a warning that says so.
//
//     Lua.ActionEvalInterface.Set_GlobalVariable_int(7, 20)
//     Lua.ActionEvalInterface.Set_ActionEvalManager("worth_a_fight", "eval_fight")
#pragma once

#include "client/Common.h"

namespace client {

class ActionEvalInterface {
public:
    static void Set_GlobalVariable_int(int key, int value);
    static void Set_GlobalVariable_uint(int key, uint32_t value);
    static void Set_GlobalVariable_long(int key, int64_t value);
    static void Set_GlobalVariable_float(int key, float value);
    static void Set_GlobalVariable_string(int key, const std::string& value);
    static void Set_GlobalVariable_List_int(int key, const std::vector<int>& value);
    static void Set_GlobalVariable_List_uint(int key, const std::vector<uint32_t>& value);
    static void Set_GlobalVariable_List_long(int key, const std::vector<int64_t>& value);
    static void Set_GlobalVariable_List_ulong(int key, const std::vector<uint64_t>& value);
    static void Set_GlobalVariable_List_float(int key, const std::vector<float>& value);
    static void Set_GlobalVariable_List_string(int key, const std::vector<std::string>& value);
    static void Set_ActionEvalManager(const std::string& name, const std::string& action);

    BOOST_DESCRIBE_CLASS(ActionEvalInterface, (),
                         (Set_GlobalVariable_int, Set_GlobalVariable_uint, Set_GlobalVariable_long,
                          Set_GlobalVariable_float, Set_GlobalVariable_string, Set_GlobalVariable_List_int,
                          Set_GlobalVariable_List_uint, Set_GlobalVariable_List_long, Set_GlobalVariable_List_ulong,
                          Set_GlobalVariable_List_float, Set_GlobalVariable_List_string, Set_ActionEvalManager),
                         (), ())
};

}  // namespace client
