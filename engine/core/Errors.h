// The failures that callers and scripts tell apart. Throw them with the full story: what was asked, of whom, and
// what stood there instead. `Failure` is the family; catch it at a boundary, the single kinds where they matter.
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
ENGINE_FAILURE(FileError);  // exists, but can't be read, written, replaced
ENGINE_FAILURE(KeyNotFound);
ENGINE_FAILURE(DuplicateKey);
ENGINE_FAILURE(FormatError);  // text or bytes that are not what they should be
ENGINE_FAILURE(OverflowError);
ENGINE_FAILURE(PastTheEnd);  // a read behind the last byte
ENGINE_FAILURE(OutOfRange);  // an index or value outside its bounds
ENGINE_FAILURE(WrongType);
ENGINE_FAILURE(MissingObject);  // an empty or dead reference was used
ENGINE_FAILURE(BadArgument);
ENGINE_FAILURE(InvalidOperation);  // right call, wrong moment
ENGINE_FAILURE(NotImplemented);

#undef ENGINE_FAILURE

// Raised by a script. The text tells the place, `stack` who called whom.
class ScriptError : public Failure {
public:
    explicit ScriptError(const std::string& text, std::string stack = {}) : Failure(text), stack(std::move(stack)) {}
    std::string stack;
};

}  // namespace engine
