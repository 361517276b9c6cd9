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

#define ENGINE_FAILURE(Name)         \
    class Name : public Failure {    \
    public:                          \
        using Failure::Failure;      \
    }

ENGINE_FAILURE(FileNotFound);
ENGINE_FAILURE(FileError);       // exists, but can't be read, written, replaced
ENGINE_FAILURE(KeyNotFound);
ENGINE_FAILURE(DuplicateKey);
ENGINE_FAILURE(FormatError);     // text or bytes that are not what they should be
ENGINE_FAILURE(OverflowError);
ENGINE_FAILURE(PastTheEnd);      // a read behind the last byte
ENGINE_FAILURE(OutOfRange);      // an index or value outside its bounds
ENGINE_FAILURE(WrongType);
ENGINE_FAILURE(MissingObject);   // an empty or dead reference was used
ENGINE_FAILURE(BadArgument);
ENGINE_FAILURE(InvalidOperation);  // right call, wrong moment
ENGINE_FAILURE(NotImplemented);
ENGINE_FAILURE(ScriptError);     // raised by a script, with its text and place

#undef ENGINE_FAILURE

}  // namespace engine
