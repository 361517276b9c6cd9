// Every member of every JSON file, against the class or the form that it belongs to.
#include "engine/behaviour/Task.h"
#include "engine/content/AssetKinds.h"
#include "engine/content/SceneFile.h"
#include "engine/content/SpriteData.h"
#include "engine/core/Component.h"
#include "engine/render/MaterialData.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/FieldCheck.h"

namespace packing {

using namespace engine;

namespace {

constexpr std::string_view objectMembers[] = {"name",     "id",       "tag",   "layer",   "active",
                                              "position", "rotation", "scale", "template"};

class FileCheck {
public:
    FileCheck(JsonReader& in, const std::set<std::string>& ownComponents) : in_(in), ownComponents_(ownComponents) {}

    void Template() { Object(); }
    void Data() { FieldCheck(in_).Named(nullptr); }
    void Material() { FieldCheck(in_).Members(TypeOf<MaterialData>()); }
    void Sprite() { FieldCheck(in_).Members(TypeOf<SpriteData>()); }
    void Scene() {
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "objects")
                Objects();
            else if (const SceneFile::Part* part = SceneFile::FindPart(in_.key()))
                FieldCheck(in_).Value(part->type);
            else
                Refuse("a scene");
    }
    void Behaviour() {
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "root")
                FieldCheck(in_).Value(&TypeOf<std::unique_ptr<Task>>());
            else if (in_.key() == "variables")
                in_.Skip();
            else
                Refuse("a behaviour tree");
    }

private:
    [[noreturn]] void Refuse(std::string_view owner) {
        in_.Fail(fmt::format("\"{}\", which {} hasn't got", in_.key(), owner));
    }
    void Objects() {
        in_.BeginList();
        while (in_.NextItem()) Object();
    }
    void Object() {
        in_.BeginObject();
        while (in_.NextMember())
            if (in_.key() == "components")
                Components();
            else if (in_.key() == "children")
                Objects();
            else if (std::ranges::find(objectMembers, in_.key()) != std::end(objectMembers))
                in_.Skip();
            else
                Refuse("an object");
    }
    // Several of a kind stand in a list.
    void Components() {
        in_.BeginObject();
        while (in_.NextMember()) {
            const Type* type = Type::Find(in_.key());
            const bool isOwn = ownComponents_.contains(std::string(in_.key()));
            if (!isOwn && (!type || !type->Is(TypeOf<Component>())))
                in_.Fail(fmt::format("\"{}\", which is no component", in_.key()));
            if (!type || in_.Peek() != JsonReader::Kind::List) {
                FieldCheck(in_).Value(type);
                continue;
            }
            in_.BeginList();
            while (in_.NextItem()) FieldCheck(in_).Value(type);
        }
    }

    JsonReader& in_;
    const std::set<std::string>& ownComponents_;
};

const std::map<std::string, void (FileCheck::*)(), std::less<>> checks{
    {"template", &FileCheck::Template}, {"data", &FileCheck::Data},           {"material", &FileCheck::Material},
    {"scene", &FileCheck::Scene},       {"behaviour", &FileCheck::Behaviour}, {"sprite", &FileCheck::Sprite}};

}  // namespace

void CheckFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!asset.file.ends_with(".json") || asset.kind == "text") continue;
            JsonReader in(AsText(asset.bytes), PlaceOf(bundle, asset));
            if (auto check = checks.find(asset.kind); check != checks.end())
                (FileCheck(in, ownComponents).*check->second)();
            else if (AssetKinds::Find(asset.kind))
                in.Skip();
            else
                in.Fail(fmt::format("\"{}\", which is no kind of asset,", asset.kind));
            in.End();
        }
}

}  // namespace packing
