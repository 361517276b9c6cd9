// Warns of what scripts name in so many words: modules, bundles and their assets, and what the client offers them. Names
// that are put together stay silent.
#include "client/script/BaseScript.h"
#include "engine/core/Type.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/HostNames.h"
#include "tools/packing/check/MadeNames.h"
#include "tools/packing/check/Script.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

class ScriptsCheck {
public:
    ScriptsCheck(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents)
        : bundles_(bundles), ownComponents_(ownComponents), index_(bundles) {
        for (const BundleSource& bundle : bundles)
            for (const PackedAsset& asset : bundle.assets)
                if (IsScript(asset)) scripts_.push_back({PlaceOf(bundle, asset), WordsOf(AsText(asset.bytes))});
        for (Script& script : scripts_) {
            NoteOwnMembers(script);
            NoteLocals(script);
            NoteGlobals(script);
            NoteWhatMayBeMissing(script);
            NoteMetatables(script);
            NoteLocalsAskedFor(script);
            made_.Note(script.words);
            for (size_t i = 0; i < script.words.size(); ++i) {
                if (!script.IsCalled(i)) ownNames_.insert(script.At(i).text);
                if (script.At(i).kind == ScriptWord::Name) names_.insert(script.At(i).text);
            }
        }
        for (const char* clients : {client::baseScript, client::beatScript})
            for (const ScriptWord& word : WordsOf(clients)) ownNames_.insert(word.text);
    }

    void Run() {
        if (scripts_.empty()) return;
        HostNames host;
        for (const Script& script : scripts_)
            for (size_t i = 0; i < script.words.size(); ++i) {
                CheckModule(script, i, host);
                CheckBundle(script, i);
                CheckHostName(script, i, host);
                CheckFunction(script, i, host);
                CheckComponent(script, i);
                CheckChild(script, i);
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
        std::string name = ToLower(script.At(i).text);
        std::replace(name.begin(), name.end(), '/', '.');
        for (const auto& [first, bundle] : sources)
            if (name.starts_with(first) && HasText(bundle, name.substr(first.size()))) return;
        if (!makesModules_ && !mayBeMissing_.contains(script.At(i).text) &&
            !host.HasModule(std::string(script.At(i).text)))
            if (!IsTried(script, i)) script.Warn(i, fmt::format("there is no module \"{}\"", script.At(i).text));
    }
    // pcall(function() return require "json" end), or json or require "json"
    static bool IsTried(const Script& script, size_t i) {
        return script.At(i - (script.At(i - 1).Is("(") ? 3 : 2)).Is("or") || script.IsTried(i);
    }
    bool HasText(const char* bundle, const std::string& name) const {
        return std::ranges::any_of(
            bundles_, [&](const BundleSource& each) { return each.name == bundle && index_.Find(each, name, "text"); });
    }

    void CheckBundle(const Script& script, size_t i) const {
        const std::string_view name = script.At(i).text;
        if (!script.IsWholeText(i) || !IsBundleName(name) || mayBeMissing_.contains(name)) return;
        if (IsOnlyLookedFor(script, i) || name.find("://") != name.npos) return;
        const auto bundle = std::ranges::find(bundles_, name, &BundleSource::name);
        const bool isLoaded = IsArgumentOfLoader(script, i);
        if (bundle == bundles_.end()) {
            if (isLoaded || !IsEndOfBundle(name)) script.Warn(i, fmt::format("there is no bundle \"{}\"", name));
            return;
        }
        if (!isLoaded || !script.At(i + 1).Is(",") || !script.IsWholeText(i + 2)) return;
        const std::string_view asset = script.At(i + 2).text;
        if (!asset.empty() && !index_.FindFor(typeid(Asset), *bundle, asset))
            script.Warn(i + 2, fmt::format("there is no \"{}\" in {}", asset, name));
    }
    // An older name, saved == "ui/sack.ab" or newer["ui/sack.ab"], and a file of the player's, os.remove("sack.ab").
    static bool IsOnlyLookedFor(const Script& script, size_t i) {
        const bool isCompared = (script.At(i - 1).Is("=") && (script.At(i - 2).Is("=") || script.At(i - 2).Is("~"))) ||
                                ((script.At(i + 1).Is("=") || script.At(i + 1).Is("~")) && script.At(i + 2).Is("="));
        const bool isFile = script.At(i - 1).Is("(") && (script.At(i - 4).Is("os") || script.At(i - 4).Is("io"));
        return isCompared || isFile || script.At(i - 1).Is("[");
    }
    // OpenWindow("bag.ab"), which puts "ui/" before it.
    bool IsEndOfBundle(std::string_view name) const {
        return std::ranges::any_of(bundles_, [&](const BundleSource& each) {
            return each.name.ends_with(name) && each.name[each.name.size() - name.size() - 1] == '/';
        });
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
        return std::ranges::find(loaders, CallAround(script, i)) != std::end(loaders);
    }
    // Empty when it isn't that plain.
    static std::string_view CallAround(const Script& script, size_t i) {
        while (i > 0 && !script.At(i).Is("(") && !script.At(i).Is(")")) --i;
        return script.At(i).Is("(") ? script.At(i - 1).text : std::string_view();
    }

    // Lua.UIManager.ShowWindow(
    void CheckHostName(const Script& script, size_t i, HostNames& host) const {
        if (script.At(i).kind != ScriptWord::Name || script.At(i - 1).Is(".") || script.At(i - 1).Is(":")) return;
        const size_t last = script.EndOfChain(i);
        const bool isUsed = script.At(last + 1).Is("(") || script.At(last + 1).Is(":");
        if (last == i || IsOwnMember(script.At(last).text)) return;
        const auto local = script.locals.find(script.At(i).text);
        const std::string first(local == script.locals.end() ? script.At(i).text : local->second);
        if (first.empty() || first == "_G" || ownGlobals_.contains(first)) return;
        const std::string chain = first + script.Chain(i).substr(script.At(i).text.size());
        std::string missing;
        const HostNames::Answer answer = host.Find(chain, missing);
        if (answer == HostNames::Answer::There || answer == HostNames::Answer::SomebodyElses) return;
        const size_t owner = missing.rfind('.');  // Lua.Bag = Lua.UIManager, and later Lua.Bag.ShowWindow("bag")
        if (IsOwnMember(std::string_view(missing).substr(owner + 1)) || script.IsTried(i)) return;
        if (withMetatables_.contains(missing.substr(0, owner))) return;
        if (answer != HostNames::Answer::NoSuchValue && looseMembers_.contains(script.At(last).text)) return;
        if (answer == HostNames::Answer::NoSuchValue || (answer == HostNames::Answer::NoSuchMember && isUsed))
            script.Warn(last, "there is no " + missing);
        if (answer == HostNames::Answer::NoSuchTable && isUsed)  // the game's program may add it
            script.Warn(last, "the client has no " + missing);
    }
    // A call of a name that nobody has: "Opne()".
    void CheckFunction(const Script& script, size_t i, HostNames& host) const {
        const ScriptWord& word = script.At(i);
        if (!script.IsCalled(i) || ownNames_.contains(word.text) || IsOwnMember(word.text)) return;
        if (withMetatables_.contains("_G")) return;
        if (!host.HasGlobal(std::string(word.text)))  // the game's program may add it
            script.Warn(i, fmt::format("there is no function {}", word.text));
    }

    // window:GetComponent("Slidr"), which throws
    void CheckComponent(const Script& script, size_t i) const {
        const std::string_view call = script.At(i - 1).Is("(") ? script.At(i - 2).text : "";
        if ((call != "GetComponent" && call != "AddComponent") || ownMembers_.contains(call)) return;
        if (!script.IsWholeText(i) || ownComponents_.contains(std::string(script.At(i).text))) return;
        if (!Type::Find(script.At(i).text))
            script.Warn(i, fmt::format("the client has no component \"{}\"", script.At(i).text));
    }

    // window:SetChildClick(sell, "OnSell") and window:SetChildIcon(coins, "coin")
    void CheckChild(const Script& script, size_t i) const {
        const std::string_view name = script.At(i).text;
        const ScriptWord& before = script.At(i - 1);  // not icons["coin"], nor kind == "ore"
        const bool isArgument = before.Is(",") || before.Is("and") || before.Is("or");
        if (!isArgument || !script.IsWholeText(i) || name.empty()) return;
        const std::string_view call = CallAround(script, i);
        const bool isFunction = call == "SetChildClick";
        if (isFunction ? !names_.contains(name) && !made_.MayHave(name) : call == "SetChildIcon" && !IsSprite(name))
            script.Warn(i, fmt::format("there is no {} \"{}\"", isFunction ? "function" : "sprite", name));
    }
    bool IsSprite(std::string_view name) const {
        return std::ranges::any_of(bundles_,
                                   [&](const BundleSource& each) { return bool(index_.Find(each, name, "sprite")); });
    }

    bool IsOwnMember(std::string_view name) const { return ownMembers_.contains(name) || made_.MayHave(name); }
    // What scripts add to any table, "function Lua.Bag.Open(", "Lua.Bag.Open =" and rawset(Lua.Bag, "Open", Show), or ask
    // for before they use it, as those do that know clients of several ages.
    void NoteOwnMembers(const Script& script) {
        for (size_t i = 1; i < script.words.size(); ++i) {
            if (script.IsWholeText(i)) ownMembers_.insert(script.At(i).text);
            const size_t next = i + (script.At(i - 1).Is("[") ? 2 : 1);
            const bool isMember = script.At(i - 1).Is(".") || script.At(i - 1).Is(":") ||
                                  (script.At(i - 1).Is("[") && script.At(i).kind == ScriptWord::Text);
            if (script.IsField(i)) ownMembers_.insert(script.At(i).text);  // for name, each in pairs {Open = ...}
            if (!isMember) continue;
            if (script.IsLoose(i)) looseMembers_.insert(script.At(i).text);
            size_t first = i;
            while (first > 1 && (script.At(first - 1).Is(".") || script.At(first - 1).Is(":"))) first -= 2;
            if (script.At(first - 1).Is("function") || script.IsAskedFor(first, next) || script.IsGiven(next))
                ownMembers_.insert(script.At(i).text);
        }
    }

    // Of two places with one name nobody knows which is meant.
    static void NoteLocal(Script& script, std::string_view name, const std::string& value) {
        const auto [known, isNew] = script.locals.emplace(name, value);
        if (!isNew && known->second != value) known->second.clear();
    }
    // local texts, Game = require "base.texts", Lua.GameInterface
    static void NoteLocals(Script& script) {
        for (size_t i = 0; i < script.words.size(); ++i) {
            if (script.At(i).Is("function") || script.At(i).Is("for")) NoteParameters(script, i);
            if (!script.At(i).Is("local") || script.At(i + 1).Is("function")) continue;
            std::vector<std::string_view> names{script.At(++i).text};
            for (; script.At(i + 1).Is(","); i += 2) names.push_back(script.At(i + 2).text);
            size_t value = script.At(i + 1).Is("=") ? i + 2 : script.words.size();
            for (const std::string_view name : names) {
                const size_t last = script.EndOfChain(value);
                const bool isChain = script.At(value).kind == ScriptWord::Name && script.EndsValue(last);
                NoteLocal(script, name, isChain ? script.Chain(value) : "");
                value = script.NextValue(value);
            }
        }
    }
    // function Open(bag, slot) and for key, value in
    static void NoteParameters(Script& script, size_t i) {
        if (script.At(i).Is("function"))
            while (i < script.words.size() && !script.At(i).Is("(")) ++i;
        do {
            if (script.At(++i).kind == ScriptWord::Name) NoteLocal(script, script.At(i).text, "");
        } while (script.At(++i).Is(","));
    }
    // Whose the name is from then on: "eMood = {Wild = 1}", but not "Lua = Lua or {}".
    void NoteGlobals(Script& script) {
        for (size_t i = 0; i < script.words.size(); ++i) {
            if (!script.IsAssigned(i) || script.At(i - 1).Is("local") || script.At(i + 2).text == script.At(i).text)
                continue;
            const auto local = script.locals.find(script.At(i).text);
            if (local == script.locals.end())
                ownGlobals_.emplace(script.At(i).text);
            else
                local->second.clear();
        }
    }
    // Whoever has one answers to more names than anybody can read: setmetatable(Lua.Bag, {__index = Find}).
    void NoteMetatables(const Script& script) {
        for (size_t i = 0; i < script.words.size(); ++i) {
            if (script.At(i).Is("setfenv")) withMetatables_.insert("_G");
            if (!script.At(i).Is("setmetatable") && !script.At(i).Is("getmetatable")) continue;
            const auto local = script.locals.find(script.At(i + 2).text);
            withMetatables_.insert(local == script.locals.end() ? script.Chain(i + 2) : local->second);
        }
    }
    // Local names of what may not be there: "local Later = eMood.Later", and "if Later then".
    void NoteLocalsAskedFor(const Script& script) {
        for (size_t i = 0; i < script.words.size(); ++i) {
            const auto local = script.locals.find(script.At(i).text);
            if (local != script.locals.end() && script.IsAskedFor(i, i + 1))
                ownMembers_.insert(std::string_view(local->second).substr(local->second.rfind('.') + 1));
        }
    }
    // Modules that scripts make themselves, package.preload["json"] or package.preload.json, and bundles for whose size
    // they ask before they open them.
    void NoteWhatMayBeMissing(const Script& script) {
        for (size_t i = 0; i < script.words.size(); ++i) {
            makesModules_ |= script.At(i).Is("loaders");  // by any name
            if (script.At(i).Is("preload") || script.At(i).Is("loaded") || script.At(i).Is("UpdateManager_GetFileSize"))
                mayBeMissing_.insert(script.At(i + 2).text);
        }
    }

    const std::vector<BundleSource>& bundles_;
    const std::set<std::string>& ownComponents_;
    const ContentIndex index_;
    std::vector<Script> scripts_;
    std::set<std::string_view> ownMembers_, mayBeMissing_;
    std::set<std::string_view> looseMembers_;  // assert(Lua.Bag.Open), while Lua.Bag.Open do: somebody looks for them
    std::set<std::string_view> names_;         // of anything
    std::set<std::string_view> ownNames_;      // that stand anywhere but in a call, also in quotes
    std::set<std::string, std::less<>> ownGlobals_, withMetatables_;
    MadeNames made_;
    bool makesModules_ = false;
};

}  // namespace

void CheckScripts(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    ScriptsCheck(bundles, ownComponents).Run();
}

}  // namespace packing
