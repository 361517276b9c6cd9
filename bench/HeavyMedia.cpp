/*
 * Generates large game content, packs it with the packer program and measures what that costs.
 * Sources runs Generate when its marker file is missing, and Generate fills a folder with
 * animations, noisy pictures, a city scene and sounds, and puts a film beside it. Release calls
 * Pack, which asks Sources for the folder, starts the packer as a child process and waits for it.
 * The sources stay on disk between runs, while each platform's packed result is kept in a scratch
 * folder that later calls share.
 */
#include "bench/HeavyMedia.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <boost/json.hpp>
#include <chrono>

#include "engine/files/BinaryWriter.h"
#include "engine/jobs/ParallelFor.h"
#include "engine/math/Quat.h"
#include "engine/math/Random.h"
#include "engine/render/Image.h"

namespace client {
namespace {

using namespace engine;
namespace json = boost::json;

// Colour gradients with some noise, which compress about as badly as photographs and painted textures do.
Image Painting(int size, uint32_t seed) {
    Random chance(seed);
    const Vec3 wave{chance.Range(1.f, 9.f), chance.Range(1.f, 9.f), chance.Range(1.f, 9.f)};
    Image image(size, size);
    for (int i = 0; i < size * size; ++i) {
        const float x = float(i % size) / float(size), y = float(i / size) / float(size);
        for (int channel = 0; channel < 3; ++channel)
            image.pixels[size_t(i * 4 + channel)] =
                uint8_t(124 + 120 * std::sin(wave[channel] * (x + y * float(channel + 1))) + float(chance.Range(0, 8)));
        image.pixels[size_t(i * 4 + 3)] = 255;
    }
    return image;
}

// A .glb file: an animated skeleton.
class MovesFile {
public:
    // The bones form a binary tree: bone 1 has the children 3 and 4, bone 39 has just 79, and the
    // bones from 40 on have none. Those get no "children" entry, because glTF forbids an empty
    // list.
    MovesFile() {
        for (int bone = 0; bone < HeavyMedia::bones; ++bone) {
            json::array children;
            for (int child = 2 * bone + 1; child <= 2 * bone + 2 && child < HeavyMedia::bones; ++child)
                children.push_back(child);
            nodes_.push_back({{"name", fmt::format("Bone{}", bone)}, {"translation", {0, 0.1, 0}}});
            if (!children.empty()) nodes_.back().as_object()["children"] = children;
        }
    }

    // Adds an animation that turns all bones, with 30 keys a second.
    void AddMove(const std::string& name, int keys) {
        for (int key = 0; key < keys; ++key) numbers_.Write<float>(float(key) / 30);
        const int times = Accessor("SCALAR", keys, 1);
        // glTF requires the range of an animation's times. With 60 keys it ends at 59 / 30, about
        // 1.97 seconds.
        accessors_.back().as_object().insert({{"min", {0}}, {"max", {float(keys - 1) / 30}}});
        json::array samplers, channels;
        for (int bone = 0; bone < HeavyMedia::bones; ++bone) {
            const float phase = chance_.Range(0.f, 6.f), speed = chance_.Range(0.05f, 0.2f);
            for (int key = 0; key < keys; ++key) {
                const float swing = std::sin(phase + float(key) * speed) + chance_.Range(-0.01f, 0.01f);
                const Quat turn = Quat::Euler(20 * swing, 0, 10 * swing * swing);
                for (float part : {turn.x, turn.y, turn.z, turn.w}) numbers_.Write<float>(part);
            }
            // Accessor has to follow directly on the keys of this bone, since it counts back from
            // the end of the numbers. All bones share one list of times.
            samplers.push_back({{"input", times}, {"output", Accessor("VEC4", keys, 4)}});
            // Each bone adds one sampler, so the bone's number is also the index of its sampler.
            channels.push_back({{"sampler", bone}, {"target", {{"node", bone}, {"path", "rotation"}}}});
        }
        animations_.push_back({{"name", name}, {"samplers", samplers}, {"channels", channels}});
    }

    // Joins the JSON text and the numbers into one file. The total size counts 28 bytes besides
    // them: 12 for the file header and 8 for the header of each chunk.
    Bytes Write() {
        std::string text = json::serialize(json::object{{"asset", {{"version", "2.0"}}},
                                                        {"buffers", {{{"byteLength", numbers_.bytes().size()}}}},
                                                        {"bufferViews", views_},
                                                        {"accessors", accessors_},
                                                        {"nodes", nodes_},
                                                        {"scene", 0},
                                                        {"scenes", {{{"nodes", {0}}}}},
                                                        {"animations", animations_}});
        // Chunks must end on a multiple of 4 bytes, so a text of 101 is filled up with spaces to
        // 104. The numbers are all 4-byte floats and need no filling.
        text.resize((text.size() + 3) / 4 * 4, ' ');
        const uint32_t textSize = uint32_t(text.size()), numbersSize = uint32_t(numbers_.bytes().size());
        BinaryWriter file;
        for (uint32_t part : {0x46546C67u, 2u, 28 + textSize + numbersSize, textSize, 0x4E4F534Au})
            file.Write<uint32_t>(part);
        file.WriteBytes(AsBytes(text));
        for (uint32_t part : {numbersSize, 0x004E4942u}) file.Write<uint32_t>(part);
        file.WriteBytes(numbers_.bytes());
        return file.Take();
    }

private:
    // Describes the numbers that were written last: `count` elements of `width` floats. Returns the accessor's index.
    int Accessor(const char* type, int count, int width) {
        // Each call adds one view and one accessor, so one index fits both. If a move with 60 keys
        // comes first, its times take bytes 0 to 239, and the first bone's turns, 60 * 4 * 4
        // bytes, begin at 240.
        const size_t size = size_t(count * width) * sizeof(float), index = views_.size();
        views_.push_back({{"buffer", 0}, {"byteOffset", numbers_.bytes().size() - size}, {"byteLength", size}});
        accessors_.push_back({{"bufferView", index}, {"componentType", 5126}, {"count", count}, {"type", type}});
        return int(index);
    }

    BinaryWriter numbers_;
    json::array views_, accessors_, nodes_, animations_;
    Random chance_{3};
};

void Encode(const std::string& arguments, const fs::path& target) {
    fs::create_directories(target.parent_path());
    if (std::system(fmt::format("ffmpeg -v error -y {} '{}'", arguments, target.string()).c_str()) != 0)
        throw std::runtime_error("ffmpeg failed");
}

// Walls with normal maps and masks, and the lightmaps of their scene.
void GenerateCity(const fs::path& bundle) {
    const Bytes wall = EncodePng(Painting(1024, 1)), light = EncodePng(Painting(2048, 1));
    WriteAtomically(bundle / "Wall.glsl",
                    "#pragma shader Wall\n#pragma property texture _MainTex\n#pragma property texture _BumpMap normal\n"
                    "#pragma property texture _MaskTex\n#pragma vertex standard\n#pragma fragment\n"
                    "void main() { fragColor = texture(_MainTex, vUv); }\n");
    for (int i = 0; i < HeavyMedia::walls; ++i) {
        for (const char* picture : {"Stones", "Bumps", "Mask"})
            WriteAtomically(bundle / fmt::format("{}{}.png", picture, i), wall);
        WriteAtomically(
            bundle / fmt::format("Wall{}.material.json", i),
            fmt::format(
                R"({{"shader": "Wall", "textures": {{"_MainTex": "Stones{0}", "_BumpMap": "Bumps{0}", "_MaskTex": "Mask{0}"}}}})",
                i));
    }
    std::string maps;
    for (int i = 0; i < HeavyMedia::lightmaps; ++i) {
        WriteAtomically(bundle / fmt::format("Light{}.png", i), light);
        maps += fmt::format(R"({}{{"color": "@Light{}"}})", maps.empty() ? "" : ", ", i);
    }
    WriteAtomically(bundle / "City.scene.json",
                    fmt::format(R"({{"lightmaps": {{"maps": [{}]}}, "objects": []}})", maps));
}

void Generate(const fs::path& sources) {
    MovesFile moves;
    // The lengths grow with the square of the index: clip 0 has 60 keys, clip 75 has 270 and clip
    // 149 has 888, about 30 seconds. The division comes last, because i * i / 22500 alone would
    // round down to 0.
    for (int i = 0; i < HeavyMedia::clips; ++i)
        moves.AddMove(fmt::format("Move{}", i), 60 + 840 * i * i / (HeavyMedia::clips * HeavyMedia::clips));
    WriteAtomically(sources / "actor/moves.ab/Moves.glb", moves.Write());
    // Each call paints just the picture `begin`, which relies on ranges of one item. A painting
    // has its own generator, so the order of the calls doesn't matter.
    ParallelFor(HeavyMedia::skins, 1, [&](size_t begin, size_t) {
        WriteAtomically(sources / fmt::format("actor/skins.ab/Skin{}.png", begin),
                        EncodePng(Painting(2048, uint32_t(begin))));
    });
    // the packer only compresses pictures for phones that materials show
    for (int i = 0; i < HeavyMedia::skins; ++i)
        WriteAtomically(sources / fmt::format("actor/skins.ab/Skin{}.material.json", i),
                        fmt::format(R"({{"shader": "Texture", "textures": {{"_MainTex": "@Skin{}"}}}})", i));
    WriteAtomically(sources / "actor/skins.ab/Note.txt", "A small file beside large ones.");
    for (int i = 0; i < HeavyMedia::icons; ++i)
        WriteAtomically(sources / fmt::format("ui/icons.ab/icons.atlas/icon{}.png", i),
                        EncodePng(Painting(128, uint32_t(i))));
    GenerateCity(sources / "map/city.ab");
    // copies of one file weigh the same as different ones
    const fs::path sounds = sources / "sound/short.ab", songs = sources / "sound/songs.ab";
    Encode("-f lavfi -i sine=f=330:d=2.5 -ac 1", sounds / "Sound0.ogg");
    for (int i = 1; i < HeavyMedia::sounds; ++i)
        fs::copy_file(sounds / "Sound0.ogg", sounds / fmt::format("Sound{}.ogg", i));
    Encode("-f lavfi -i anoisesrc=d=240:c=brown:r=44100 -ac 2 -b:a 96k", songs / "Song0.ogg");
    for (int i = 1; i < HeavyMedia::songs; ++i)
        fs::copy_file(songs / "Song0.ogg", songs / fmt::format("Song{}.ogg", i));
    // The film lies beside the content folder, so the packer doesn't get it.
    Encode(
        "-f lavfi -i testsrc2=s=1280x720:r=30:d=180 -f lavfi -i sine=d=180 -c:v libx264 -preset ultrafast -b:v 2500k "
        "-pix_fmt yuv420p",
        sources.parent_path() / "film.mp4");
}

}  // namespace

const fs::path& HeavyMedia::Sources() {
    static const fs::path sources = [] {
        // The number grows whenever `Generate` changes.
        const fs::path folder = fs::absolute("build/heavy_media"), complete = folder / "complete2";
        if (!fs::exists(complete)) {
            Generate(folder / "content");
            // Written last, so the marker exists only if Generate reached its end.
            WriteAtomically(complete, "");
        }
        return folder / "content";
    }();
    return sources;
}

HeavyMedia::Packing HeavyMedia::Pack(const fs::path& target, const std::string& platform) {
    const std::string packer = fs::read_symlink("/proc/self/exe").parent_path() / "packer";
    std::vector<std::string> words{packer, Sources(), target, "--platform", platform};
    // These pointers lead into `words`, which must stay unchanged until the packer has started.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t silently;
    posix_spawn_file_actions_init(&silently);
    posix_spawn_file_actions_addopen(&silently, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    const auto begin = std::chrono::steady_clock::now();
    pid_t child = 0;
    // Stays -1 if the packer can't be started, so this case throws below just like a nonzero exit
    // or a signal.
    int status = -1;
    rusage used{};
    // wait4 reports the resources of this one child, so the memory of the benchmark itself doesn't
    // count.
    if (posix_spawn(&child, packer.c_str(), &silently, nullptr, arguments.data(), environ) == 0)
        wait4(child, &status, 0, &used);
    posix_spawn_file_actions_destroy(&silently);
    if (status != 0) throw std::runtime_error("the packer failed");
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begin;
    // Linux gives the peak in kilobytes: 204800 becomes 200.
    return {passed.count(), double(used.ru_maxrss) / 1024};
}

const fs::path& HeavyMedia::Release(const std::string& platform) {
    static std::map<std::string, ScratchFolder> releases;
    // A map doesn't move its entries, so a returned reference stays valid when further platforms
    // are added.
    const auto [release, isNew] = releases.try_emplace(platform);
    if (isNew) Pack(release->second.path(), platform);
    return release->second.path();
}

}  // namespace client
