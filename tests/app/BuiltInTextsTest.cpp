#include "client/app/BuiltInTexts.h"

#include "client/frame/config/BuiltInText.h"
#include "engine/json/Json.h"
#include "engine/text/Format.h"

namespace client {

TEST(BuiltInTexts, EveryBuiltInTextThatTheCodeUsesExists) {
    const boost::json::value texts = ParseJson(BuiltInTexts());
    std::vector<int> numbers;
    for (const boost::json::value& key : texts.at("intKeys").as_array()) numbers.push_back(int(key.as_int64()));
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<BuiltInText>>(
        [&](auto text) { EXPECT_THAT(numbers, testing::Contains(int(text.value))) << text.name; });
    for (const boost::json::value& text : texts.at("stringValues").as_array()) EXPECT_NE(text.as_string(), "");
}

TEST(BuiltInTexts, ChaseTextShowsWhetherTheTargetIsChased) {
    const boost::json::value texts = ParseJson(BuiltInTexts());
    const boost::json::array& keys = texts.at("intKeys").as_array();
    const auto place = std::find(keys.begin(), keys.end(), boost::json::value(int(BuiltInText::ChasesTarget)));
    ASSERT_NE(place, keys.end());
    const std::string text(texts.at("stringValues").as_array()[size_t(place - keys.begin())].as_string());
    EXPECT_NE(FormatText(text, true), FormatText(text, false));
}

}  // namespace client
