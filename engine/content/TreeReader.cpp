/*
 * Turns JSON text into object trees in two passes. ReadTree creates the objects and queues each
 * component with a view of its text; Fill or FillNext reads the queued texts later, so that a
 * reference can reach an object that comes further down in the text. The views aren't copies, so
 * the text must stay in memory until the last component is filled. References are resolved against
 * the tree or, for assets, through the AssetFile. AssetReferences and ReadDataAsset do the same
 * for data outside of trees, where an asset is an object whose single member is its class name.
 */
#include "engine/content/TreeReader.h"

#include "engine/content/Template.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Naming.h"

namespace engine {
namespace {

// The members that the text sets on an object; all others stay as they are.
struct Draft {
    std::optional<std::string> name, tag;
    std::optional<int> layer;
    std::optional<bool> active;
    std::optional<Vec3> position, scale;
    std::optional<Quat> rotation;
    // Has no effect if `original` is set, since a copy brings its own transform.
    const Type* transform = &TypeOf<Transform>();
    Template* original = nullptr;
};

template <class T>
T ReadValue(JsonReader& in) {
    T value{};
    ReadJson(in, TypeOf<T>(), &value);
    return value;
}

int ReadLayer(JsonReader& in) {
    // A number must be a valid index, while a text is looked up by name, with a negative result
    // for an unknown one. So "3" in quotes is a name and 3 is a number.
    if (in.Peek() != JsonReader::Kind::Text) {
        int layer = ReadValue<int>(in);
        if (layer < 0 || layer >= Layers::count) in.Fail("a layer that is not between 0 and 31");
        return layer;
    }
    int layer = Layers::Number(in.ReadText());
    if (layer < 0) in.Fail("an unknown layer");
    return layer;
}

void Apply(const Draft& draft, SceneObject& object) {
    if (draft.name) object.SetName(*draft.name);
    if (draft.tag) Tags::Check(*draft.tag);
    // What the text leaves out falls back to the object's present value, so a copy of a template
    // keeps its tag, layer and placement unless they are overridden.
    TreeBuilder::Describe(object, draft.tag.value_or(object.tag()), draft.layer.value_or(object.layer()),
                          draft.active.value_or(object.activeSelf()));
    Transform& place = object.transform();
    TreeBuilder::SetPlacement(place, draft.position.value_or(place.localPosition()),
                              draft.rotation.value_or(place.localRotation()), draft.scale.value_or(place.localScale()),
                              draft.position.has_value());
}

// The filter that `Only` sets for all readers; empty means that nothing is left out. Only one
// `Only` may exist at a time, because its destructor empties this list instead of restoring an
// earlier one.
std::vector<const Type*> onlyKinds;

bool LeavesOut(std::string_view component) {
    if (onlyKinds.empty()) return false;
    const Type* type = Type::Find(component);
    // Subclasses of a wanted class are kept. An unregistered name is left out here already, so it
    // causes no warning while a filter is set.
    return !type || std::none_of(onlyKinds.begin(), onlyKinds.end(), [&](const Type* kind) { return type->Is(*kind); });
}

// Returns the registered type of that name. If there is none, returns null and logs that once.
const Type* FindKind(std::string_view name, const Type& base, std::string_view what) {
    const Type* type = Type::Find(name);
    if (type && type->Is(base) && type->make) return type;
    // Also reached by a registered class that doesn't derive from `base` or that can't be made.
    // The set is shared by all files, so a name is reported once per run.
    static auto* told = new std::set<std::string, std::less<>>;
    if (told->emplace(name).second)
        LogWarning("no {} \"{}\" is registered; files that name it are loaded without it", what, name);
    return nullptr;
}

// Makes the reference point at the object itself, or at the nth of its components that fits.
bool PointAt(const Type& type, void* reference, SceneObject& object, size_t nth = 0) {
    if (type.access->refer(reference, &object)) return true;
    // `nth` counts down only at components that fit. With nth = 1 and the components Light,
    // Switch, Light, a Light field passes the first, ignores the Switch and takes the last.
    for (const std::unique_ptr<Component>& component : object.components())
        if (type.access->refer(reference, component.get()) && nth-- == 0) return true;
    // A fitting component that was passed over is already stored in the reference. Without this,
    // an index that is too high would leave it there.
    type.access->refer(reference, nullptr);
    return false;
}

}  // namespace

void TellUnknownField(const JsonReader& in, std::string_view owner) {
    // Keyed by owner and member but not by file, so only the first file with the field is named.
    // The value stays unread, and the caller has to deal with it.
    static auto* told = new std::set<std::string>;
    const std::string name = fmt::format("{}.{}", owner, in.key());
    if (told->insert(name).second) LogWarning("{}: there is no field {}", in.name(), name);
}

void TellUndescribed(JsonReader& in, const Type& type) {
    static auto* told = new std::set<std::string>;
    if (told->insert(std::string(in.key()) + type.fullName).second)
        LogWarning("{}: the field {} can't be read from files, since its type is {}", in.name(), in.key(),
                   type.fullName);
    // Runs whether or not anything was logged, since the reader must get past the value to reach
    // the next member.
    in.Skip();
}

TreeReader::Only::Only(std::vector<const Type*> kinds) {
    onlyKinds = std::move(kinds);
}
TreeReader::Only::~Only() {
    onlyKinds.clear();
}

SceneObject& TreeReader::ReadTree(Transform* parent) {
    // Collected first and applied at the end, so that most members may come in any order: a
    // "position" after "children" still works.
    Draft draft;
    std::vector<std::pair<const Type*, std::string_view>> components;
    std::string id;
    SceneObject* object = nullptr;
    // Creates the object on first use, which is the first child or else the end of the text. From
    // then on, its template and its transform class are settled.
    auto make = [&]() -> SceneObject& {
        if (!object)
            object = draft.original ? &builder_.AddCopy(draft.original->root(), parent)
                                    : &builder_.AddObject("", parent, *draft.transform);
        return *object;
    };
    in_.BeginObject();
    while (in_.NextMember()) {
        std::string key(in_.key());
        if (key == "name")
            draft.name = in_.ReadText();
        else if (key == "id")
            id = in_.ReadText();
        else if (key == "tag")
            draft.tag = in_.ReadText();
        else if (key == "layer")
            draft.layer = ReadLayer(in_);
        else if (key == "active")
            draft.active = in_.ReadBool();
        else if (key == "position")
            draft.position = ReadValue<Vec3>(in_);
        else if (key == "rotation")
            draft.rotation = ReadValue<Quat>(in_).normalized();
        else if (key == "scale")
            draft.scale = ReadValue<Vec3>(in_);
        else if (key == "template") {
            // With a child read, the object already exists and can't become a copy any more.
            if (object || !components.empty())
                in_.Fail("\"template\" must come before \"components\" and \"children\"");
            std::string reference(in_.ReadText());
            // Drops a leading "@", as the comparison counts as 1 or 0. If no template is found,
            // the object starts empty instead of as a copy.
            draft.original = file_.Find<Template>(std::string_view(reference).substr(reference.starts_with('@')));
        } else if (key == "components") {
            in_.BeginObject();
            while (in_.NextMember()) {
                const Type* type =
                    LeavesOut(in_.key()) ? nullptr : FindKind(in_.key(), TypeOf<Component>(), "component");
                if (type && type->Is(TypeOf<Transform>())) {
                    // The transform class is handed to AddObject, so it can't change once a child
                    // has caused the object to be created.
                    if (object) in_.Fail("a component that replaces the transform must come before \"children\"");
                    draft.transform = type;
                }
                // Skip is needed for components that are left out as well; for the others it
                // yields the text to be read later.
                std::string_view body = in_.Skip();
                if (type) components.emplace_back(type, body);
            }
        } else if (key == "children") {
            in_.BeginList();
            while (in_.NextItem()) ReadTree(&make().transform());
        } else {
            TellUnknownField(in_, "SceneObject");
            in_.Skip();
        }
    }
    Apply(draft, make());
    // Ids must be unique among all trees that this reader reads, such as all objects of a scene.
    // Ids inside a copied template aren't entered here.
    if (!id.empty() && !byId_.emplace(id, object).second)
        in_.Fail(fmt::format("a second object with the id \"{}\"", id));
    for (auto& [type, text] : components) {
        JsonReader body = in_.At(text);
        if (body.Peek() != JsonReader::Kind::List) {
            AddBody(*object, *type, 0, text);
            continue;
        }
        body.BeginList();
        // The nth item belongs to the nth component of that class. If a copy has one Light and the
        // list has two items, the first fills the present Light and the second adds another. An
        // empty list adds nothing.
        for (size_t nth = 0; body.NextItem(); ++nth) AddBody(*object, *type, nth, body.Skip());
    }
    return *object;
}

// Finds the component that `text` describes, or adds it: a copy of a template may have it already. Fill reads its
// fields later.
void TreeReader::AddBody(SceneObject& object, const Type& type, size_t nth, std::string_view text) {
    // Only exactly the same class counts; a component of a subclass is not reused.
    for (const std::unique_ptr<Component>& present : object.components())
        if (&present->type() == &type && nth-- == 0) return void(bodies_.push_back({present.get(), text}));
    // A transform class that the object's transform already has or derives from fills that
    // transform, rather than adding a second one.
    const bool isThere = type.Is(TypeOf<Transform>()) && object.transform().type().Is(type);
    bodies_.push_back({isThere ? &object.transform() : &builder_.AddComponent(object, type), text});
}

void TreeReader::Fill() {
    while (FillNext()) {
    }
}

bool TreeReader::FillNext() {
    if (next_ == bodies_.size()) return false;
    // Moves on before reading, so that after an exception the next call continues with the
    // following component.
    const Body& body = bodies_[next_++];
    // Read, ReadOther and FindObject rely on this: it is the start of relative paths and the
    // component that "enabled" applies to.
    filling_ = body.component;
    JsonReader in = in_.At(body.text);
    // The cast yields the address of the complete object, which can differ from that of its
    // Component base.
    ReadJson(in, filling_->type(), dynamic_cast<void*>(filling_), this);
    return true;
}

bool TreeReader::ReadOther(JsonReader& in, const Type& type, void*) {
    // Records nested in a component also end up here, but "enabled" has its special meaning only
    // on the component itself.
    if (&type != &filling_->type() || in.key() != "enabled") {
        TellUnknownField(in, type.fullName);
        return false;
    }
    TreeBuilder::SetEnabled(*filling_, in.ReadBool());
    return true;
}

void TreeReader::Read(JsonReader& in, const Type& type, void* reference) {
    const Type* target = Type::Find(*type.target);
    const bool holdsAssets = type.kind == Type::Kind::Strong || (target && target->Is(TypeOf<Asset>()));
    const bool isObject = in.Peek() == JsonReader::Kind::Object;
    // In a field for assets, an object in the text is an asset written in place. In other fields
    // it is an ObjectAddress, with a path and an index.
    if (holdsAssets && isObject) return AssetReferences(file_).Read(in, type, reference);
    ObjectAddress address;
    if (isObject)
        ReadJson(in, TypeOf<ObjectAddress>(), &address, this);
    else
        address.object = in.ReadText();
    std::string_view path = address.object;
    const bool isAsset = path.starts_with('@') || holdsAssets;
    bool found = false;
    // An empty path clears the reference on purpose and causes no warning.
    if (path.empty()) {
        found = type.access->refer(reference, nullptr);
    } else if (!isAsset) {
        SceneObject* object = FindObject(path);
        // A negative index counts as 0.
        found = object && PointAt(type, reference, *object, size_t(std::max(0, address.index)));
    } else {
        if (path.starts_with('@')) path.remove_prefix(1);
        // A field for, say, a Light can't hold an asset itself, so a Template is looked up for it.
        // The field then points at the template's root or at the first fitting component there;
        // the root's children aren't searched.
        bool knowsAssets = target && (target->Is(TypeOf<Asset>()) || target == &TypeOf<Object>());
        Asset* asset =
            file_.Find(path, type.kind == Type::Kind::Strong || knowsAssets ? *type.target : typeid(Template));
        if (!asset) return void(type.access->refer(reference, nullptr));  // Find has logged that the asset is missing
        auto* whole = dynamic_cast<Template*>(asset);
        found = type.access->refer(reference, asset) || (whole && PointAt(type, reference, whole->root()));
    }
    if (!found)
        LogWarning("{}: {} finds no {} at \"{}\"", in.name(), filling_->Describe(), NameOf(*type.target),
                   address.object);
}

SceneObject* TreeReader::FindObject(std::string_view path) const {
    if (path.starts_with('#')) {
        auto found = byId_.find(std::string(path.substr(1)));
        return found == byId_.end() ? nullptr : found->second;
    }
    // Walks one step at a time. "../Door" goes to the parent and then to its child Door, while "."
    // stays at the component's own object. Going above a root ends the walk with null.
    Transform* at = &filling_->transform();
    bool fromTop = path.starts_with('/');
    if (fromTop) path.remove_prefix(1);
    while (!path.empty() && at) {
        size_t slash = std::min(path.find('/'), path.size());
        std::string_view step = path.substr(0, slash);
        path.remove_prefix(std::min(slash + 1, path.size()));
        // Only the first step of a path with a leading "/" picks among the roots; if several share
        // the name, the first one wins.
        if (std::exchange(fromTop, false)) {
            auto root = std::find_if(builder_.roots().begin(), builder_.roots().end(),
                                     [&](SceneObject* each) { return each->name() == step; });
            at = root == builder_.roots().end() ? nullptr : &(*root)->transform();
        } else if (step == "..") {
            at = at->parent();
        } else if (step != ".") {
            at = at->Find(step);
        }
    }
    return at ? &at->sceneObject() : nullptr;
}

// ---- data assets

static Strong<Asset> NewAsset(const Type& type, void*& object) {
    // Two pointers to one object: `object` has the address that the class's own description needs,
    // and the result is its Asset base, which may lie elsewhere.
    object = type.make();
    return static_cast<Asset*>(type.Upcast(object, TypeOf<Asset>()));
}

void AssetReferences::Read(JsonReader& in, const Type& type, void* reference) {
    if (in.Peek() == JsonReader::Kind::Object) return ReadInPlace(in, type, reference);
    std::string name(in.ReadText());
    // An empty name clears the reference without a search.
    Asset* asset =
        name.empty() ? nullptr : file_.Find(std::string_view(name).substr(name.starts_with('@')), *type.target);
    type.access->refer(reference, asset);
}

void AssetReferences::ReadInPlace(JsonReader& in, const Type& type, void* reference) {
    const Type* wanted = Type::Find(*type.target);
    // Only a strong reference keeps the new asset alive once the local one below is gone.
    if (type.kind != Type::Kind::Strong || !wanted)
        in.Fail("a field that only refers to assets needs a name instead of an asset");
    in.BeginObject();
    if (!in.NextMember()) in.Fail("an asset without a class name");
    if (const Type* made = FindKind(in.key(), *wanted, wanted->shortName)) {
        void* object = nullptr;
        const Strong<Asset> asset = NewAsset(*made, object);
        type.access->refer(reference, asset.get());
        // A count rather than a flag, because assets can be nested: after an inner one is done,
        // the outer one may still give its "name".
        ++inPlace_;
        ReadJson(in, *made, object, this);
        --inPlace_;
    } else {
        type.access->refer(reference, nullptr);
        in.Skip();
    }
    // This call also reads the closing brace, so it is needed even when all is well.
    if (in.NextMember()) in.Fail("a second class name for one asset");
}

// Reads the "name" of an asset that is written in place of a reference. Other assets get their names from the index of
// their bundle.
bool AssetReferences::ReadOther(JsonReader& in, const Type& type, void* object) {
    // At the top level of a data asset the count is 0, so "name" is reported as unknown there.
    // Plain records inside an asset have no name to set either.
    if (inPlace_ == 0 || in.key() != "name" || !type.Is(TypeOf<Asset>())) {
        TellUnknownField(in, type.fullName);
        return false;
    }
    static_cast<Asset*>(type.Upcast(object, TypeOf<Asset>()))->SetName(std::string(in.ReadText()));
    return true;
}

Strong<Asset> ReadDataAsset(AssetFile& file) {
    JsonReader in(file.text(), file.name);
    in.BeginObject();
    if (!in.NextMember()) in.Fail("expected a class name");
    const Type* type = Type::Find(in.key());
    // Stricter than for references: without a usable class there is no asset to return, so loading
    // fails instead of logging a warning.
    if (!type || !type->make || !type->Is(TypeOf<Asset>()))
        in.Fail(fmt::format("\"{}\" is not a registered asset class", in.key()));
    void* object = nullptr;
    Strong<Asset> asset = NewAsset(*type, object);
    asset->SetName(file.name);
    // Comes before the fields are read, as these may lead to further assets that refer back to
    // this one.
    file.announce(asset);
    AssetReferences references(file);
    ReadJson(in, *type, object, &references);
    if (in.NextMember()) in.Fail("a second class name");
    in.End();
    return asset;
}

}  // namespace engine
