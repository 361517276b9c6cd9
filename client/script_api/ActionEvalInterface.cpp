#include "client/script_api/ActionEvalInterface.h"

#include "client/action/ActionEvalManagerGroup.h"
#include "client/steps/ActionEvalVariable.h"
#include "engine/core/Log.h"

namespace client {
namespace {

template <class T>
void Set(int key, T value, const char* advice) {
    LogWarning("{}", advice);
    ActionEvalVariable::Set(key, std::move(value));
}

constexpr const char *number = "EvalFunctionGlobalVariable instead", *other = "use EvalFunctionGlobalVariable instead",
                     *generic = "use EvalFunctionGeneric instead";

}  // namespace

void ActionEvalInterface::Set_GlobalVariable_int(int key, int value) {
    Set(key, value, number);
}
void ActionEvalInterface::Set_GlobalVariable_uint(int key, uint32_t value) {
    Set(key, value, number);
}
void ActionEvalInterface::Set_GlobalVariable_long(int key, int64_t value) {
    Set(key, value, number);
}
void ActionEvalInterface::Set_GlobalVariable_float(int key, float value) {
    Set(key, value, number);
}
void ActionEvalInterface::Set_GlobalVariable_string(int key, const std::string& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_int(int key, const std::vector<int>& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_uint(int key, const std::vector<uint32_t>& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_long(int key, const std::vector<int64_t>& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_ulong(int key, const std::vector<uint64_t>& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_float(int key, const std::vector<float>& value) {
    Set(key, value, other);
}
void ActionEvalInterface::Set_GlobalVariable_List_string(int key, const std::vector<std::string>& value) {
    Set(key, value, generic);
}
void ActionEvalInterface::Set_ActionEvalManager(const std::string& name, const std::string& action) {
    LogWarning("{}", generic);
    if (ActionEvalManagerGroup* group = ActionEvalManagerGroup::Instance()) group->SetEvalManager(name, action);
}

}  // namespace client
