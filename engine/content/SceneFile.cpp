#include "engine/content/SceneFile.h"

#include "engine/content/Bundle.h"
#include "engine/content/TreeReader.h"

namespace engine {
namespace {

struct Part {
    const Type* type;
    std::function<void*(const Scene&)> of;
};
std::map<std::string, Part, std::less<>>& parts() {
    static auto* parts = new std::map<std::string, Part, std::less<>>;
    return *parts;
}

}  // namespace

void SceneFile::AddPart(std::string member, const Type& type, std::function<void*(const Scene&)> of) {
    parts().insert_or_assign(std::move(member), Part{&type, std::move(of)});
}

void SceneFile::Build(AssetFile& file) {
    JsonReader in(file.text(), file.name);
    TreeBuilder builder(&Scenes::active(), nullptr);
    TreeReader reader(in, builder, file);
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() == "objects") {
            in.BeginList();
            while (in.NextItem()) reader.ReadTree();
        } else if (auto part = parts().find(in.key()); part != parts().end()) {
            AssetReferences references(file);
            ReadJson(in, *part->second.type, part->second.of(Scenes::active()), &references);
        } else {
            in.Skip();
        }
    }
    in.End();
    reader.Fill();
    builder.Finish();
}

void SceneFile::ServeFromBundles() {
    static int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        for (Bundle* bundle : Bundle::All()) {
            const auto& entries = bundle->entries();
            if (std::none_of(entries.begin(), entries.end(),
                             [&](auto& entry) { return entry.kind == "scene" && entry.name == name; }))
                continue;
            return [bundle = Ref<Bundle>(bundle), name] {
                AssetFile file{
                    .name = name, .kind = "scene", .bytes = bundle->ReadFile(name, "scene"), .bundle = bundle};
                Build(file);
            };
        }
        return nullptr;
    });
    (void)source;
}

}  // namespace engine
