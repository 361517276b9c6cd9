#include "client/common/EvalFunction.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void detail::LogMissingEval(const std::type_info& type, const std::string& name) {
    LogError("unable to find GetEvalFunctionObject {} {}", boost::core::demangle(type.name()), name);
}

void detail::ThrowEvalType(const std::type_info& type, const std::string& name) {
    throw WrongType(fmt::format("the evaluation function \"{}\" gives another type than {}", name,
                                boost::core::demangle(type.name())));
}

void EvalFunctionGlobalVariable::InitGlobalVariableCount(int count) {
    ready_ = true;
    auto renew = [&](auto& table) {
        table = {};
        // scripts choose the count; the table can still grow beyond it
        table.reserve(size_t(std::clamp(count, 0, 4096)));
    };
    renew(m_GlobalInt32Array);
    renew(m_GlobalDoubleArray);
    renew(m_GlobalStringArray);
    renew(m_GlobalInt64Array);
}

bool EvalFunctionGlobalVariable::IsGlobalArrayContains(int id, int val) const {
    return Contains(GetGlobalInt32Array(id), val);
}
bool EvalFunctionGlobalVariable::IsGlobalArrayContains(int id, int64_t val) const {
    return Contains(GetGlobalIntArray(id), val);
}
bool EvalFunctionGlobalVariable::IsGlobalArrayContains(int id, const std::string& val) const {
    return Contains(GetGlobalStringArray(id), val);
}

void EvalFunctionGlobalVariable::CheckReady() const {
    if (!ready_) throw InvalidOperation("global evaluation arrays are used before InitGlobalVariableCount");
}

void EvalFunctionGlobalVariable::ThrowUnknown(int id) {
    throw KeyNotFound(fmt::format("no global evaluation array of this type under {}", id));
}

}  // namespace client
