// Writes the models that are built by rule into a folder of content sources: models TARGET
#include "engine/Engine.h"
#include "sample/models/Models.h"

int main(int count, char** words) {
    using namespace sample;
    using namespace engine;
    if (count != 2) return fmt::print(stderr, "models TARGET\n"), 2;
    try {
        World world;
        auto device = Device::OffScreen(16, 16);
        InstallEngine(world, *device, AudioMixer::Output::Silence);
        const fs::path target = words[1];
        WriteMarkers(target);
        const fs::path village = target / "map/village.ab";
        for (auto& [name, mesh] : VillageMeshes(ReadTextFile(village / "Village.scene.json")))
            WriteAtomically(village / (name + ".mesh"), mesh.Write());
        const fs::path meadow = target / "map/meadow.ab/Meadow.scene.json";
        WriteAtomically(meadow, MeadowScene(ReadTextFile(meadow)));
        for (auto& [name, mesh] : MeadowMeshes(ReadTextFile(meadow)))
            WriteAtomically(target / (name + ".mesh"), mesh.Write());
        WriteAtomically(target / "map/meadow.ab/GrassClumps.bytes", MeadowGrass());
        const fs::path plants = target / "scenemap/2/scene_data.ab/scene_data.scenedata.json";
        WriteAtomically(plants, MeadowData(ReadTextFile(plants)));
        WritePeople(target);
        WriteBeasts(target);
        for (auto& [name, sound] : VillageSounds())
            WriteAtomically(target / "sound/village.ab" / (name + ".wav"), sound);
        for (auto& [name, flight] : Flights()) WriteAtomically(target / "ballistics.ab" / (name + ".bytes"), flight);
        return 0;
    } catch (const std::exception& e) {
        fmt::print(stderr, "The models can't be written: {}\n", e.what());
        return 1;
    }
}
