// Quality tiers in the running game: what each value changes, what the lowest tier saves, and that a hundred changes
// leave nothing behind.
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/world/EntityManager.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/QualityPanel.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/terrain/R4OLights.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/R4ORainV2.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/Application.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/render/Quality.h"
#include "engine/render/image/PostProcess.h"
#include "engine/ui/controls/Dropdown.h"
#include "tests/engine/device/CountingDevice.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using Tier = R4OQualitySettings;
using Names = std::set<std::string>;
using sample::Hand;

// Fixture whose Enter brings the game to a playable moment. The assertions inside Enter leave only
// Enter itself when they fail, so callers wrap the call in ASSERT_NO_FATAL_FAILURE to stop the
// test as well.
struct QualityTiers : testing::Test {
    static void Enter(ValleyGame& game, int scene, const Vec2& place) {
        // The scene and place must be set before the login is played, since the login is what
        // leads into the map.
        game.valley->SetHome(scene, place);
        game.Play(sample::Evening::Login());
        ASSERT_TRUE(game.Until([] { return Camera::main(); })) << "the golem's cut-scene is over";
        ASSERT_THAT(game.errors, testing::IsEmpty());
    }
};

// Throws instead of returning null, so callers can use the reference without a check, and a
// missing component fails the test with the name of its type. The reference must not be kept
// across a change of map.
template <class T>
T& The() {
    T* found = SceneObject::FindComponent<T>();
    if (!found) throw MissingObject(fmt::format("the map has no {}", TypeOf<T>().shortName));
    return *found;
}

// ---- what each value of a quality tier changes

const Names layers{"layer 0",  "layer 11", "layer 15", "layer 16", "layer 17",
                   "layer 18", "layer 19", "layer 20", "layer 21"};

// Returns everything that a tier may change, as it is in the running client.
std::map<std::string, float> Look() {
    // Needs a main camera, a weather-independent set of components and the pond's mirror, so it
    // only works on a map that has them. Switches are stored as 1 or 0, so that everything fits in
    // one map of floats and can be compared by name.
    const Camera& eye = *Camera::main();
    std::map<std::string, float> seen;
    // The number after the six characters of "layer " is the index, so "layer 11" reads
    // layerCullDistances[11].
    for (const std::string& layer : layers) seen[layer] = eye.layerCullDistances[size_t(std::stoi(layer.substr(6)))];
    seen["far plane"] = eye.farPlane;
    seen["effects' reach"] = The<R4OEffectCullGroupSphereManager>().runtimeDistances()[0];
    const auto& grass = The<GrassSystemInstancingBuffer>();
    seen["grass's reach"] = grass.runtimeDistances()[0];
    for (size_t i = 0; i < 3; ++i) seen[fmt::format("thinning {}", i + 1)] = float(grass.lodSparse()[i]);
    // Find passes over inactive objects, so this tells whether the finer volume is switched on,
    // not whether it exists.
    seen["picture volume"] = SceneObject::Find("Fine volume") != nullptr;
    seen["picture effects"] = eye.GetComponent<PostProcessLayer>()->enabled();
    seen["wiggle"] = eye.GetComponent<WiggleEffect>()->enabled();
    // The keyword switches gloss off, hence the negation: 1 means that gloss is shown.
    seen["gloss"] = !Shader::IsKeywordEnabled("_SCENE_DISABLE_SPEC");
    seen["weather"] = SceneObject::Find("/Weather/Sky") != nullptr;
    seen["drops on the lens"] = SceneObject::Find("Drops") != nullptr;
    seen["mirror"] = SceneObject::Find("/Pond/Mirror")->GetComponent<Camera>()->enabled();
    seen["fog"] = RenderSettings::active().fogEndDistance;
    seen["true shadows"] = SceneObject::Find("Shadow_Projector") != nullptr;
    seen["effects' detail"] = float(EffectSystemLocator::globalEffectLOD());
    return seen;
}

// Adds the components that quality tiers control, but that the sample's maps lack.
void AddTheRest() {
    // Must run after the map is entered and before the first Look, which dereferences the two
    // effects added here without a check.
    Camera& eye = *Camera::main();
    CineMapCamera& owner = The<CineMapCamera>();
    owner.postProcessLayer = &eye.sceneObject().GetOrAddComponent<PostProcessLayer>();
    eye.sceneObject().GetOrAddComponent<WiggleEffect>();
    eye.sceneObject().AddComponent<CineMapCameraColorfulEffect>([](auto& made) { made.m_EnableWiggle = true; });
    SceneObject& volumes = SceneObject::Create("Volumes");
    volumes.AddComponent<PostProcessVolume>([](PostProcessVolume& made) {  // The post-processing effects need a volume.
        made.isGlobal = true;
        made.profile = MakeAsset<PostProcessProfile>();
        made.profile->bloom.emplace();
        made.profile->bloom->enabled.value = true;
        made.profile->bloom->intensity.value = 0.2f;
    });
    // The order in the list below matters: index 0 is the plain volume and index 1 the fine one.
    // Look watches the fine one, so the change of m_PostEffectIndex to 1 becomes visible.
    SceneObject &plain = SceneObject::Create("Plain volume", &volumes.transform()),
                &fine = SceneObject::Create("Fine volume", &volumes.transform());
    volumes.AddComponent<R4OPostProcessVolume>([&](auto& made) { made.m_PostProcessVolume = {&plain, &fine}; });
    SceneObject& drops = SceneObject::Create("Drops");
    auto& kind = drops.AddComponent<RainDropRTPrefab>(
        [](RainDropRTPrefab& made) { made.m_PostEffectMaterial = MakeAsset<Material>(Shader::Find("Color")); });
    SceneObject::Find("/Weather")->GetComponentInChildren<R4ORainV2>(true)->m_ActiveRainDrop = nullptr;
    The<RainDropPostEffect>().SetActiveRainDrop(&kind);  // The lens gets these drops whenever it rains.
}

// One row of the table: the name printed on failure, the edit made to a copy of the plain tier,
// and the exact set of Look's names that must differ afterwards. An empty set claims that nothing
// changes.
struct Change {
    const char* value;
    std::function<void(Tier&)> make;
    Names shows;
};
// Each new value must differ from that of the plain tier, or nothing could change: distances go
// from 1 to 5000. A name in the last column must be one of Look's keys, spelled the same way.
// Values can overlap: the layer scale moves all nine layers, while closeCullDistance moves only
// layer 16, and switching off post effects also stops the wiggle.
const Change changes[] = {
    {"cameraLayerDistanceScale", [](Tier& t) { t.cameraLayerDistanceScale = 0.5f; }, layers},
    {"defaultCullDistance", [](Tier& t) { t.defaultCullDistance = 5000; }, {"layer 0"}},
    {"closeCullestDistance", [](Tier& t) { t.closeCullestDistance = 5000; }, {"layer 15"}},
    {"closeCullDistance", [](Tier& t) { t.closeCullDistance = 5000; }, {"layer 16"}},
    {"middleCullDistance", [](Tier& t) { t.middleCullDistance = 5000; }, {"layer 17"}},
    {"farCullDistance", [](Tier& t) { t.farCullDistance = 5000; }, {"layer 18"}},
    {"farestCullDistance", [](Tier& t) { t.farestCullDistance = 5000; }, {"layer 19"}},
    {"reflectiveDistance", [](Tier& t) { t.reflectiveDistance = 5000; }, {"layer 11"}},
    {"reflectiveFarDistance_0", [](Tier& t) { t.reflectiveFarDistance_0 = 5000; }, {"layer 20"}},
    {"reflectiveFarDistance_1", [](Tier& t) { t.reflectiveFarDistance_1 = 5000; }, {"layer 21"}},
    {"m_FarClipPlanePercent", [](Tier& t) { t.m_FarClipPlanePercent = 0.5f; }, {"far plane"}},
    {"m_FarClipPlaneMin", [](Tier& t) { t.m_FarClipPlaneMin = 5000; }, {"far plane"}},
    {"cullGroupDistanceScale", [](Tier& t) { t.cullGroupDistanceScale = 0.5f; }, {"effects' reach"}},
    {"vegetationCullGroupDistanceScale", [](Tier& t) { t.vegetationCullGroupDistanceScale = 0.5f; }, {"grass's reach"}},
    {"vegetationLodSparse1", [](Tier& t) { t.vegetationLodSparse1 = 2; }, {"thinning 1"}},
    {"vegetationLodSparse2", [](Tier& t) { t.vegetationLodSparse2 = 2; }, {"thinning 2"}},
    {"vegetationLodSparse3", [](Tier& t) { t.vegetationLodSparse3 = 2; }, {"thinning 3"}},
    {"m_PostEffectIndex", [](Tier& t) { t.m_PostEffectIndex = 1; }, {"picture volume"}},
    {"m_EnablePostEffect", [](Tier& t) { t.m_EnablePostEffect = false; }, {"picture effects", "wiggle"}},
    {"m_EnableWiggle", [](Tier& t) { t.m_EnableWiggle = false; }, {"wiggle"}},
    {"enableGloss", [](Tier& t) { t.enableGloss = false; }, {"gloss"}},
    {"enableWeather", [](Tier& t) { t.enableWeather = false; }, {"weather"}},
    {"enableWeatherScreen", [](Tier& t) { t.enableWeatherScreen = false; }, {"drops on the lens"}},
    {"glassPlaneReflectionMode",
     [](Tier& t) { t.glassPlaneReflectionMode = PlaneReflectionMode::Texture; },
     {"mirror"}},
    {"fogDistanceRate", [](Tier& t) { t.fogDistanceRate = 0.5f; }, {"fog"}},
    {"m_EnableProjectiveShadowMap", [](Tier& t) { t.m_EnableProjectiveShadowMap = false; }, {"true shadows"}},
    {"m_EffectLOD", [](Tier& t) { t.m_EffectLOD = 2; }, {"effects' detail"}},
    // These values have no effect.
    {"m_EnableColorGrading", [](Tier& t) { t.m_EnableColorGrading = false; }, {}},
    {"waterReflectLayerMask", [](Tier& t) { t.waterReflectLayerMask = 1; }, {}},
    {"m_FarClipPlaneRate", [](Tier& t) { t.m_FarClipPlaneRate = 0.5f; }, {}},
    {"m_LightmapDataIndex", [](Tier& t) { t.m_LightmapDataIndex = 1; }, {}},
    {"m_EntityEffectQuality", [](Tier& t) { t.m_EntityEffectQuality = 1; }, {}},
    {"sunRayResolution", [](Tier& t) { t.sunRayResolution = EffectResolution::Off; }, {}},
};

// Applies the plain tier, then one changed copy after another, and compares what Look sees each
// time. The comparison works in both directions: an effect that is missing fails the test, and so
// does a side effect that the table doesn't list.
TEST_F(QualityTiers, EachTierValueChangesOnlyItsOwnSettings) {
    ValleyGame game;
    ASSERT_NO_FATAL_FAILURE(Enter(game, 2, {50, 51}));
    AddTheRest();
    Tier plain;
    // Low distances leave room for the table's 5000 to show. The far plane's minimum must be low
    // too, or it could hide the effect of halving the percentage.
    plain.defaultCullDistance = plain.closeCullestDistance = plain.closeCullDistance = plain.middleCullDistance =
        plain.farCullDistance = plain.farestCullDistance = plain.reflectiveDistance = plain.reflectiveFarDistance_0 =
            plain.reflectiveFarDistance_1 = plain.m_FarClipPlaneMin = 1;
    // These start switched on, so that switching one off in the table is a real change.
    plain.m_EnablePostEffect = plain.m_EnableColorGrading = plain.m_EnableWiggle = true;
    // Makes the tier current, applies it and runs three frames before looking, because components
    // may take up the new values only in their next updates. The tier is passed by address, so it
    // must stay alive while frames run.
    auto apply = [&](Tier& tier) {
        R4OQualityGlobalSettings::SetCurrentSetting(&tier);
        R4OQualityGlobalSettings::ApplyCurrentSetting();
        for (int i = 0; i < 3; ++i) game.Frame();
        return Look();
    };
    const auto before = apply(plain);
    for (const Change& change : changes) {
        // A fresh copy of the plain tier for every row keeps the changes from adding up.
        Tier tier = plain;
        change.make(tier);
        const auto after = apply(tier);
        Names changed;
        for (const auto& [name, value] : before)
            if (after.at(name) != value) changed.insert(name);
        EXPECT_EQ(changed, change.shows) << change.value;
    }
    // Going back to the plain tier must restore every value exactly, so no change leaves a trace.
    EXPECT_EQ(apply(plain), before);
    // Locals are destroyed in reverse order, so the plain tier goes before the game. Clearing the
    // pointer first keeps the game's shutdown from reading a tier that no longer exists.
    R4OQualityGlobalSettings::SetCurrentSetting(nullptr);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- what the lowest tier saves

// Makes the change and returns the share of the picture's pixels that differ afterwards.
float ShareOf(const std::function<void()>& change) {
    // Draws and reads back a frame without advancing the game. Nothing moves between the two
    // pictures, so the differences come from the change alone. The change is not undone here; that
    // is up to the caller.
    auto look = [] {
        Render::DrawFrame();
        return Render::screen().Read();
    };
    const Image before = look();
    change();
    const Image after = look();
    // A pixel takes four bytes, of which only the first three are compared; a difference in the
    // fourth doesn't count. At 1280 by 720 there are 921600 pixels, so a share of 0.01 means 9216
    // of them.
    size_t changed = 0;
    for (size_t i = 0; i < before.pixels.size(); i += 4)
        changed += std::memcmp(&before.pixels[i], &after.pixels[i], 3) != 0;
    return float(changed) / float(before.pixels.size() / 4);
}

// Returns the share of the picture's pixels that change when all objects of this name are hidden.
float ShareOf(const std::string& name) {
    // Remembers what was hidden, so that the objects can be shown again once both pictures are
    // taken. A string literal selects this overload, since it can't be called as a function.
    std::vector<SceneObject*> taken;
    const float share = ShareOf([&] {
        // Hiding an object makes Find go on to the next one of the same name, which is also what
        // ends the loop. If there is none at all, the share is 0.
        while (SceneObject* each = SceneObject::Find(name)) {
            taken.push_back(each);
            each->SetActive(false);
        }
    });
    for (SceneObject* each : taken) each->SetActive(true);
    return share;
}

// Compares the work of all cameras at the highest and lowest tiers, then hides kinds of objects
// one after another to prove that the cheap picture still contains them.
TEST_F(QualityTiers, LowestTierDrawsLessAndStillShowsTheVillage) {
    // The game takes ownership of the device in the next line. This raw pointer only serves to
    // read the counters and is valid as long as the game lives.
    auto* eyes = new CountingDevice(Device::OffScreen(1280, 720));
    ValleyGame game({}, std::unique_ptr<Device>(eyes));
    ASSERT_NO_FATAL_FAILURE(Enter(game, 1, {60, 46.5f}));
    struct Cost {
        int calls;
        int64_t triangles;
    };
    // Chooses the tier through the settings window, as a player would, and returns the cost of
    // drawing every camera once. The characters are blocked during the measurement and released
    // afterwards, because the later pictures need them.
    auto costOf = [&](const char* choice) {
        game.Play(Hand::Touch("Menu/Settings"));
        game.Play(Hand::Touch(choice));
        game.Play(Hand::Touch("Settings/Close"));
        EntityCullManager& characters = EntityManager::Instance()->cullManager();
        characters.SetBlockAllEntity(true, false, false);  // every tier shows them, so they don't count
        // Gives the new tier and the hiding of characters a second to take effect before anything
        // is counted.
        game.Pass(1);
        const std::vector<Camera*> cameras = Camera::all();
        // Large meshes are split into parts when they are first drawn.
        for (Camera* camera : cameras) Render::DrawCamera(*camera);
        // The counters keep running, so the cost is the difference between two readings. The first
        // reading comes after the warm-up drawing, which therefore isn't counted.
        const Cost before{eyes->calls, eyes->triangles};
        for (Camera* camera : cameras) Render::DrawCamera(*camera);
        const Cost cost{eyes->calls - before.calls, eyes->triangles - before.triangles};
        characters.SetBlockAllEntity(false, false, false);
        game.Pass(1);
        return cost;
    };
    const Cost highest = costOf("Settings/Quality1");
    game.TakePicture("highest");
    const Cost lowest = costOf("Settings/Quality3");
    fmt::print("all cameras: {} calls and {} triangles at the highest tier, {} and {} at the lowest\n", highest.calls,
               highest.triangles, lowest.calls, lowest.triangles);
    // Integer form of "at most two thirds": with 300 calls at the highest tier, up to 200 are
    // allowed at the lowest. The next line demands at most half of the triangles in the same way.
    EXPECT_LE(lowest.calls * 3, highest.calls * 2);
    EXPECT_LE(lowest.triangles * 2, highest.triangles);
    game.TakePicture("lowest");
    Render::draws = true;
    EXPECT_GT(ShareOf("Ground"), 0.2f);
    EXPECT_GT(ShareOf("RedHouse"), 0.01f);
    // Characters come from two prefabs, and their shares are added, so it doesn't matter which of
    // them stands in view.
    EXPECT_GT(ShareOf("Traveller(Clone)") + ShareOf("Ranger(Clone)"), 0.003f) << "characters";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The hero can't walk through rocks, and their shadows are painted on the ground.
TEST_F(QualityTiers, LowestTierShowsTheRocksAheadOfTheHero) {
    ValleyGame game({}, Device::OffScreen(1280, 720));
    ASSERT_NO_FATAL_FAILURE(Enter(game, 2, {44, 50}));
    game.Play(Hand::Touch("Menu/Settings"));
    game.Play(Hand::Touch("Settings/Quality3"));
    game.Play(Hand::Touch("Settings/Close"));
    game.Pass(1);
    Render::draws = true;
    // The share is small because rocks cover little of the view: 0.002 of 921600 pixels is about
    // 1843.
    EXPECT_GT(ShareOf("Rock"), 0.002f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- the meadow's rain

TEST_F(QualityTiers, RainPutsDropsOnTheLens) {
    // Finds the effect once and then follows its enabled state, which tells whether drops are
    // being shown.
    ValleyGame game({}, Device::OffScreen(1280, 720));
    ASSERT_NO_FATAL_FAILURE(Enter(game, 2, {50, 51}));
    auto& lens = The<RainDropPostEffect>();
    // Waiting for a dry moment first makes the next wait catch the start of a shower. Otherwise
    // the test could begin at the end of one, and the drops might be gone before the pictures are
    // taken.
    ASSERT_TRUE(game.Until([&] { return !lens.enabled(); })) << "no rain";
    ASSERT_TRUE(game.Until([&] { return lens.enabled(); })) << "a shower";
    game.Pass(3);
    Render::draws = true;
    // Only the lens effect is switched off between the two pictures, so falling rain and wet
    // ground don't count as drops.
    EXPECT_GT(ShareOf([&] { lens.SetEnabled(false); }), 0.005f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- leaks after changes of tier and map

// Returns the numbers of textures, cameras and listeners in the client, and the global shader values and keywords that
// are set.
std::map<std::string, size_t> Held(const CountingDevice& eyes) {
    // Counts are compared as numbers, while shader values and keywords appear as keys only when
    // they are set. Comparing two of these maps thus reveals both a growing count and a value that
    // was left set or lost.
    std::map<std::string, size_t> held{
        {"textures", size_t(eyes.textures)},
        {"cameras", SceneObject::FindComponents<Camera>().size()},
        {"listeners to tiers", R4OQualityGlobalSettings::onQualitySettingsChange.size()},
        {"listeners to maps", R4OMapSettings::onAfterSceneLoaded.size()},
        {"listeners to cameras", Camera::preCull.size() + Camera::preRender.size() + Camera::postRender.size()}};
    // Property ids are numbered from 1 without gaps, so the first empty name marks the end.
    for (int id = 1; !PropertyName(id).empty(); ++id)
        if (Shader::globals().Has(id)) held["value " + PropertyName(id)] = 1;
    for (const char* keyword :
         {"_HEIGHT_FOG", "R4O_SUPPORT_FORCEMAP", "R4O_SUPPORT_POINTFORCE", "R4O_ENVIRONMENT", "R4O_CLOUD",
          "R4O_OVERLAYER_SNOW", "WEATHER_RAIN", "R4O_LIGHTNING", "LIGHTNING_ON", "R4O_SUPPORT_DEPTH_TEXTURE"})
        if (Shader::IsKeywordEnabled(keyword)) held[keyword] = 1;
    return held;
}

// Warms up with every map and tier, counts what the client holds, makes a hundred changes and
// counts again. Both counts must be taken in the same map and at the same tier, or they would
// differ without any leak.
TEST_F(QualityTiers, HundredChangesOfTierAndMapLeaveNothingBehind) {
    auto* eyes = new CountingDevice(std::make_unique<NullDevice>());
    ValleyGame game({}, std::unique_ptr<Device>(eyes));
    ASSERT_NO_FATAL_FAILURE(Enter(game, 1, {60, 41}));
    Render::draws = true;
    int maps = 0, tiers = 0;
    auto changeMap = [&] {
        // The counter's old value decides the direction: 0 leads to the meadow, 1 back to the
        // village, and so on in turn.
        const bool isBack = maps++ % 2;
        // The name of the scene alone isn't enough: the loading screen must be gone, and the
        // camera and the hero must be there, before the next change may start.
        const auto isThere = [&] {
            return Scenes::active().name() == (isBack ? "Village" : "Meadow") && !Hand::Sees("MapLoadingScreen") &&
                   Camera::main() && game.valley->IsHere("Traveller");
        };
        for (int tries = 0; tries < 5 && !isThere(); ++tries) {  // Something may stop the hero on his way.
            ScriptState::current().Run(isBack ? "require('lua.travel').To(1, 60, 41)"
                                              : "require('lua.travel').To(2, 43, 43)");
            game.Until(isThere, 60);
        }
        // On failure this leaves only the lambda. The counter has already been raised, so the
        // loops outside still come to an end.
        ASSERT_TRUE(isThere());
        // This pointer hides the counter of the same name until the end of the lambda, so the
        // count of tier changes isn't touched.
        const auto* tiers = R4OQualitySettingsBriskBehaviour::instance()->currentQualitySettings();
        EXPECT_EQ(tiers->name(), isBack ? "Everywhere" : "Meadow");
        // Compares addresses, not values: the current setting must be one of this map's own tiers,
        // not one left over from the previous map.
        EXPECT_TRUE(std::ranges::any_of(
            tiers->settings, [](const Tier& each) { return &each == &R4OQualityGlobalSettings::currentSetting(); }));
        game.Pass(1);
    };
    auto changeTier = [&] {
        // Steps through the tiers 0, 1, 2, 3 and starts again.
        R4OQualitySettingsBriskBehaviour::instance()->SetQualitySetting(tiers++ % 4);
        game.Pass(0.2);
    };
    while (maps < 2) changeMap();
    while (tiers < 4) changeTier();  // Draws every tier once before the first count.
    // At this point two map changes have led back to the village, and the last tier set was 3.
    const auto before = Held(*eyes);
    // Changes 1, 6, 11 up to 96 switch the map, which makes 20, and the other 80 switch the tier.
    // As 20 is even and 80 is a multiple of 4, the run ends in the village with tier 3 set last,
    // just as it was at the first count.
    for (int change = 1; change <= 100; ++change) change % 5 == 1 ? changeMap() : changeTier();
    fmt::print("{} changes of the tier, {} of the map\n", tiers, maps);
    EXPECT_EQ(Held(*eyes), before);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- hitches

// Returns the name of a shader variant as a ShaderVariantCollection lists it. The list leaves out INSTANCED, since it
// always includes the instanced variants.
static std::string Variant(const std::string& program) {
    // The second line of the program's text holds the name after two leading characters: first the
    // shader, then its keywords, separated by spaces.
    const std::string name = Split(program, '\n')[1];
    std::vector<std::string> words = Split(name.substr(2), ' ');
    const Shader* shader = Shader::Find(words[0]);  // null if the shader was unloaded with the game
    // Shaders that are queued after the sky count as blended, and for these SKINNED is dropped as
    // well. If the shader can't be found, the word stays.
    const bool isBlended = shader && shader->queue() > DrawList::skyQueue;
    std::erase_if(words, [&](const std::string& word) {
        return word.empty() || word == "INSTANCED" || (isBlended && word == "SKINNED");
    });
    return fmt::format("{}", fmt::join(words, " "));
}

// Compiling a shader takes a phone several frames. With SHADERS=yes in the environment, variants that are compiled too
// late are added to the list of those that are compiled at the start.
TEST_F(QualityTiers, NoShaderIsCompiledDuringTheGame) {
    // Counts the programs once the login panel has settled, plays the whole evening and treats
    // every program added later as compiled too late.
    auto* eyes = new CountingDevice(std::make_unique<NullDevice>());
    ValleyGame game({}, std::unique_ptr<Device>(eyes));
    Render::draws = true;
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
    game.Pass(3);
    const size_t before = eyes->programs.size();
    game.Play(sample::Evening::Play("Login"));
    EXPECT_TRUE(game.world.quitAsked());
    EXPECT_THAT(game.errors, testing::IsEmpty());
    // A set removes duplicates and sorts the names, so the rewritten list has a stable order.
    std::set<std::string> late;
    for (size_t i = before; i < eyes->programs.size(); ++i) late.insert(Variant(eyes->programs[i]));
    // Only the presence of the variable matters, not its value. Without it the test checks the
    // list and leaves the file alone.
    if (!getenv("SHADERS")) {
        EXPECT_THAT(late, testing::IsEmpty());
        return;
    }
    // The path is relative, so the test must run from the folder that contains "sample".
    const fs::path file = "sample/content/preload/shaderloader_pak.ab/Evening.data.json";
    // Keeps the variants already listed, since the file is rewritten as a whole. Entries are
    // recognized by four spaces and a quote; the name runs from character 5 to the last quote, so
    // a line with Color in quotes and a comma yields Color.
    for (const std::string& line : Split(ReadTextFile(file), '\n'))
        if (line.starts_with("    \"")) late.insert(line.substr(5, line.rfind('"') - 5));
    // The layout must match what the loop above recognizes, with one entry per line behind four
    // spaces, or the next run would drop the old entries.
    WriteAtomically(file,
                    fmt::format("{{\"CustomShaders.ShaderVariantCollection\": {{\"variants\": [\n    \"{}\"\n]}}}}\n",
                                fmt::join(late, "\",\n    \"")));
}

// Feeds the game frames of chosen lengths to imitate fast and slow devices, and watches the
// engine's quality level, where 3 is the best and 0 the lowest.
TEST_F(QualityTiers, SlowGameTakesLowerTiersUntilThePlayerChoosesOne) {
    auto* eyes = new CountingDevice(std::make_unique<NullDevice>());
    ValleyGame game({}, std::unique_ptr<Device>(eyes));
    ASSERT_NO_FATAL_FAILURE(Enter(game, 1, {60, 54}));
    Render::draws = true;
    // Ten frames of 0.1 seconds make one second, so this plays the given time at 10 frames a
    // second.
    const auto levelAfter = [&](int seconds) {
        for (int i = 0; i < 10 * seconds; ++i) game.Frame(0.1f);
        return Quality::level();
    };
    // 30 seconds at 50 frames a second: a fast game must keep the best level, and this history
    // must not delay the later drop for too long.
    for (int i = 0; i < 1500; ++i) game.Frame(0.02f);
    EXPECT_EQ(Quality::level(), 3);
    const size_t before = eyes->programs.size();
    // At most 320 frames of 0.25 seconds, which is 80 seconds at 4 frames a second. The loop stops
    // at the first change, so the check below sees the level that directly follows 3.
    for (int i = 0; i < 320 && Quality::level() == 3; ++i) game.Frame(0.25f);
    EXPECT_EQ(Quality::level(), 1) << "80 seconds must be enough, even if the game was fast before";
    EXPECT_EQ(levelAfter(13), 0);
    std::set<std::string> late;
    for (size_t i = before; i < eyes->programs.size(); ++i) late.insert(Variant(eyes->programs[i]));
    EXPECT_THAT(late, testing::IsEmpty()) << "compiling shaders would make the slow game stutter";
    // The settings count the other way round from the engine: quality 1 is the best choice and
    // gives level 3.
    ScriptState::current().Run("require('lua.memory').quality = 1; require('lua.windows.settings').Apply()");
    // 40 seconds at a rate that lowered the level within 13 seconds before must now leave it
    // alone.
    EXPECT_EQ(levelAfter(40), 3) << "the player's choice stays";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(QualityTiers, DevicesWithLittleMemoryStartAtTheSecondTier) {
    ValleyGame game;
    // Waits until the real memory size has been filled in; a value set earlier could be
    // overwritten. The replacement must then be in place before the login panel appears, where the
    // level is checked.
    game.Until([] { return DeviceInfo::systemMemorySize > 0; });
    DeviceInfo::systemMemorySize = 3700;  // what phones of 4 GB report
    game.Play(Hand::See("Login/Panel"));
    EXPECT_EQ(Quality::level(), 1);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- saving power

TEST_F(QualityTiers, SavingPowerHalvesTheFrameRate) {
    // Declared before the game, so the folder outlives it and is still there while the game shuts
    // down. The saved choice is written before the game starts, as if left by an earlier run.
    ScratchFolder earlier;
    WriteAtomically(earlier / "valley.json", R"({"heat": 2})");
    ValleyGame game(earlier.path());
    game.Play(Hand::See("Login/Panel"));
    EXPECT_EQ(Application::targetFrameRate, 30) << "the choice also applies after a restart";
    game.Play(sample::Evening::Login());
    // Goes through both windows, sets the dropdown directly, closes the windows and returns the
    // frame rate half a second later. Index 0 stands for 60 frames a second and index 1 for 30,
    // the same rate as the saved heat of 2.
    const auto choose = [&](int preset) {
        game.Play(Hand::Touch("Menu/Settings"));
        game.Play(Hand::Touch("Settings/More"));
        game.Play(Hand::See("Heat/Panel/Options/Preset"));
        game.Pass(0.5);
        SceneObject::Find("Heat/Panel/Options/Preset")->GetComponent<Dropdown>()->SetValue(preset);
        game.Play(Hand::Touch("Heat/Panel/Close"));
        game.Play(Hand::Touch("Settings/Close"));
        game.Pass(0.5);
        return Application::targetFrameRate;
    };
    // The game starts at 30, so asking for 60 first makes both checks see a real change.
    EXPECT_EQ(choose(0), 60);
    EXPECT_EQ(choose(1), 30);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// While the game is slow, it shows fewer heroes.
TEST_F(QualityTiers, SlowMomentIsAlsoNoticedWhileSavingPower) {
    ScratchFolder earlier;
    WriteAtomically(earlier / "valley.json", R"({"heat": 2, "quality": 1})");
    ValleyGame game(earlier.path());
    ASSERT_NO_FATAL_FAILURE(Enter(game, 1, {60, 54}));
    // Runs until the game's clock has advanced by the given time, whatever the length of a frame,
    // and returns the current limit on the number of players shown.
    const auto heroesAfter = [&](float seconds, float step) {
        for (const double end = game.now + seconds; game.now < end;) game.Frame(step);
        return EntityManager::Instance()->cullManager().GetEntityMax("cull_player");
    };
    // Frames of 0.033 seconds are about 30 a second, the normal rate while saving power, so they
    // must not count as slow.
    EXPECT_EQ(heroesAfter(40, 0.033f), 16);
    EXPECT_EQ(heroesAfter(20, 0.1f), 10);
    EXPECT_EQ(heroesAfter(20, 0.05f), 10) << "20 frames a second are still slow";
    // Back at the normal rate the limit must rise again, so the reduction isn't permanent. The
    // steps build on each other and can't be reordered.
    EXPECT_EQ(heroesAfter(60, 0.033f), 16);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- the developers' panel

TEST_F(QualityTiers, PanelChangesTheEnginesQualitySettings) {
    ValleyGame game;
    ASSERT_NO_FATAL_FAILURE(Enter(game, 1, {60, 54}));
    // The panel isn't part of the map, so the test creates an object for it and opens it by hand.
    SceneObject::Create("Tools").AddComponent<QualityPanel>().Open();
    const std::string panel = "testQuality/Quality/";
    game.Play(Hand::See(panel + "Drop/total"));
    EXPECT_EQ(Quality::level(), 3) << "the panel opens with the best level";
    auto at = [&](const char* path) { return SceneObject::Find(panel + path); };
    // Each of the four lists must offer at least three options, and the name of the list is
    // printed if one doesn't.
    for (const char* list : {"bone", "texture", "vsny", "total"})
        EXPECT_GE(at("Drop")->transform().Find(list)->GetComponent<Dropdown>()->options.size(), 3u) << list;
    // In this panel the index of the option is the engine's level itself, unlike the numbering in
    // the player's settings.
    at("Drop/total")->GetComponent<Dropdown>()->SetValue(0);
    EXPECT_EQ(Quality::level(), 0);
    game.Play(Hand::Touch(panel + "toggle/softParticles"));
    EXPECT_TRUE(Quality::current().softParticles);
    game.Play(Hand::Touch(panel + "Close"));
    // Waits for the button to disappear, which shows that the panel has really closed.
    game.Play(Hand::Miss(panel + "Close"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
