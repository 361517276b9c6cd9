// Writes all generated models, pictures and sounds into a folder of content sources. Usage: models TARGET
#include "client/Client.h"
#include "engine/Engine.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"
#include "sample/models/Motion.h"
#include "sample/scenes/CausticsFilm.h"

using namespace engine;

// A round spark that fades towards its edge.
static Image Spark() {
    constexpr int size = 32;
    Image spark(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float away = std::hypot(float(x) + 0.5f - size / 2.0f, float(y) + 0.5f - size / 2.0f) / (size / 2.0f);
            const float light = Clamp01(1 - away);
            spark.Set(x, y, {1, 1, 1, light * light * (3 - 2 * light)});
        }
    return spark;
}

// A raindrop that falls so fast that it looks like a streak.
static Image Streak() {
    constexpr int size = 64;
    Image streak(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float aside = std::fabs(float(x) + 0.5f - size / 2.0f),
                        along = std::sin((float(y) + 0.5f) / size * kPi);
            streak.Set(x, y, {1, 1, 1, Clamp01(1.6f - aside) * along});
        }
    return streak;
}

// A drop on the camera's lens, thicker at the bottom. The colours store its surface normal and its coverage; see
// Weather/LensDrops.
static Image DropOnGlass() {
    constexpr int size = 64;
    Image drop(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float up = (float(y) + 0.5f) * 2 / size - 1, right = (float(x) + 0.5f) * 2 / size - 1;
            const float turn = std::atan2(up, right);
            const float edge = 0.92f + 0.05f * std::sin(turn * 3 + 1) + 0.03f * std::sin(turn * 5);
            const Vec2 lean{right * (1.12f + 0.3f * up) / edge, up / edge};
            drop.Set(x, y,
                     {0.5f + Clamp(lean.x, -1.0f, 1.0f) / 2, 0.5f + Clamp(lean.y, -1.0f, 1.0f) / 2, 1,
                      Clamp01((1 - lean.length()) * 7)});
        }
    return drop;
}

int main(int count, char** words) {
    using namespace sample;
    if (count != 2) return fmt::print(stderr, "Usage: sample_models TARGET\n"), 2;
    try {
        World world;
        auto device = Device::OffScreen(16, 16);
        InstallEngine(world, *device, AudioMixer::Output::Silence);
        client::InstallClient();
        const fs::path target = words[1];
        WriteMarkers(target);
        const fs::path village = target / "map/village.ab";
        for (auto& [name, mesh] : VillageMeshes(ReadTextFile(village / "Village.scene.json")))
            WriteGenerated(village / (name + ".mesh"), mesh.Write());
        const fs::path meadow = target / "map/meadow.ab/Meadow.scene.json";
        WriteAtomically(meadow, MeadowScene(ReadTextFile(meadow)));
        for (auto& [name, mesh] : MeadowMeshes(ReadTextFile(meadow)))
            WriteGenerated(target / (name + ".mesh"), mesh.Write());
        WriteSigns(target);
        WriteGenerated(target / "map/meadow.ab/GrassClumps.bytes", MeadowGrass());
        WriteClip(target / "map/meadow.ab/RoundThePond.data.json", *MeadowRide());
        const fs::path plants = target / "scenemap/2/scene_data.ab/scene_data.scenedata.json";
        WriteAtomically(plants, MeadowData(ReadTextFile(plants)));
        WriteGenerated(target / "effect/motes.ab/Spark.png", EncodePng(Spark()));
        WriteDusk(target);
        WriteGenerated(target / "map/meadow.ab/RainSky.png", EncodePng(Image(4, 4, {0.72f, 0.8f, 0.88f, 1})));
        WriteGenerated(target / "map/meadow.ab/Caustics.png", EncodePng(CausticsFilm()));
        WriteGenerated(target / "effect/rain.ab/Streak.png", EncodePng(Streak()));
        WriteGenerated(target / "effect/rain.ab/OnGlass.png", EncodePng(DropOnGlass()));
        WriteIcons(target);
        WritePeople(target);
        WriteBeasts(target);
        WriteLoot(target);
        WriteSkillIcons(target);
        WriteEmoticons(target);
        for (auto& [name, sound] : Sounds()) WriteGenerated(target / "sound" / (name + ".wav"), sound);
        WriteVillageSteps(target);
        WriteMeadowSteps(target);
        // The map pictures show the models, so all of those must have been written before.
        const fs::path maps = target / "ui/maps.ab/maps.atlas";
        WriteGenerated(maps / "map_village.png", MapPicture(target, "map/village.ab", "Village", 120));
        WriteGenerated(maps / "map_meadow.png", MapPicture(target, "map/meadow.ab", "Meadow", 160));
        return 0;
    } catch (const std::exception& e) {
        fmt::print(stderr, "The models can't be written: {}\n", e.what());
        return 1;
    }
}
