// Converts emoticons in chat texts, and disables markup typed by players. Scripts access it as part of `ChatInterface`.
//
//     ChatText::DecodeEmot("hi #12")                 // "hi <quad size=26 ani=12 />", if there is an emoticon 12
//     ChatText::MakeChatString("<b>")                // "＜b＞"
//
// Codes have up to three digits. At most ChatSettings::MaxEmot codes of a text are replaced.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

class ChatText {
public:
    static inline OrderedMap<std::string, std::string> ChatBiaoQingReplace;  // markup by emoticon name
    static inline int EMOTSIZE = 25;
    static inline float EMOTSIZEWidth = 1.4f;

    // DecodeEmot and DecodeEmot_KilnText are for the text component that embeds pictures, DecodeEmot_TextMeshPro for
    // the one that uses sprite sheets. A text that contains a link stays unchanged, unless `force` is set.
    static std::string DecodeEmot(const std::string& outputText) { return DecodeEmot_KilnText(outputText); }
    static std::string DecodeEmot_KilnText(const std::string& outputText);
    static std::string DecodeEmot_TextMeshPro(const std::string& outputText, bool force);

    // MakeChatString disables markup: angle brackets become full-width ones, and line ends become spaces.
    // ReplaceBiaoqing does the same and then inserts the registered emoticons.
    static std::string MakeChatString(std::string_view outputText);
    static std::string ReplaceBiaoqing(const std::string& outputText);

    static void RegisterChatBiaoQingReplace(const std::vector<std::string>& sName,
                                            const std::vector<std::string>& tName) {
        RegisterChatBiaoQingReplace_KilnText(sName, tName);
    }
    static void RegisterChatBiaoQingReplace_KilnText(const std::vector<std::string>& sName,
                                                     const std::vector<std::string>& tName);
    static void RegisterChatBiaoQingAnimation(const std::vector<std::string>& tName, const std::vector<int>& startIndex,
                                              const std::vector<int>& endIndex,
                                              const std::vector<std::string>& sprAssetName,
                                              const std::vector<int>& size, const std::vector<std::string>& replaceStr,
                                              const std::vector<int>& playSpeeds);

    BOOST_DESCRIBE_CLASS(ChatText, (),
                         (ChatBiaoQingReplace, EMOTSIZE, EMOTSIZEWidth, DecodeEmot, DecodeEmot_KilnText,
                          DecodeEmot_TextMeshPro, MakeChatString, ReplaceBiaoqing, RegisterChatBiaoQingReplace,
                          RegisterChatBiaoQingReplace_KilnText, RegisterChatBiaoQingAnimation),
                         (), ())
};

}  // namespace client
