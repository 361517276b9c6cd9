// Checks every member of every JSON file against its class or format, and the assets that members refer to.
#include "engine/behaviour/Task.h"
#include "engine/content/AssetKinds.h"
#include "engine/content/SceneFile.h"
#include "engine/content/SpriteData.h"
#include "engine/content/Template.h"
#include "engine/core/Component.h"
#include "engine/core/Errors.h"
#include "engine/core/Naming.h"
#include "engine/core/Transform.h"
#include "engine/render/Material.h"
#include "engine/render/MaterialData.h"
#include "engine/render/RenderSettings.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;

namespace {

// Returns the type of one of an object's own members, such as "position". Returns null for any other name.
const Type* ObjectMember(std::string_view name) {
    static const std::map<std::string, const Type*, std::less<>> types{{"name", &TypeOf<std::string>()},
                                                                       {"active", &TypeOf<bool>()},
                                                                       {"position", &TypeOf<Vec3>()},
                                                                       {"rotation", &TypeOf<Quat>()},
                                                                       {"scale", &TypeOf<Vec3>()}};
    const auto found = types.find(name);
    return found == types.end() ? nullptr : found->second;
}

class FileCheck {
public:
    // Members may only refer to assets that `index` finds. If it is null, references aren't checked.
    FileCheck(JsonReader& in, const ContentIndex* index, const BundleSource& bundle,
              const std::set<std::string>& ownComponents, const FieldCheck::Visitor& visitor)
        : in_(in), index_(index), bundle_(bundle), ownComponents_(ownComponents), visitor_(visitor) {}

    void Template() { Object(); }
    void Data() { Fields().Named(nullptr); }
    void Material() { Fields().Members(TypeOf<MaterialData>()); }
    void Sprite() { Fields().Members(TypeOf<SpriteData>()); }
    void Scene() {
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "objects") {
                Objects();
            } else if (const SceneFile::Part* part = SceneFile::FindPart(in_.key())) {
                if (part->type == &TypeOf<RenderSettings>()) CheckFog(in_);
                Fields().Value(part->type);
            } else {
                Refuse("a scene");
            }
    }
    void Behaviour() {
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "root")
                Fields().Value(&TypeOf<std::unique_ptr<Task>>());
            else if (in_.key() == "variables")
                in_.Skip();
            else
                Refuse("a behaviour tree");
    }

private:
    [[noreturn]] void Refuse(std::string_view owner) {
        in_.Fail(fmt::format("\"{}\" is not a member of {}", in_.key(), owner));
    }
    FieldCheck Fields() {
        return {in_, [this](const Type& reference, std::string_view name) { Follow(reference, name); }, visitor_};
    }

    // Checks that a named asset exists. In a field that can also refer to scene objects, only names that begin with "@"
    // are assets.
    void Follow(const Type& reference, std::string_view name) {
        if (reference.kind == Type::Kind::Text) return;
        const bool holdsAssets = FieldCheck::HoldsAssets(reference);
        if (holdsAssets || Type::Find(*reference.target) == &TypeOf<engine::Object>())
            Need(*reference.target, name, holdsAssets);
        else
            Need(typeid(engine::Template), name, false);
    }
    void Need(const std::type_info& wanted, std::string_view name, bool isAsset) {
        if (!index_ || name.empty() || (!isAsset && !name.starts_with('@'))) return;
        if (index_->FindFor(wanted, bundle_, name)) return;
        in_.Fail(fmt::format("there is no {} \"{}\",", NameOf(wanted), name));
    }

    // Refuses fog distances without linear fog, the only kind that uses them. If fog is off, the code that enables it
    // may choose the mode.
    static void CheckFog(JsonReader in) {
        bool isOn = false, hasDistances = false, hasMode = false;
        in.BeginObject();
        while (in.NextMember()) {
            hasMode |= in.key() == "fogMode";
            hasDistances |= in.key() == "fogStartDistance" || in.key() == "fogEndDistance";
            const bool isSwitch = in.key() == "fog";
            const std::string_view value = in.Skip();
            isOn |= isSwitch && value == "true";
        }
        if (isOn && hasDistances && !hasMode) in.Fail("fog distances have no effect without \"fogMode\": \"Linear\",");
    }

    // Checks a list of objects. Returns false if it is empty.
    bool Objects() {
        size_t count = 0;
        in_.BeginList();
        for (; in_.NextItem(); ++count) Object();
        return count > 0;
    }
    void Object() {
        bool isBegun = false, hasChildren = false;
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "components") {
                isBegun |= Components(hasChildren);
            } else if (in_.key() == "children") {
                hasChildren |= Objects();
                isBegun |= hasChildren;
            } else if (in_.key() == "id") {
                if (const std::string id(in_.ReadText()); !id.empty() && !ids_.insert(id).second)
                    in_.Fail(fmt::format("a second object with the id \"{}\"", id));
            } else if (const Type* member = ObjectMember(in_.key())) {
                Fields().Value(member);
            } else if (in_.key() == "template") {
                if (isBegun) in_.Fail("\"template\" must come before \"components\" and \"children\"");
                Need(typeid(engine::Template), std::string(in_.ReadText()), true);
            } else if (in_.key() == "layer") {
                CheckLayer();
            } else if (in_.key() == "tag") {
                CheckTag();
            } else {
                Refuse("an object");
            }
    }
    void CheckLayer() {
        const bool isName = in_.Peek() == JsonReader::Kind::Text;
        const int64_t layer = isName ? Layers::Number(in_.ReadText()) : in_.ReadInteger();
        if (layer < 0 || layer >= Layers::count) in_.Fail("an unknown layer");
    }
    void CheckTag() {
        try {
            Tags::Check(std::string(in_.ReadText()));
        } catch (const BadArgument& error) {
            in_.Fail(error.what());
        }
    }
    // Checks the components of an object. Several components of one class are written as a list. Returns false if there
    // are no components.
    bool Components(bool isBehindChildren) {
        size_t count = 0;
        in_.BeginObject();
        for (; in_.NextMember(); ++count) {
            const Type* type = Type::Find(in_.key());
            const bool isOwn = ownComponents_.contains(std::string(in_.key()));
            if (!isOwn && (!type || !type->Is(TypeOf<Component>())))
                in_.Fail(fmt::format("\"{}\" is not a component", in_.key()));
            if (type && !type->make) in_.Fail(fmt::format("\"{}\" is only a base class", in_.key()));
            if (isBehindChildren && type && type->Is(TypeOf<Transform>()))
                in_.Fail("a component that replaces the transform must come before \"children\"");
            if (!type || in_.Peek() != JsonReader::Kind::List) {
                Fields().Value(type);
                continue;
            }
            in_.BeginList();
            while (in_.NextItem()) Fields().Value(type);
        }
        return count > 0;
    }

    JsonReader& in_;
    const ContentIndex* index_;
    const BundleSource& bundle_;
    const std::set<std::string>& ownComponents_;
    const FieldCheck::Visitor& visitor_;
    std::set<std::string> ids_;  // of the objects in this file
};

const std::map<std::string, void (FileCheck::*)(), std::less<>> checks{
    {"template", &FileCheck::Template}, {"data", &FileCheck::Data},           {"material", &FileCheck::Material},
    {"scene", &FileCheck::Scene},       {"behaviour", &FileCheck::Behaviour}, {"sprite", &FileCheck::Sprite}};

void CheckAll(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
              const ContentIndex* index, const FieldCheck::Visitor& visitor) {
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (!asset.file.ends_with(".json") || asset.kind == "text") return;
        JsonReader in(AsText(asset.bytes), PlaceOf(bundle, asset));
        if (auto check = checks.find(asset.kind); check != checks.end())
            (FileCheck(in, index, bundle, ownComponents, visitor).*check->second)();
        else if (AssetKinds::Find(asset.kind))
            in.Skip();
        else
            in.Fail(fmt::format("\"{}\" is not a kind of asset", asset.kind));
        in.End();
    });
}

}  // namespace

void CheckFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                 const FieldCheck::Visitor& visitor) {
    CheckAll(bundles, ownComponents, nullptr, visitor);
}

void CheckNamedAssets(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    const ContentIndex index(bundles);
    CheckAll(bundles, ownComponents, &index, nullptr);
}

}  // namespace packing
