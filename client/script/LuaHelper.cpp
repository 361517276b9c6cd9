#include "client/script/LuaHelper.h"

#include <charconv>

#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"
#include "engine/math/Random.h"
#include "engine/text/DateTime.h"

namespace client {
namespace {

uint64_t ParseHex(const std::string& text) {
    uint64_t bits = 0;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, bits, 16);
    if (error == std::errc::result_out_of_range) throw OverflowError(fmt::format("\"{}\" doesn't fit 64 bits", text));
    if (error != std::errc() || stop != end) throw FormatError(fmt::format("\"{}\" is no hexadecimal number", text));
    return bits;
}

// Returns a bit field of a hexadecimal number; a signed `Int` extends the sign. Shifts out the bits above the field,
// then shifts the field down to bit 0.
template <class Int>
Int FieldOf(const std::string& text, int index, int stept) {
    return ShiftRight(ShiftLeft(Int(ParseHex(text)), WrapSub(64, WrapMul(index, stept))), WrapSub(64, stept));
}

void SetRectMember(Transform& rect, const char* name, float x, float y) {
    if (!SetMember(rect, name, Vec2{x, y}))
        throw MissingObject(fmt::format("\"{}\" is no UI rectangle and has no {}", rect.name(), name));
}

}  // namespace

uint32_t LuaHelper::DataOfUInt64String(const std::string& szValue, int index, int stept) {
    return uint32_t(FieldOf<uint64_t>(szValue, index, stept));
}
int LuaHelper::DataOfInt64String(const std::string& szValue, int index, int stept) {
    return int(FieldOf<int64_t>(szValue, index, stept));
}

std::string LuaHelper::GenerateShortGuidString() {
    int64_t product = 1;
    for (uint8_t byte : UniqueId::New().bytes) product = WrapMul(product, int64_t(byte) + 1);
    return fmt::format("{:x}", uint64_t(WrapSub(product, DateTime::Now().ticks.count())));
}

std::string LuaHelper::GetMD5UTF8(const std::string& inputString) {
    return Md5(inputString);
}
std::string LuaHelper::StringToHex(const std::string& inputString) {
    return ToHex(AsBytes(inputString));
}

std::string LuaHelper::ConvertUnit(uint32_t value) {
    return value < 10000 ? std::to_string(value)
                         : std::to_string(value / 10000) + Language::Get("exp_unit").value_or("");
}

void LuaHelper::LogError(const std::string& msg) {
    engine::LogError("{}", msg);
}
void LuaHelper::LogWarning(const std::string& msg) {
    engine::LogWarning("{}", msg);
}

void LuaHelper::RectTransform_SetAnchoredPosition(Transform& rect, float x, float y) {
    SetRectMember(rect, "anchoredPosition", x, y);
}
void LuaHelper::RectTransform_SetSizeDelta(Transform& rect, float x, float y) {
    SetRectMember(rect, "sizeDelta", x, y);
}

}  // namespace client
