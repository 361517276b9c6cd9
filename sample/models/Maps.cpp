// Renders the maps of the scenes from straight above, and draws the icons that are shown on them.
#include "client/debug/maps/SESceneMapTextureBaker.h"
#include "engine/content/Bundle.h"
#include "engine/content/SceneFile.h"
#include "engine/core/Scene.h"
#include "engine/core/World.h"
#include "engine/render/Image.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "engine/render/Shader.h"
#include "engine/render/effects/ParticleSystem.h"
#include "sample/models/Models.h"
#include "tools/packing/BundleArchive.h"

namespace sample {

using namespace engine;

namespace {

// Opens a bundle of the content sources, and all bundles that it depends on.
void Open(const fs::path& content, const std::string& name) {
    if (Bundle::Find(name)) return;
    const packing::BundleSource source = packing::ReadBundleFolder(content / name, name);
    Bundle::Open(packing::BundleArchive(source).Write(), name);
    for (const std::string& need : source.Needs()) Open(content, need);
}

// Prepares the scene for a clear picture: removes mist and lamps, and brightens the shadows.
void ClearTheAir() {
    for (ParticleSystem* mist : SceneObject::FindComponents<ParticleSystem>()) mist->sceneObject().SetActive(false);
    for (Light* lamp : SceneObject::FindComponents<Light>())
        if (lamp->lightType == LightType::Point) lamp->SetEnabled(false);
    RenderSettings& air = RenderSettings::active();
    air.ambientMode = AmbientMode::Flat;
    air.ambientLight = {0.62f, 0.64f, 0.66f, 1};
}

struct Picture : client::ISESceneMapTextureBakerResult {
    Image image;
    void SetResult(client::SESceneMapTextureBaker& baker) override { image = baker.miniMapTexture->Read(); }
};

// ---- map icons

// Returns how far a point lies inside a shape, negative outside. Points are relative to the middle of the picture; 1 is
// its edge.
using Inside = float (*)(Vec2 at);
float Disc(Vec2 at) {
    return 0.78f - at.length();
}
float Diamond(Vec2 at) {
    return 0.62f - (std::fabs(at.x) + std::fabs(at.y)) * 0.71f;
}
float Arrow(Vec2 at) {  // points up
    const float flank = 0.34f - std::fabs(at.x) * 0.9f - at.y * 0.42f;
    const float notch = at.y + 0.72f - std::max(0.0f, 0.36f - std::fabs(at.x) * 0.8f);
    return std::min(flank, notch);
}
float Flag(Vec2 at) {  // the foot of the pole is in the middle of the picture
    const float pole = 0.09f - std::max(std::fabs(at.x), std::fabs(at.y - 0.42f) - 0.36f);
    const float cloth = std::min({at.x, 0.62f - at.x - std::fabs(at.y - 0.58f) * 0.9f, 0.3f - std::fabs(at.y - 0.58f)});
    return std::max(pole, cloth);
}
float BroadArrow(Vec2 at) {  // points up
    const float head = std::min({0.75f - at.y - std::fabs(at.x) * 1.1f, at.y + 0.05f});
    return std::max(head, std::min(0.24f - std::fabs(at.x), 0.75f - std::fabs(at.y)));
}
float Loaf(Vec2 at) {
    const float crust = 0.72f - Vec2{at.x, at.y * 1.7f}.length();
    return std::min(crust,
                    std::fabs(std::fmod(at.x + 2.0f + at.y * 0.4f, 0.5f) - 0.25f) + 0.02f - 0.03f * float(at.y > 0));
}
float Square(Vec2 at) {
    return 0.8f - std::max(std::fabs(at.x), std::fabs(at.y));
}

Image Sign(int size, Inside inside, const Color& color) {
    constexpr Color rim{0.13f, 0.11f, 0.1f, 1};
    constexpr int fine = 4;
    Image sign(size * fine, size * fine);
    for (int y = 0; y < sign.height; ++y)
        for (int x = 0; x < sign.width; ++x) {
            const float half = float(sign.width) / 2;
            const float depth = inside({(float(x) + 0.5f) / half - 1, (float(y) + 0.5f) / half - 1});
            if (depth > -0.1f)
                sign.Set(x, y, depth > 0.02f ? color : rim);
            else
                sign.Set(x, y, {rim.r, rim.g, rim.b, 0});
        }
    return sign.Halved(2);
}

}  // namespace

Bytes MapPicture(const fs::path& content, const std::string& bundle, const std::string& scene, int side) {
    const auto shaders = Shader::LoadFolder(content / "preload/shaderloader_pak.ab");
    SceneFile::ServeFromBundles();
    Open(content, bundle);
    const std::shared_ptr<SceneOperation> load = Scenes::Load(scene);
    while (!load->isDone()) World::current().Frame(0.02f);
    ClearTheAir();
    client::ASNodeInfoList grid;
    grid.numCol = grid.numRow = side;
    auto& baker = SceneObject::Create("Baker").AddComponent<client::SESceneMapTextureBaker>();
    baker.gridMap = std::make_shared<client::GridMap>();
    baker.gridMap->initASNodeInfoList(grid);
    Picture picture;
    baker.result = &picture;
    baker.Render();
    // The client's tool draws marks into the corners. Covers them with the colours next to them.
    const int mark = 512 / side + 2, last = picture.image.width - 1;
    for (int y = 0; y < mark; ++y)
        for (int x = 0; x < mark; ++x)
            for (auto [cornerX, cornerY] : {std::pair(x, y), {last - x, y}, {x, last - y}, {last - x, last - y}})
                picture.image.Set(cornerX, cornerY, picture.image.At(cornerX < mark ? mark : last - mark, cornerY));
    return EncodePng(picture.image);
}

void WriteSigns(const fs::path& target) {
    const fs::path maps = target / "ui/maps.ab/maps.atlas", buffs = target / "ui/hero.ab/buffs.atlas";
    WriteGenerated(buffs / "icon_buff_1.png", EncodePng(Sign(56, BroadArrow, {1, 0.72f, 0.3f, 1})));
    WriteGenerated(buffs / "icon_buff_2.png", EncodePng(Sign(56, Loaf, {0.86f, 0.6f, 0.32f, 1})));

    const std::tuple<const char*, int, Inside, Color> signs[] = {
        {"map_hero", 32, Arrow, {1, 0.84f, 0.3f, 1}},       {"map_goal", 40, Flag, {0.93f, 0.3f, 0.22f, 1}},
        {"map_point", 12, Disc, {1, 0.95f, 0.78f, 1}},      {"map_person", 20, Disc, {0.45f, 0.85f, 0.45f, 1}},
        {"map_monster", 20, Disc, {0.9f, 0.35f, 0.3f, 1}},  {"map_gate", 24, Diamond, {0.42f, 0.75f, 1, 1}},
        {"map_treasure", 20, Square, {1, 0.78f, 0.25f, 1}}, {"mini_person", 9, Disc, {0.45f, 0.85f, 0.45f, 1}},
        {"mini_monster", 9, Disc, {0.9f, 0.35f, 0.3f, 1}},  {"mini_gate", 14, Diamond, {0.42f, 0.75f, 1, 1}},
        {"mini_treasure", 9, Square, {1, 0.78f, 0.25f, 1}}};
    for (const auto& [name, size, inside, color] : signs)
        WriteGenerated(maps / (std::string(name) + ".png"), EncodePng(Sign(size, inside, color)));
}

}  // namespace sample
