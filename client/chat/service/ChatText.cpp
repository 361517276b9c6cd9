/*
 * Turns the emoticons in chat text into markup for the text renderers. Codes made of '#' and
 * digits go through one shared scanner, Decode; the two DecodeEmot methods differ in how they look
 * a code up and in the tag they write. Named emoticons take another path: a table that has to be
 * registered first, and that ReplaceBiaoqing then applies to the plain form of a text. The
 * animation table is only filled here, for ChatTexts.
 */
#include "client/chat/service/ChatText.h"
#include "client/chat/records/ChatSettings.h"
#include "client/chat/records/VoiceTag.h"
#include "client/common/PlayerText.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace client {
namespace {

// Accepts the digits of all writing systems. Each has ten consecutive code points.
bool IsDigit(char32_t letter) {
    constexpr char32_t zeros[] = {0x30,   0x660,  0x6F0,  0x7C0,  0x966,  0x9E6,  0xA66,  0xAE6,  0xB66,  0xBE6,
                                  0xC66,  0xCE6,  0xD66,  0xDE6,  0xE50,  0xED0,  0xF20,  0x1040, 0x1090, 0x17E0,
                                  0x1810, 0x1946, 0x19D0, 0x1A80, 0x1A90, 0x1B50, 0x1BB0, 0x1C40, 0x1C50, 0xA620,
                                  0xA8D0, 0xA900, 0xA9D0, 0xA9F0, 0xAA50, 0xABF0, 0xFF10};
    return std::any_of(std::begin(zeros), std::end(zeros),
                       [&](char32_t zero) { return letter >= zero && letter < zero + 10; });
}

// Returns the digits that begin at `from`, at most three.
std::string_view DigitsAt(std::string_view text, size_t from) {
    // `from` may equal the size of the text, as when '#' is its last character; the result is then
    // empty. The limit counts code points, not bytes, because a digit can take several bytes.
    size_t end = from;
    for (int count = 0; count < 3 && end < text.size(); ++count) {
        size_t next = end;
        if (!IsDigit(NextCodePoint(text, next))) break;
        end = next;
    }
    return text.substr(from, end - from);
}

// Replaces the emoticon codes of a text. `put` returns the markup for a code, or an empty text if the code is unknown.
template <class Put>
std::string Decode(const std::string& text, Put put) {
    // `done` is the end of the input already copied to the output, `next` is where the search
    // resumes. For "a#12b", '#' is at 1 and `next` becomes 4: "a" and the picture are written,
    // `done` becomes 4, and "b" follows after the loop.
    std::string output;
    int count = 0;
    size_t done = 0, next = 0;
    // the id of a voice message may look like an emoticon code, so its tag is skipped
    std::optional<VoiceTag> voice = VoiceTag::Find(text);
    // Only replaced codes count towards the limit. Once it is reached, further codes stay as
    // typed.
    while (count < ChatSettings::MaxEmot) {
        const size_t at = text.find('#', next);
        if (at == text.npos) break;
        if (voice && at > voice->begin && at < voice->end) {
            // `done` stays behind, so the tag itself is copied unchanged along with the text
            // around it.
            next = voice->end;
            continue;
        }
        const std::string_view digits = DigitsAt(text, at + 1);
        // At most three digits belong to a code: "#1234" is looked up as 123 and the 4 remains
        // text. If 123 is unknown, 12 isn't tried.
        next = at + 1 + digits.size();
        if (digits.empty()) continue;
        const std::string picture = put(digits);
        if (picture.empty()) continue;
        output.append(text, done, at - done);
        output += picture;
        done = next;
        ++count;
    }
    if (count == 0) return text;
    return output.append(text, done);
}

}  // namespace

std::string ChatText::DecodeEmot_KilnText(const std::string& outputText) {
    if (outputText.find('#') == outputText.npos || LinkMarkup::Find(outputText)) return outputText;
    return Decode(outputText, [](std::string_view digits) -> std::string {
        const auto* animation = SpriteConfig::Instance().LookupSpriteAnimation(std::string(digits));
        return animation ? FormatText(animation->richtext_fmt, digits) : "";
    });
}

// `force` decodes even a text that contains a link. Voice tags are still skipped.
std::string ChatText::DecodeEmot_TextMeshPro(const std::string& outputText, bool force) {
    if (outputText.find('#') == outputText.npos || (!force && LinkMarkup::Find(outputText))) return outputText;
    const auto& known = GameConfigAsset::globalConfig().textMeshProEmotNameLookup();
    return Decode(outputText, [&](std::string_view digits) -> std::string {
        const std::optional<int> number = ParseNumber<int>(digits);
        // The tag contains the parsed number, not the digits as typed.
        return number && known.contains(*number) ? fmt::format("<sprite anim={}/>", *number) : "";
    });
}

std::string ChatText::MakeChatString(std::string_view outputText) {
    return PlayerText::Plain(outputText);
}

std::string ChatText::ReplaceBiaoqing(const std::string& outputText) {
    // This has to come first, so that the conversion sees only the player's text and not the
    // inserted tags.
    std::string text = MakeChatString(outputText);
    // Each replacement works on the result of the previous ones, so a name mustn't occur within
    // the tags.
    for (const auto& [name, tag] : ChatBiaoQingReplace)
        if (!name.empty()) text = ReplaceAll(text, name, tag);
    return text;
}

void ChatText::RegisterChatBiaoQingReplace_KilnText(const std::vector<std::string>& sName,
                                                    const std::vector<std::string>& tName) {
    // Clearing comes before the check, so lists of different lengths leave no replacements at all.
    ChatBiaoQingReplace.Clear();
    if (sName.size() != tName.size()) return LogError("RegisterChatBiaoQingReplace sName与tName 数量不一样");
    for (size_t i = 0; i < sName.size(); ++i)
        ChatBiaoQingReplace[sName[i]] =
            FormatText("<quad size={0} width={1} ani={2}/>", EMOTSIZE, EMOTSIZEWidth, tName[i]);
}

void ChatText::RegisterChatBiaoQingAnimation(const std::vector<std::string>& tName, const std::vector<int>& startIndex,
                                             const std::vector<int>& endIndex,
                                             const std::vector<std::string>& sprAssetName, const std::vector<int>& size,
                                             const std::vector<std::string>& replaceStr,
                                             const std::vector<int>& playSpeeds) {
    // The check precedes the clearing, so the previous table survives an exception. Longer lists
    // pass and their surplus is ignored: with three names, five sizes are accepted but two throw.
    for (size_t length :
         {startIndex.size(), endIndex.size(), sprAssetName.size(), size.size(), replaceStr.size(), playSpeeds.size()})
        if (length < tName.size())
            throw BadArgument(fmt::format("{} emoticons were given, but one list of their values has only {} entries",
                                          tName.size(), length));
    ChatTexts::ChatBiaoQingAnimation.Clear();
    for (size_t i = 0; i < tName.size(); ++i)
        ChatTexts::ChatBiaoQingAnimation.Add(
            tName[i], {startIndex[i], endIndex[i], sprAssetName[i], size[i], replaceStr[i], playSpeeds[i]});
}

}  // namespace client
