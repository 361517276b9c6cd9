#include "engine/core/Errors.h"
#include "engine/files/Bytes.h"
#include "engine/json/Records.h"
#include "engine/math/Gradient.h"

namespace {
struct Record {
    std::string name;
    std::optional<int> number;
    std::map<int, engine::Gradient> colors;
    std::unique_ptr<Record> inner;
    std::vector<engine::Variant> values;
    BOOST_DESCRIBE_CLASS(Record, (), (name, number, colors, inner, values), (), ())
};
}  // namespace

// A record that can be read must be the same after writing and reading again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    try {
        std::string text = WriteJson(ReadJson<Record>(AsText({data, size})));
        if (WriteJson(ReadJson<Record>(text)) != text) std::abort();
    } catch (const Failure&) {
    }
    return 0;
}
