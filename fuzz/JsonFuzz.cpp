// JSON documents. A document that can be read must be the same after writing and reading again.
#include "engine/core/Errors.h"
#include "engine/files/Bytes.h"
#include "engine/json/Json.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    boost::json::value value;
    try {
        value = ParseJson(AsText({data, size}));
    } catch (const Failure&) {
        return 0;
    }
    std::string text = WriteJson(value);
    if (WriteJson(ParseJson(text)) != text) std::abort();
    if (WriteJson(ParseJson(WriteJson(value, JsonStyle::Indented))) != text) std::abort();
    return 0;
}
