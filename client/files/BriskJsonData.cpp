#include "client/files/BriskJsonData.h"

#include "engine/math/Numbers.h"

namespace client {
namespace {

template <class Number>
bool Matches(OpCode code, Number input, const std::optional<Number>& value, int shift) {
    if (!value) return code == OpCode::any || code == OpCode::band || code == OpCode::neq;
    switch (code) {
        case OpCode::any:
            return true;
        case OpCode::band:
            return (input & *value) != 0;
        case OpCode::nband:
            return (input & *value) == 0;
        case OpCode::lshift:
            return ShiftLeft(input, shift) == *value;
        case OpCode::rshift:
            return ShiftRight(input, shift) == *value;
        case OpCode::eq:
            return input == *value;
        case OpCode::neq:
            return input != *value;
        case OpCode::gt:
            return *value > input;
        case OpCode::ls:
            return *value < input;
    }
    return false;
}

}  // namespace

bool NumberOperation::Eval(int32_t input) const {
    return Matches(OpCode(opCode), input, intVal, opValue);
}
bool NumberOperation::Eval(uint32_t input) const {
    return Matches(OpCode(opCode), input, uintVal, opValue);
}

}  // namespace client
