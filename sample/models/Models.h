// Functions that generate the sample game's models, animations, pictures and sounds as files for the packer. `target`
// is the folder of content sources; each file is written into its bundle's folder there.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/content/MeshData.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace sample {

// Returns whether the author of the content has made this file himself. A picture or a sound may have another format, and
// the client ignores case.
inline bool IsAuthors(const engine::fs::path& file) {
    const auto assetOf = [](const engine::fs::path& path) {
        static const std::map<std::string, std::string> formats{
            {".jpg", ".png"}, {".jpeg", ".png"}, {".ogg", ".wav"}, {".mp3", ".wav"}, {".flac", ".wav"}};
        const std::string ending = engine::ToLower(path.extension().string());
        const auto format = formats.find(ending);
        return engine::ToLower(path.stem().string()) + (format == formats.end() ? ending : format->second);
    };
    return engine::fs::exists(file.parent_path()) &&
           std::ranges::any_of(engine::fs::directory_iterator(file.parent_path()),
                               [&](const auto& each) { return assetOf(each.path()) == assetOf(file); });
}
// Writes a generated file, unless the author has made his own.
void WriteGenerated(const engine::fs::path& file, const auto& content) {
    if (!IsAuthors(file)) engine::WriteAtomically(file, content);
}

// Rings, marks and warnings on the ground.
void WriteMarkers(const engine::fs::path& target);
// Returns the meshes by their file names. `scene` is the text of the scene file; the objects in it cast shadows on the
// ground.
std::vector<std::pair<std::string, engine::MeshData>> VillageMeshes(const std::string& scene);
// Write maps of the ground (path, grass or wood), which decide about step sounds and footprints.
void WriteVillageSteps(const engine::fs::path& target);
void WriteMeadowSteps(const engine::fs::path& target);
// Return the meadow's scene and data files, with all plants added.
std::string MeadowScene(const std::string& scene);
std::string MeadowData(const std::string& data);
engine::Bytes MeadowGrass();                         // in the format of the grass renderer
engine::Strong<engine::AnimationClip> MeadowRide();  // animation of the train's round
std::vector<std::pair<std::string, engine::MeshData>> MeadowMeshes(const std::string& scene);
// Models, equipment and animations of characters and creatures.
void WritePeople(const engine::fs::path& target);
void WriteBeasts(const engine::fs::path& target);
// The background of the login window and the hero selection: a picture of the evening sky, and a shore in 3D.
void WriteDusk(const engine::fs::path& target);
// Frames and icons of the windows.
void WriteIcons(const engine::fs::path& target);
// Renders a scene of the content sources from above as a PNG file. The picture shows a square with sides of `side`
// metres, whose lower left corner is the world's origin.
engine::Bytes MapPicture(const engine::fs::path& content, const std::string& bundle, const std::string& scene,
                         int side);
// Icons on the maps.
void WriteSigns(const engine::fs::path& target);
void WriteLoot(const engine::fs::path& target);
// Icons of the hero's skills.
void WriteSkillIcons(const engine::fs::path& target);
// The animated faces of the chat.
void WriteEmoticons(const engine::fs::path& target);
// Returns the sounds by name, as WAV files.
std::vector<std::pair<std::string, engine::Bytes>> Sounds();

}  // namespace sample
