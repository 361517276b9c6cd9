// Content with the weight of a shipped game: 150 animations for 80 bones, pictures of 2048 x 2048, the walls and lightmaps
// of a city, 500 icons, 500 short sounds, songs of four minutes and a film of three.
//
//     Bundle* moves = Bundle::Open(HeavyMedia::Release() / "actor/moves.ab");
#pragma once

#include "engine/files/Files.h"

namespace client {

class HeavyMedia {
public:
    static constexpr int clips = 150, bones = 80, skins = 11, walls = 10, lightmaps = 2, icons = 500, sounds = 500,
                         songs = 8;

    // Generates the sources once, which takes a minute, and keeps them in "build/heavy_media".
    static const engine::fs::path& Sources();
    // Packs them once per process and platform.
    static const engine::fs::path& Release(const std::string& platform = "Windows");
    static engine::fs::path Film() { return Sources().parent_path() / "film.mp4"; }

    struct Packing {
        double seconds = 0, megabytes = 0;  // the most memory that the packer needed
    };
    // Runs the packer that was built beside this program.
    static Packing Pack(const engine::fs::path& target, const std::string& platform);
};

}  // namespace client
