// Finds meshes, textures, sounds, fonts and scripts that are truncated, empty or unreadable.
#include <lua.hpp>

#include "engine/audio/AudioClip.h"
#include "engine/content/MeshData.h"
#include "engine/core/Errors.h"
#include "engine/files/BinaryReader.h"
#include "engine/render/Image.h"
#include "engine/ui/text/FontFace.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

namespace {

void CheckMesh(const Bytes& bytes, const std::string& place) {
    const MeshData mesh = MeshData::Read(bytes, place);
    if (mesh.positions.empty() || mesh.indices.empty()) throw FormatError(place + ": the mesh has no triangles");
}

// Returns whether the sound file is complete. Decoders play a truncated file up to its end without an error.
bool IsWhole(std::string_view sound) {
    if (sound.starts_with("RIFF")) {
        // Programs that write a sound to a pipe don't know its length in advance and store a value of 2 or 4 GB
        // instead. Some programs omit the file's last byte, which only pads the length to an even number.
        constexpr uint32_t unknown = 0x7FFFF000;
        uint32_t size = 0;
        if (sound.size() >= 8) std::memcpy(&size, sound.data() + 4, 4);
        return sound.size() >= 8 && (size >= unknown || sound.size() + 1 >= 8 + size_t(size));
    }
    if (!sound.starts_with("OggS")) return true;
    // In a complete Ogg file, the last page is marked as such. Its header contains the lengths of its segments.
    constexpr size_t head = 27;
    constexpr char lastPage = 4;
    const size_t page = sound.rfind("OggS");
    if (page + head > sound.size() || !(sound[page + 5] & lastPage)) return false;
    const size_t parts = uint8_t(sound[page + 26]);
    size_t end = page + head + parts;
    for (size_t i = 0; i < parts && page + head + i < sound.size(); ++i) end += uint8_t(sound[page + head + i]);
    return end <= sound.size();
}

void CheckSound(const Bytes& bytes, const std::string& place) {
    if (!IsWhole(AsText(bytes))) throw FormatError(place + ": the sound is cut off");
    if (AudioClip::DecodeSound(bytes, place).length == 0) throw FormatError(place + ": the sound is empty");
}

void CheckScript(const Bytes& bytes, const std::string& place) {
    const std::unique_ptr<lua_State, void (*)(lua_State*)> state(luaL_newstate(), lua_close);
    std::string_view text = AsText(bytes);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    if (luaL_loadbuffer(state.get(), text.data(), text.size(), ("@" + place).c_str()))
        throw FormatError(lua_tostring(state.get(), -1));
}

}  // namespace

void CheckFiles(const std::vector<BundleSource>& bundles) {
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        const std::string place = PlaceOf(bundle, asset);
        if (asset.kind == "mesh") CheckMesh(asset.bytes, place);
        if (asset.kind == "texture") DecodeImage(asset.bytes, place);
        if (asset.kind == "audio") CheckSound(asset.bytes, place);
        if (asset.kind == "font") FontFace(std::make_shared<const Bytes>(asset.bytes), place);
        if (asset.file.ends_with(".lua")) CheckScript(asset.bytes, place);
    });
}

}  // namespace packing
