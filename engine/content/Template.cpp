/*
 * Keeps a tree of objects outside of any scene and owns it until the template is destroyed. Each
 * template enters its root in a map, which is how Of tells a part of a template from a live
 * object.
 */
#include "engine/content/Template.h"

#include "engine/content/TreeReader.h"

namespace engine {

static std::unordered_map<const SceneObject*, Template*>& byRoot() {
    static auto* byRoot = new std::unordered_map<const SceneObject*, Template*>;
    return *byRoot;
}

Template::Template(SceneObject& root) : root_(&root) {
    byRoot().emplace(root_, this);
}

Template::~Template() {
    // Dispose may have ended the tree's life already. The objects themselves stay allocated until
    // Free, and the map entry goes before that.
    if (alive()) TreeBuilder::EndLife(*root_);
    byRoot().erase(root_);
    TreeBuilder::Free(*root_);
}

void Template::Dispose() {
    TreeBuilder::EndLife(*root_);
    Asset::Dispose();
}

SceneObject& Template::root() const {
    if (!alive()) throw MissingObject("a destroyed template was used");
    return *root_;
}

Template* Template::Of(const SceneObject& part) {
    auto found = byRoot().find(&part.transform().root().sceneObject());
    return found == byRoot().end() ? nullptr : found->second;
}

Strong<Template> Template::FromJson(std::string_view text, std::string_view name) {
    AssetFile file{.name = std::string(name)};
    JsonReader in(text, name);
    return Read(in, file);
}

Strong<Template> Template::Read(JsonReader& in, AssetFile& file) {
    TreeBuilder builder(nullptr, nullptr);
    TreeReader reader(in, builder, file);
    SceneObject& root = reader.ReadTree();
    in.End();
    if (root.name().empty()) root.SetName(file.name);
    Strong<Template> made = MakeAsset<Template>(root);
    builder.Finish();
    // Announced before the fields are filled, because these can name assets, including this one.
    file.announce(made);
    reader.Fill();
    return made;
}

}  // namespace engine
