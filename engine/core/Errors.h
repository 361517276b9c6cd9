// The exceptions that callers and scripts tell apart. Throw them with all details: what was requested, of which object,
// and what was found instead. Catch their base `Failure` at a boundary, a single class where the difference matters.
//
//     throw KeyNotFound("no row 17 in table \"rawdata.pets\"");
#pragma once

#include "engine/Common.h"

namespace engine {

class Failure : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

#define ENGINE_FAILURE(Name)      \
    class Name : public Failure { \
    public:                       \
        using Failure::Failure;   \
    }

ENGINE_FAILURE(FileNotFound);
ENGINE_FAILURE(FileError);  // the file exists, but can't be read, written or replaced
ENGINE_FAILURE(KeyNotFound);
ENGINE_FAILURE(DuplicateKey);
ENGINE_FAILURE(FormatError);  // malformed text or bytes
ENGINE_FAILURE(OverflowError);
ENGINE_FAILURE(PastTheEnd);  // a read beyond the last byte
ENGINE_FAILURE(OutOfRange);  // an index or value outside its bounds
ENGINE_FAILURE(WrongType);
ENGINE_FAILURE(MissingObject);  // an empty or dead reference was used
ENGINE_FAILURE(BadArgument);
ENGINE_FAILURE(InvalidOperation);  // the call isn't allowed in the current state
ENGINE_FAILURE(NotImplemented);

#undef ENGINE_FAILURE

// Raised by a Lua script. The text names the place, `stack` holds the call stack.
class ScriptError : public Failure {
public:
    explicit ScriptError(const std::string& text, std::string stack = {}) : Failure(text), stack(std::move(stack)) {}
    std::string stack;
};

}  // namespace engine
