/*
 * Feeds arbitrary text to the link finder, the picture finder, the preprocessor and the style
 * parser. Each finder starts again from the end of its last find until it finds nothing, and a bad
 * range aborts. The world and the style rules are set up once and serve all later inputs.
 */
#include <cstdlib>

#include "client/ui/text/LinkMarkup.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "client/ui/text/TextStyleParser.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

// For any text typed by a player, links and pictures must be ordered, inside the text and without overlaps.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static World world;
    // Runs on the first input only. The group is added under the same name that Parse is given
    // below, and only t1 is global.
    static const bool hasRules = [] {
        auto rules = std::make_shared<TextStyleRuleGroupSetting>();
        for (const char* tag : {"t1", "t2", "number", "bracket"}) {
            const Strong<TextStyleRule> rule = MakeAsset<TextStyleRule>();
            rule->tag = tag;
            rule->isGlobal = tag == std::string("t1");
            rules->AddRule(rule);
        }
        TextStyleRuleGroupGlobalSetting::singleton = MakeAsset<TextStyleRuleGroupGlobalSetting>();
        TextStyleRuleGroupGlobalSetting::singleton->AddSetting("fuzz", rules);
        return true;
    }();
    Log::enabled = false;
    const std::string text(reinterpret_cast<const char*>(data), size);
    // An end beyond the beginning also makes done grow each time, so the loop must finish.
    for (size_t done = 0; const std::optional<LinkMarkup> link = LinkMarkup::Find(text, done); done = link->end)
        if (link->begin < done || link->end <= link->begin || link->end > size || link->color.empty()) std::abort();
    for (size_t done = 0; const std::optional<ImageMarkup> image = ImageMarkup::Find(text, done); done = image->end)
        if (image->begin < done || image->end <= image->begin || image->end > size || image->size.empty()) std::abort();
    TextPreprocessor().PreprocessText(text);
    if (hasRules) TextStyleParser::parser().Parse(text, "fuzz", true);
    return 0;
}
