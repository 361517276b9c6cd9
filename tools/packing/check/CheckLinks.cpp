// Members of every JSON file that name rows, bundles, places on bodies or functions of scripts, by their names: these mean
// the same in graphs, cut-scenes, tables and templates.
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/KnownThings.h"

namespace packing {

using namespace engine;

namespace {

// These are warnings: scripts may put names together from parts, and set a tree's values; animators may choose by ranges.
constexpr const char *ofScripts = KnownThings::ofScripts, *ofTrees = "variable", *ofAnimators = "animation";

const std::map<std::string_view, const char*> links{
    {"EffectID", "effect"},
    {"effectID", "effect"},
    {"effectIds", "effect"},
    {"runEffects", "effect"},
    {"m_FallbackEffectID", "effect"},
    {"preLoadEffectID", "effect"},
    {"SoundID", "sound"},
    {"soundID", "sound"},
    {"runSounds", "sound"},
    {"m_FallbackSoundID", "sound"},
    {"mainBodyModelId", "body"},
    {"BuffID", "buff"},
    {"buffID", "buff"},
    {"buff_lua_should_care", "buff"},
    {"SkillID", "skill"},
    {"spellSkill", "skill"},
    {"BehaviorID", "behaviour"},
    {"refActionName", "action graph"},
    {"BallisticsName", "flight"},
    {"ballistics", "flight"},
    {"outfitIds", "look of a drop"},
    {"IdleEffectGroup", "group of idle effects"},
    {"fromSceneid", "map"},
    {"toSceneid", "map"},
    {"TrainStationID", "teleport"},
    {"validScenes", "scene"},
    {"bodyConfig", "table"},
    {"bodyFile", "table"},
    {"ShaderConfigName", "material"},
    {"EffectHPName", "place on a body"},
    {"HPName", "place on a body"},
    {"SeatPoints", "place on a body"},
    {"attachmentPointName", "place on a body"},
    {"m_RendererLayerName", "layer"},
    {"m_RainDropRTLayerName", "layer"},
    {"defaultKey", "shader"},
    {"replayKey", "shader"},
    {"m_FloatPropertyName0", "value of a shader"},
    {"m_FloatPropertyName1", "value of a shader"},
    {"m_FloatPropertyName2", "value of a shader"},
    {"m_FloatPropertyName3", "value of a shader"},
    {"materialWeightName", "value of a shader"},
    {"texturesFromMainMaterial", "value of a shader"},
    {"enableKeyword", "keyword of a shader"},
    {"disableKeyword", "keyword of a shader"},
    {"AnimationID", ofAnimators},
    {"variable", ofTrees},
    {"mBossType", ofScripts},
    {"tableName", ofScripts},
    {"functionName", ofScripts},
    {"touchEventMethodName", ofScripts},
    {"CallFuncActive", ofScripts},
    {"CallFuncNoActive", ofScripts},
};

class LinkCheck {
public:
    LinkCheck(const KnownThings& known, std::string_view text, const std::string& place)
        : known_(known), text_(text), in_(text, place) {}

    // `kind`: what the member's texts and numbers lead to, if anything.
    void Value(const char* kind = nullptr) {
        switch (in_.Peek()) {
            case JsonReader::Kind::Object:
                return Members();
            case JsonReader::Kind::List:
                in_.BeginList();
                while (in_.NextItem()) Value(kind);
                return;
            case JsonReader::Kind::Text:
                return Follow(kind, in_.ReadText());
            case JsonReader::Kind::Number: {
                if (!kind) return void(in_.Skip());
                if (const int64_t number = in_.ReadInteger(); number > 0) Need(kind, std::to_string(number));
                return;
            }
            default:
                in_.Skip();
        }
    }

private:
    void Members() {
        std::string_view next;  // the member that the one before makes a link, if any
        const char* nextKind = nullptr;
        const auto expect = [&](std::string_view member, const char* kind) {
            next = member;
            nextKind = kind;
        };
        in_.BeginObject();
        while (in_.NextMember()) {
            const std::string_view key = in_.key();
            // {"effect/fire.ab": 3000, "effect/all.abGlow": 500}
            if (const size_t end = key.find(".ab") + 3; end >= 3 && (end == key.size() || std::isupper(key[end])))
                Need("bundle", std::string(key.substr(0, end)));
            const auto link = links.find(key);
            const char* kind = key == next ? nextKind : link == links.end() ? nullptr : link->second;
            if (key == "keyCode") expect("function", ofScripts);
            if ((key != "operation" && key != "key") || in_.Peek() != JsonReader::Kind::Text) {
                Value(kind);
                continue;
            }
            const std::string_view text = in_.ReadText();
            if (text == "CallLuaFunction") expect("argument", ofScripts);
            if (text.starts_with("#ANIM")) expect("value", ofAnimators);
        }
    }

    // Unless a run's slot has it.
    void Follow(const char* kind, std::string_view name) {
        if (IsBundleName(name))
            Need("bundle", name);
        else if (kind && !name.empty() && !name.starts_with('#'))
            Need(kind, name);
    }

    void Need(const char* kind, std::string_view name) {
        const bool isOfScripts = kind == ofScripts || kind == ofTrees;
        const std::string_view last = name.substr(name.find_last_of(".:") + 1);  // Bag.Open
        if (!known_.Lacks(isOfScripts ? ofScripts : kind, isOfScripts ? last : name)) return;
        if (kind == ofScripts && name.find(' ') != name.npos) return;  // a piece of script
        if (kind == ofTrees && IsWrittenTwice(name)) return;           // its tree has it
        const std::string what = fmt::format("there is no {} \"{}\"", kind, name);
        if (isOfScripts || kind == ofAnimators)
            LogWarning("{}: {}, at line {}", in_.name(), what,
                       std::ranges::count(text_.substr(0, text_.size() - in_.left()), '\n') + 1);
        else
            in_.Fail(what + ",");
    }
    bool IsWrittenTwice(std::string_view name) const {
        const std::string quoted = QuoteJson(name);
        return text_.find(quoted) != text_.rfind(quoted);
    }

    const KnownThings& known_;
    const std::string_view text_;
    JsonReader in_;
};

}  // namespace

// A text beside the others is the client's if somebody names it; else the game's own scripts read it.
static bool IsForScripts(const std::vector<BundleSource>& bundles, const PackedAsset& asset) {
    const auto namesAssets = [](const PackedAsset& each) {
        return each.kind != "text" && each.file.ends_with(".json");
    };
    return asset.kind == "text" && !Stands(bundles, namesAssets, asset.name + "\"");
}

void CheckLinks(const std::vector<BundleSource>& bundles) {
    const KnownThings known(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets)
            if (!asset.source.empty())
                LinkCheck(known, asset.source, asset.sourceFile).Value();
            else if (asset.file.ends_with(".json") && !IsForScripts(bundles, asset))
                LinkCheck(known, AsText(asset.bytes), PlaceOf(bundle, asset)).Value();
}

}  // namespace packing
