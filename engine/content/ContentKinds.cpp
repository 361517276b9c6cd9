// The asset kinds that need no other module.
#include "engine/content/Manifest.h"
#include "engine/content/SceneFile.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/content/TreeReader.h"

namespace engine {

void AddContentKinds() {
    Register<TextAsset>("engine.TextAsset");
    Register<Template>("engine.Template");
    Register<Manifest>("engine.Manifest");
    AssetKinds::Add<TextAsset>("text", [](AssetFile& file) { return MakeAsset<TextAsset>(std::move(file.bytes)); });
    AssetKinds::Add<Template>("template", [](AssetFile& file) {
        JsonReader in(file.text(), file.name);
        return Template::Read(in, file);
    });
    AssetKinds::Add<Asset>("data", ReadDataAsset);
    SceneFile::ServeFromBundles();
}

}  // namespace engine
