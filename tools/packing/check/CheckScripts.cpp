// What scripts name in so many words: modules, bundles and their assets, and what the client offers them. Names that are
// put together stay silent.
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/HostNames.h"
#include "tools/packing/check/ScriptText.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

struct Script {
    std::string place;
    std::vector<ScriptWord> words;
    std::map<std::string_view, std::string> aliases;  // local Game = Lua.GameInterface

    const ScriptWord& At(size_t i) const {
        static const ScriptWord none;
        return i < words.size() ? words[i] : none;  // also before the first
    }
    // Not a part of a longer one.
    bool IsWholeText(size_t i) const {
        return At(i).kind == ScriptWord::Text && !At(i - 1).Is("..") && !At(i + 1).Is("..");
    }
    // Of "Lua.UIManager.ShowWindow" the place of the last name.
    size_t EndOfChain(size_t i) const {
        while (At(i + 1).Is(".") && At(i + 2).kind == ScriptWord::Name) i += 2;
        return i;
    }
    std::string Chain(size_t i) const {
        std::string chain;
        for (const size_t last = EndOfChain(i); i <= last; ++i) chain += At(i).text;
        return chain;
    }
    // Behind the next comma that is in no brackets; the end when the line ends before.
    size_t NextValue(size_t i) const {
        int depth = 0;
        for (const int line = At(i).line; i < words.size() && (depth > 0 || At(i).line == line); ++i) {
            if (depth == 0 && At(i).Is(",")) return i + 1;
            if (At(i).Is("(") || At(i).Is("{") || At(i).Is("[")) ++depth;
            if (At(i).Is(")") || At(i).Is("}") || At(i).Is("]")) --depth;
        }
        return words.size();
    }
    [[noreturn]] void Fail(size_t i, const std::string& what) const {
        throw FormatError(fmt::format("{}:{}: {}", place, At(i).line, what));
    }
};

class ScriptsCheck {
public:
    explicit ScriptsCheck(const std::vector<BundleSource>& bundles) : bundles_(bundles), index_(bundles) {
        for (const BundleSource& bundle : bundles)
            for (const PackedAsset& asset : bundle.assets)
                if (IsScript(asset)) scripts_.push_back({PlaceOf(bundle, asset), WordsOf(AsText(asset.bytes))});
        for (Script& script : scripts_) {
            NoteOwnMembers(script);
            NoteAliases(script);
        }
    }

    void Run() {
        if (scripts_.empty()) return;
        HostNames host;
        for (const Script& script : scripts_)
            for (size_t i = 0; i < script.words.size(); ++i) {
                CheckModule(script, i, host);
                CheckBundle(script, i);
                CheckHostName(script, i, host);
            }
    }

private:
    // require "lua.bag" or require("lua.bag")
    void CheckModule(const Script& script, size_t i, HostNames& host) const {
        const bool isRequired =
            script.At(i - 1).Is("require") || (script.At(i - 1).Is("(") && script.At(i - 2).Is("require"));
        if (!isRequired || !script.IsWholeText(i)) return;
        constexpr std::pair<std::string_view, const char*> sources[] = {
            {"lua.", "binary.ab"}, {"base.", "base.ab"}, {"config.", "config.ab"}, {"data.", "data.ab"}};
        const std::string name = ToLower(script.At(i).text);
        for (const auto& [first, bundle] : sources)
            if (name.starts_with(first) && HasText(bundle, name.substr(first.size()))) return;
        if (!host.HasModule(std::string(script.At(i).text)))
            script.Fail(i, fmt::format("there is no module \"{}\"", script.At(i).text));
    }
    bool HasText(const char* bundle, const std::string& name) const {
        return std::ranges::any_of(
            bundles_, [&](const BundleSource& each) { return each.name == bundle && index_.Find(each, name, "text"); });
    }

    void CheckBundle(const Script& script, size_t i) const {
        const std::string_view name = script.At(i).text;
        if (!script.IsWholeText(i) || !name.ends_with(".ab") || name.find_first_of("%{") != name.npos) return;
        const auto bundle = std::ranges::find(bundles_, name, &BundleSource::name);
        if (bundle == bundles_.end()) script.Fail(i, fmt::format("there is no bundle \"{}\"", name));
        if (!IsArgumentOfLoader(script, i) || !script.At(i + 1).Is(",") || !script.IsWholeText(i + 2)) return;
        const std::string_view asset = script.At(i + 2).text;
        if (!asset.empty() && !index_.FindFor(typeid(Asset), *bundle, asset))
            script.Fail(i + 2, fmt::format("there is no \"{}\" in {}", asset, name));
    }
    // These take an asset's name right after its bundle's.
    static bool IsArgumentOfLoader(const Script& script, size_t i) {
        static constexpr std::string_view loaders[] = {"ShowWindow",
                                                       "LoadWindow",
                                                       "PreLoadWindow",
                                                       "LoadAssetAsGameObject",
                                                       "LoadAssetAsGameObjectInstantiate",
                                                       "LoadSpriteAsset",
                                                       "LoadDisplayStand",
                                                       "SetChildCSImageSprite",
                                                       "UpdateScript_LoadGameObjectFromBundle",
                                                       "UpdateScript_ShowWindow"};
        while (i > 0 && !script.At(i).Is("(") && !script.At(i).Is(")")) --i;
        return script.At(i).Is("(") && std::ranges::find(loaders, script.At(i - 1).text) != std::end(loaders);
    }

    // Lua.UIManager.ShowWindow(
    void CheckHostName(const Script& script, size_t i, HostNames& host) const {
        if (script.At(i).kind != ScriptWord::Name || script.At(i - 1).Is(".") || script.At(i - 1).Is(":")) return;
        const size_t last = script.EndOfChain(i);
        const bool isUsed = script.At(last + 1).Is("(") || script.At(last + 1).Is(":");
        if (last == i || ownMembers_.contains(script.At(last).text)) return;
        const auto alias = script.aliases.find(script.At(i).text);
        const std::string chain = alias == script.aliases.end()
                                      ? script.Chain(i)
                                      : alias->second + script.Chain(i).substr(script.At(i).text.size());
        std::string missing;
        const HostNames::Answer answer = host.Find(chain, missing);
        if (answer == HostNames::Answer::NoSuchValue || (answer == HostNames::Answer::NoSuchMember && isUsed))
            script.Fail(last, "there is no " + missing);
        if (answer == HostNames::Answer::NoSuchTable && isUsed)  // the game's program may add it
            LogWarning("{}:{}: the client has no {}", script.place, script.At(last).line, missing);
    }
    // What scripts add to any table: "function Lua.Bag.Open(" and "Lua.Bag.Open =".
    void NoteOwnMembers(const Script& script) {
        for (size_t i = 1; i < script.words.size(); ++i) {
            const bool isMember = script.At(i - 1).Is(".") || script.At(i - 1).Is(":");
            if (!isMember) continue;
            size_t first = i;
            while (first > 1 && (script.At(first - 1).Is(".") || script.At(first - 1).Is(":"))) first -= 2;
            if (script.At(first - 1).Is("function") || (script.At(i + 1).Is("=") && !script.At(i + 2).Is("=")))
                ownMembers_.insert(script.At(i).text);
        }
    }

    // local texts, Game = require "base.texts", Lua.GameInterface
    static void NoteAliases(Script& script) {
        std::set<std::string_view> known;
        for (size_t i = 0; i < script.words.size(); ++i) {
            if (!script.At(i).Is("local")) continue;
            std::vector<std::string_view> names{script.At(++i).text};
            for (; script.At(i + 1).Is(","); i += 2) names.push_back(script.At(i + 2).text);
            size_t value = script.At(i + 1).Is("=") ? i + 2 : script.words.size();
            for (const std::string_view name : names) {
                const size_t last = script.EndOfChain(value);
                const bool isAll = script.At(last + 1).Is(",") || script.At(last + 1).line != script.At(last).line;
                if (!known.insert(name).second)
                    script.aliases.erase(name);  // of two places with one name nobody knows which is meant
                else if (last > value && isAll)
                    script.aliases[name] = script.Chain(value);
                value = script.NextValue(value);
            }
        }
    }

    const std::vector<BundleSource>& bundles_;
    const ContentIndex index_;
    std::vector<Script> scripts_;
    std::set<std::string_view> ownMembers_;
};

}  // namespace

void CheckScripts(const std::vector<BundleSource>& bundles) {
    ScriptsCheck(bundles).Run();
}

}  // namespace packing
