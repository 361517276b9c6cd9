// Checks plain numbers and names that refer to something, such as a sound's id (engine/core/Leads.h): in templates,
// data assets, behaviour trees and action graphs. Also checks all names of bundles.
#include "client/action/ActionKind.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "engine/behaviour/TreeValue.h"
#include "engine/core/Leads.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/KnownThings.h"

namespace packing {

using namespace engine;

void FollowLink(const KnownThings& known, const Lead* lead, JsonReader& value) {
    const auto need = [&](const char* kind, std::string_view name) {
        known.Need(kind, name, [&](const std::string& what) { value.Fail(what + ","); });
    };
    if (value.Peek() == JsonReader::Kind::List) {
        value.BeginList();
        while (value.NextItem()) FollowLink(known, lead, value);
    } else if (value.Peek() == JsonReader::Kind::Text) {
        const std::string name(value.ReadText());
        if (IsBundleName(name))
            need("bundle", name);
        else if (lead && !name.starts_with('#'))  // "#NAME" is a slot, whose value is set at run time
            need(lead->kind, name);
    } else if (lead && value.Peek() == JsonReader::Kind::Number) {
        if (const int64_t number = value.ReadInteger(); number > 0) need(lead->kind, std::to_string(number));
    } else {
        value.Skip();
    }
}

namespace {

// Checks nodes of an action graph, such as {"PlaySoundEffect": {"SoundID": 7}}. A node that is written as a list has
// only children. Default values of slots are skipped.
void CheckNodes(const KnownThings& known, JsonReader& in) {
    if (in.Peek() == JsonReader::Kind::List) {
        in.BeginList();
        while (in.NextItem()) CheckNodes(known, in);
        return;
    }
    in.BeginObject();
    while (in.NextMember()) {
        const std::optional<int64_t> name = TypeOf<client::ActionType>().EnumValue(in.key());
        const client::ActionKind* kind = name ? client::ActionKind::Find(client::ActionType(*name)) : nullptr;
        if (!kind) {
            in.Skip();
        } else if (in.Peek() == JsonReader::Kind::List) {
            CheckNodes(known, in);
        } else {
            const std::unique_ptr<client::Action> node = kind->make();
            const client::Action& made = *node;
            const Type& type = *Type::Find(typeid(made));
            in.BeginObject();
            while (in.NextMember())
                if (in.key() == "children")
                    CheckNodes(known, in);
                else
                    FollowLink(known, Lead::Of(type, in.key()), in);
        }
    }
}

// Checks bundle names in settings and lookup files, also in keys: {"effect/fire.ab": 3000, "effect/all.abGlow": 500}.
void CheckBundleNames(const KnownThings& known, JsonReader& in) {
    if (in.Peek() == JsonReader::Kind::List) {
        in.BeginList();
        while (in.NextItem()) CheckBundleNames(known, in);
    } else if (in.Peek() == JsonReader::Kind::Object) {
        in.BeginObject();
        while (in.NextMember()) {
            const std::string_view key = in.key();
            if (const size_t end = key.find(".ab") + 3; end >= 3 && (end == key.size() || std::isupper(key[end])))
                known.Need("bundle", key.substr(0, end), [&](const std::string& what) { in.Fail(what + ","); });
            CheckBundleNames(known, in);
        }
    } else {
        FollowLink(known, nullptr, in);
    }
}

}  // namespace

void CheckLinks(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                const KnownThings& known) {
    constexpr Lead ofTrees{"variable", Lead::All};
    const FieldCheck::Visitor follow = [&](const Type& owner, std::string_view member, JsonReader value) {
        FollowLink(known, *owner.info == typeid(TreeValue) ? &ofTrees : Lead::Of(owner, member), value);
    };
    CheckFields(bundles, ownComponents, follow);
    ForEachAsset(bundles, [&](const BundleSource&, const PackedAsset& asset) {
        if (asset.source.empty() || asset.name.starts_with("rawdata.")) return;  // tables are checked by CheckTables
        JsonReader in(asset.source, asset.place);
        if (asset.place.ends_with(".action.json"))
            CheckNodes(known, in);
        else if (asset.name == "lookup.idleeffectgroupdata")
            FieldCheck(in, nullptr, follow).Value(&TypeOf<std::vector<client::IdleEffectGroup>>());
        else
            CheckBundleNames(known, in);
    });
}

}  // namespace packing
