// Text patterns, numbers, dates, colours and regular expressions from scripts, tables and stored files.
#include <cstdlib>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/text/ColorText.h"
#include "engine/text/Format.h"
#include "engine/text/Regex.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

using namespace engine;

// Unlike assert, this also stops the run in builds with NDEBUG.
static void Require(bool truth) {
    if (!truth) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size > 500) return 0;
    Log::enabled = false;
    const std::string text(reinterpret_cast<const char*>(data), size);

    const std::string clean = ToUtf8(ToUtf32(text));
    // Text that was valid must pass through unchanged, and damaged text must be altered: a lone
    // byte 0xFF can't equal its cleaned form, so IsValidUtf8 has to reject it.
    Require(IsValidUtf8(clean) && ToUtf8(ToUtf16(text)) == clean && IsValidUtf8(text) == (clean == text));
    Require(Utf16Length(text) == ToUtf16(text).size());
    Require(UnescapeUrl(EscapeUrl(text)) == text);
    Require(EqualsIgnoreCase(text, clean) && CompareForReaders(text, clean) == 0);

    FormatText(text, 12.5, -3, "name", DateTime::epoch, true);
    ParseColor(text);
    // Seven digits of the second are written so that the time read back can be compared exactly.
    if (auto time = DateTime::Parse(text)) Require(DateTime::Parse(time->Text("yyyy/MM/dd HH:mm:ss.fffffff")) == time);
    // NaN is left out because it never equals itself.
    if (auto number = ParseNumber<double>(text); number && std::isfinite(*number))
        Require(ParseNumber<double>(PlainText(*number)) == *number);

    try {
        // A malformed pattern may only end in FormatError.
        Regex(text).SearchAll("aab 汉字 <a;12;x;/> 3.5%");
    } catch (const FormatError&) {
    }
    return 0;
}
