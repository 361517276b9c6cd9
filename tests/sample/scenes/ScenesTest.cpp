// Draws the sample scenes off screen and checks single pixels to see whether each scene shows its subject.
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/shadow/DepthRenderer.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "client/render/terrain/R4OHeightFogSettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "client/render/terrain/R4OWorldColorMaps.h"
#include "client/render/water/DepthCamera.h"
#include "client/render/water/R4OWaterDepthRenderer.h"
#include "client/render/weather/R4ORainV2.h"
#include "client/render/weather/RainDropRTSpace.h"
#include "client/render/weather/SkyComponents.h"
#include "client/render/weather/Thunderstorm.h"
#include "client/scene/gridtriggers/GrassMotion.h"
#include "engine/render/Light.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Loads a sample scene by name, plays it in steps of 0.04 seconds and keeps the last frame as a
// picture of 480 by 320 pixels. The first group of tests reads chosen pixels of such a picture, or
// counts pixels of a certain hue, at places that depend on this size and on the layout of the
// scene. The second group is driven by a table: it takes a picture, removes or alters what is
// under test or lets time pass, and demands that a minimum share of the pixels changes.
struct Shown : Picture {
    explicit Shown(const std::string& scene, float seconds = 0) : Picture(480, 320) {
        pictureName = scene;
        Tweens::Install(world);
        // The scenes have to be installed before Load, which asks for one of them by name.
        sample::SampleScenes::Install();
        Scenes::Load(scene);
        // With seconds = 0.1 the steps begin at 0, 0.04 and 0.08, and the frame after the loop is
        // the fourth, so the scene is 0.16 seconds old in its picture. With 0 the loop is skipped
        // and one frame is still drawn.
        for (float time = 0; time < seconds; time += 0.04f) {
            Render::draws = time > seconds - 0.3f;  // Only the last frames need to be drawn.
            world.Frame(0.04f);
        }
        // The flag is static and outlives this scene, so it is left on for the frame below and for
        // whatever is drawn next.
        Render::draws = true;
        Frame(0.04f);
    }
    // Returns the pixel at a place counted from the upper left, as image viewers do.
    Color Pixel(int x, int y) const { return picture.At(x, picture.height - 1 - y); }
    // Takes the colour in bytes from 0 to 255, as an image viewer shows it; other values would
    // wrap in the casts. The tolerance of 0.05 is about 13 of these 255 steps.
    void Expect(int x, int y, int r, int g, int b, const char* what) const {
        EXPECT_TRUE(Near(Pixel(x, y), Color::FromBytes(uint8_t(r), uint8_t(g), uint8_t(b)), 0.05f)) << what;
    }
};

float Saturation(const Color& color) {
    return std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b});
}

TEST(ScenesTest, TransparentPanesBlendWithWhatLiesBehind) {
    Shown scene("order");
    scene.Expect(240, 184, 157, 112, 70, "the fence");
    scene.Expect(252, 150, 140, 163, 115, "the ground between its pales");
    scene.Expect(179, 154, 215, 120, 41, "the ball behind one pane");
    scene.Expect(150, 150, 129, 111, 121, "the ball behind two");
}

TEST(ScenesTest, SeveralCamerasDrawIntoOnePicture) {
    Shown scene("cameras");
    scene.Expect(135, 180, 210, 172, 63, "the figure before the world");
    scene.Expect(307, 140, 72, 112, 173, "the world's ball");
    scene.Expect(416, 50, 38, 63, 109, "the same ball on the map");
}

TEST(ScenesTest, LampColoursOnlyTheNearBall) {
    Shown scene("light");
    const Color left = scene.Pixel(106, 172), right = scene.Pixel(360, 172);
    EXPECT_LT(Saturation(left), 0.06f) << "white light on the ball far from the lamp";
    EXPECT_GT(right.r - right.b, 0.15f) << "orange light on the near one";
    EXPECT_GT(scene.Pixel(106, 152).grayscale(), scene.Pixel(106, 193).grayscale() + 0.1f) << "more light from above";
}

TEST(ScenesTest, FogHidesDistantPillars) {
    Shown scene("fog");
    const Color fog = RenderSettings::active().fogColor;
    // Contrast with the fog: 0 means that the pixel is as bright as the fog. The three pillars are
    // read at the same height, and each must be closer to the fog than the one before it.
    auto clearness = [&](int x, int y) { return std::fabs(scene.Pixel(x, y).grayscale() - fog.grayscale()); };
    EXPECT_GT(clearness(60, 150), clearness(150, 150) + 0.05f) << "the nearest pillar and the next";
    EXPECT_GT(clearness(150, 150), clearness(195, 150) + 0.02f) << "the next and one farther";
    scene.Expect(240, 165, 199, 214, 224, "the horizon is gone");
}

TEST(ScenesTest, LightmapShowsSunlightThroughTheWindow) {
    Shown scene("lightmap");
    scene.Expect(216, 170, 255, 255, 214, "sun through the window");
    scene.Expect(100, 280, 112, 122, 163, "the dark floor");
}

TEST(ScenesTest, GrassShowsThroughTheDitheredFigure) {
    Shown scene("figure");
    scene.Expect(180, 140, 60, 105, 143, "the tunic");
    // Counts the pixels in a row of 20 that are more green than blue. A solid figure or a missing
    // one would push the count towards 0 or 20, so only 6 to 14 pass.
    int through = 0;
    for (int x = 300; x < 320; ++x) through += scene.Pixel(x, 144).g > scene.Pixel(x, 144).b;
    EXPECT_GT(through, 5) << "grass shows through the grid";
    EXPECT_LT(through, 15) << "and so does the guest";
}

TEST(ScenesTest, DissolvingFiguresHaveHolesAndBurningEdges) {
    // After this time one figure has half dissolved, one has half appeared, and one is half transparent.
    Shown scene("dissolve", kPi / 2);
    // Counts the pixels of a box that pass the test, each true adding 1. The box always has 35
    // rows, so columns 98 to 125 give 980 pixels, of which more than 50 must show the ground.
    auto count = [&](int from, int to, auto test) {
        int found = 0;
        for (int x = from; x < to; ++x)
            for (int y = 125; y < 160; ++y) found += test(scene.Pixel(x, y));
        return found;
    };
    auto ember = [](const Color& color) { return color.r > 0.75f && color.b < 0.4f; };
    // Green has to lead both other channels, which keeps greys and the orange of the embers out of
    // the count.
    auto ground = [](const Color& color) { return color.g > color.b + 0.08f && color.g > color.r + 0.02f; };
    EXPECT_GT(count(98, 126, ember), 20) << "a burning edge";
    EXPECT_GT(count(98, 126, ground), 50) << "holes";
    EXPECT_GT(count(232, 250, ground), 20) << "not yet whole";
    EXPECT_LT(count(362, 376, ground), 15) << "the faint one has no holes";
}

TEST(ScenesTest, GhostImagesFadeWithTheirDistance) {
    Shown scene("ghosts");
    // The blue channel measures how strong a ghost is, and a pixel of bare ground gives the level
    // that even the faintest ghost must exceed.
    const float ground = scene.Pixel(20, 200).b, near = scene.Pixel(305, 140).b, far = scene.Pixel(105, 140).b;
    EXPECT_GT(near, far + 0.1f);
    EXPECT_GT(far, ground + 0.03f);
}

TEST(ScenesTest, FireAndSmokeParticlesAreVisible) {
    Shown scene("particles", 2);
    // Five columns by five rows make 25 samples, each weighted by 0.04, so the weights add up to
    // 1. The sum starts from zero in all four channels.
    Color flames{0, 0, 0, 0};  // The flames flicker, so the average of several pixels counts.
    for (int x = 230; x <= 250; x += 5)
        for (int y = 205; y <= 225; y += 5) flames = flames + scene.Pixel(x, y) * 0.04f;
    EXPECT_GT(flames.r, 0.8f);
    EXPECT_GT(flames.r, flames.b + 0.15f);
    EXPECT_LT(Saturation(scene.Pixel(240, 105)), 0.3f) << "smoke hides the blue sky";
    // Open sky has to be colourful itself, or the low saturation in the smoke would prove nothing.
    EXPECT_GT(Saturation(scene.Pixel(60, 30)), 0.25f);
}

TEST(ScenesTest, MovingObjectsLeaveColouredTrails) {
    Shown scene("trails", 1.92f);
    int blue = 0, orange = 0;
    for (int x = 0; x < 480; ++x)
        for (int y = 90; y < 240; ++y) {
            const Color color = scene.Pixel(x, y);
            // A pixel can't count for both trails, since blue needs red below 0.5 and orange needs
            // it above 0.6.
            blue += color.b > 0.6f && color.r < 0.5f;
            orange += color.r > 0.6f && color.b < 0.5f;
        }
    EXPECT_GT(blue, 500);
    EXPECT_GT(orange, 500);
}

TEST(ScenesTest, LinesFormARingAWaveAndABeam) {
    Shown scene("lines");
    scene.Expect(146, 212, 255, 217, 51, "the ring on the ground");
    scene.Expect(240, 212, 142, 165, 117, "nothing inside it");
    scene.Expect(340, 60, 230, 64, 77, "the wave's thick end");
    EXPECT_GT(scene.Pixel(240, 153).b, 0.9f) << "the beam";
}

TEST(ScenesTest, RenderTextureShowsTheHeroOnAScreen) {
    Shown scene("screen");
    auto tunic = [](const Color& color) { return color.b > color.r + 0.2f && color.r < 0.4f; };
    int inside = 0;
    for (int x = 100; x < 240; ++x)
        for (int y = 100; y < 210; ++y) inside += tunic(scene.Pixel(x, y));
    EXPECT_GT(inside, 200) << "the hero, small, on the screen";
}

TEST(ScenesTest, GreyscaleEffectRemovesAllColours) {
    Shown scene("gray");
    for (int x = 0; x < 480; x += 7)
        for (int y = 0; y < 320; y += 11) EXPECT_LT(Saturation(scene.Pixel(x, y)), 0.13f) << x << ", " << y;
    // A picture of one flat grey would pass the loop above, so two places must also differ in
    // brightness.
    EXPECT_LT(scene.Pixel(317, 140).grayscale(), scene.Pixel(317, 30).grayscale()) << "still a picture";
}

TEST(ScenesTest, GrassLiesFlatUnderTheWalker) {
    Shown scene("grass", 0.5f);
    auto isBlade = [&](int x, int y) { return scene.Pixel(x, y).g > 0.5f; };
    int blades = 0;
    for (int x = 0; x < 480; ++x) blades += isBlade(x, 250);
    EXPECT_GT(blades, 250);
    // Compares the grass at the walker's feet with the grass in the other half of the picture.
    const Camera& eye = *Camera::main();
    // The screen position counts its rows from below, as picture.At does, so the loops further
    // down use At and not Pixel.
    const Vec3 feet = eye.WorldToScreen(SceneObject::Find("Figure")->transform().position());
    int around = 0, elsewhere = 0;
    for (int x = -25; x < 25; ++x)
        for (int y = 2; y < 12; ++y) {
            around += scene.picture.At(int(feet.x) + x, int(feet.y) + y).g > 0.5f;
            // The second box is the first one mirrored about the middle column: with feet.x = 150
            // it is centred on 330. Both are 50 pixels wide, so the walker must stand more than 25
            // pixels from the middle, or they overlap.
            elsewhere += scene.picture.At(int(480 - feet.x) + x, int(feet.y) + y).g > 0.5f;
        }
    // At least a quarter of the bright blades must be missing at the feet. With 200 elsewhere,
    // around may be 149 at most.
    EXPECT_LT(around, elsewhere * 3 / 4);
}

TEST(ScenesTest, WaterMirrorsThePillars) {
    Shown scene("mirror", 0.1f);
    auto red = [](const Color& color) { return color.r - color.b; };
    int mirrored = 0;
    // Each pixel of the row is compared with one reference pixel further down, so the test depends
    // on how much redder the reflections are and not on an absolute colour.
    for (int x = 0; x < 480; ++x) mirrored += red(scene.Pixel(x, 190)) > red(scene.Pixel(240, 215)) + 0.1f;
    EXPECT_GT(mirrored, 40) << "the pillars stand in the water, upside down";
}

TEST(ScenesTest, WaterMirrorsTheFigureAndOrbsGlowAroundIt) {
    Shown scene("figures", 0.2f);
    int orbs = 0, mirrored = 0;
    for (int y = 0; y < 320; ++y)
        for (int x = 0; x < 480; ++x) {
            const Color color = scene.Pixel(x, y);
            // Row 240 divides the picture: orbs are counted above it and the reflection below it,
            // so an orb mirrored in the water doesn't add to the orbs.
            if (y < 240) orbs += color.r > 0.8f && color.b < 0.45f;
            if (y > 240) mirrored += color.r > color.b - 0.2f;
        }
    EXPECT_GT(orbs, 20);
    EXPECT_GT(mirrored, 100) << "his feet in the water";
}

TEST(ScenesTest, CharactersCastShadowsOnTheGround) {
    Shown scene("shadows", 0.1f);
    EXPECT_LT(scene.Pixel(205, 190).grayscale(), scene.Pixel(150, 250).grayscale() - 0.2f) << "the hero's shadow";
    EXPECT_LT(scene.Pixel(150, 175).grayscale(), scene.Pixel(105, 175).grayscale() - 0.1f) << "at another's feet";
}

TEST(ScenesTest, WeatherChangesTheBrightnessOfTheGround) {
    std::map<std::string, float> ground;
    for (const char* sky : {"snow", "clouds", "mist", "rain", "lens"}) {
        // The scene lives for one pass of the loop only, so just its mean brightness is carried
        // over to the comparisons.
        Shown scene(sky, 1);
        float sum = 0;
        // Every second column and row gives 240 by 60 samples, and dividing each by their number
        // makes the sum a mean.
        for (int x = 0; x < 480; x += 2)
            for (int y = 190; y < 310; y += 2) sum += scene.Pixel(x, y).grayscale() / (240 * 60);
        ground[sky] = sum;
        if (std::string(sky) != "lens") scene.world.TakeComplaints();
    }
    EXPECT_LT(ground["clouds"], ground["lens"] - 0.05f) << "in the shade";
    EXPECT_LT(ground["rain"], ground["lens"] - 0.05f) << "a dark day";
    EXPECT_GT(ground["mist"], ground["lens"] + 0.03f) << "paler";
}

TEST(ScenesTest, VillageShowsHousesAndTheMeadow) {
    Shown scene("village");
    scene.Expect(240, 160, 207, 96, 76, "a roof in the middle");
    scene.Expect(245, 180, 180, 164, 141, "the wall below it");
    scene.Expect(60, 280, 150, 174, 123, "the meadow");
}

TEST(ScenesTest, PhysicsRaysAreDrawnInFrontOfTheWall) {
    Shown scene("rays", 0.2f);
    int lit = 0;
    for (int y = 0; y < 320; ++y)
        for (int x = 0; x < 240; ++x) lit += scene.Pixel(x, y).r > 0.8f && scene.Pixel(x, y).b < 0.5f;
    // Columns from 240 on are left out, so bright spots on the right can't make up for missing
    // rays.
    EXPECT_GT(lit, 200) << "the rays on the left side of the wall";
}

TEST(ScenesTest, PathfindingSceneRunsWithoutErrors) {
    Shown scene("paths", 1);
    EXPECT_TRUE(SceneObject::Find("Figure"));
}

// ---- components of the client: without them the picture must change

template <class T>
void TakeAway(Shown&) {
    // Destroys at once, so the components are gone before the next frame is drawn. The scene
    // parameter is there to fit the function pointer in Effect.
    for (T* each : SceneObject::FindComponents<T>()) DestroyImmediate(*each);
}

// Plays 1.6 seconds more, for scenes in which the change over time is itself the effect. The
// caller draws the picture to compare afterwards.
void LetTimePass(Shown& scene) {
    for (int i = 0; i < 40; ++i) scene.world.Frame(0.04f);
}

// One row of the table, giving a scene, its age when the first picture is taken, and how to end
// the effect. The picture must stand still before the end, so a scene that moves even in frames of
// zero length doesn't fit.
struct Effect {
    const char* scene;
    float seconds;
    float share;  // the share of the picture's pixels that the component must change at least
    // A plain function pointer, so the lambdas in the table can't capture anything and get the
    // scene as an argument.
    void (*end)(Shown& scene);
};
const Effect effects[] = {
    {"snow", 4, 0.2f, TakeAway<client::R4OSnow>},
    {"clouds", 0.5f, 0.2f, TakeAway<client::R4OCloud>},
    {"mist", 0.5f, 0.1f, TakeAway<client::R4OHeightFogSettings>},
    {"rain", 1, 0.2f, TakeAway<client::R4ORainV2>},
    {"storm", 0.04f, 0.2f, TakeAway<client::Thunder>},
    {"lens", 3, 0.02f, TakeAway<client::RainDropPostEffect>},
    {"circle", 1, 0.01f, TakeAway<client::ForcePointBehaviour>},
    {"quilt", 0.5f, 0.1f, TakeAway<client::R4OTerrainColorSampler>},
    {"distances", 0.2f, 0.02f, TakeAway<client::R4OMapCameraDistanceLayerSettings>},
    {"portrait", 0.2f, 0.01f, TakeAway<client::Bloom_ImageEffect>},
    {"rising", 6, 0.01f, [](Shown&) { SceneObject::FindComponent<client::QuadTreeOnceBuilder>()->Restart(); }},
    {"stage", 0.2f, 0.01f, [](Shown&) { SceneObject::FindComponent<client::DepthRenderer>()->m_ShadowIntensity = 0; }},
    {"shallows", 0.2f, 0.1f,
     [](Shown&) {
         auto* depth = SceneObject::FindComponent<client::R4OWaterDepthRenderer>();
         // The depth component stays in the scene; what goes is the property block of the renderer
         // on the same object.
         depth->GetComponent<Renderer>()->SetPropertyBlock(nullptr);
     }},
    {"leaning", 3, 0.002f,
     [](Shown& scene) {
         TakeAway<client::GrassPusher>(scene);
         // The frames drawn afterwards last 0 seconds, so the reeds are turned back here and not
         // left to move upright over time.
         for (auto* reed : SceneObject::FindComponents<client::GrassMotion>())
             reed->transform().SetLocalRotation(Quat::identity);
     }},
    {"sparks", 3, 0.002f,
     [](Shown&) {
         for (auto* sparks : SceneObject::FindComponents<ParticleSystem>()) sparks->sceneObject().SetActive(false);
     }},
    {"glints", 0.5f, 0.05f, TakeAway<client::R4OCausticsTextureUpdate>},
    {"fogbank", 0.2f, 0.01f, TakeAway<client::DepthCamera>},
    {"shade", 0.5f, 0.1f, TakeAway<client::R4OLightMapColorSampler>},
    {"marble", 1, 0.01f, TakeAway<client::EnableShaderKeyword>},
    {"slides", 1, 0.1f, TakeAway<client::GlobalTextureSequenceAnimation>},
    {"carpet", 0.2f, 0.1f, TakeAway<client::ShaderGlobalTexture>},
    {"panes", 0.2f, 0.01f,
     [](Shown&) {
         for (auto* pane : SceneObject::FindComponents<MeshRenderer>()) pane->SetSortingOrder(0);
     }},
    {"soft_shadows", 0.2f, 0.05f, [](Shown&) { SceneObject::FindComponent<Light>()->shadows = LightShadows::None; }},
    {"telescope", 0.2f, 0.1f, [](Shown&) { Camera::main()->fieldOfView = 45; }},
    {"lamps", 0.2f, 0.1f, LetTimePass},
    {"lanterns", 0.2f, 0.05f, LetTimePass},
    {"grades", 0.2f, 0.1f, LetTimePass},
    {"entrance", 5, 0.1f, LetTimePass},
};

// Returns the share of differing pixels, from 0 to 1. Differences up to about 5 of 255 steps are
// ignored. Both pictures need the same size, which must not be zero.
float Changed(const Image& a, const Image& b) {
    int changed = 0;
    for (int y = 0; y < a.height; ++y)
        for (int x = 0; x < a.width; ++x) changed += !Near(a.At(x, y), b.At(x, y), 0.02f);
    return float(changed) / float(a.width * a.height);
}

// GoogleTest finds this function through the namespace of Effect and prints the scene's name when
// a case fails, in place of the raw bytes of the struct.
void PrintTo(const Effect& effect, std::ostream* out) {
    *out << effect.scene;
}
struct SceneLooksTest : testing::TestWithParam<Effect> {};

TEST_P(SceneLooksTest, EachComponentHasAVisibleEffect) {
    const Effect& effect = GetParam();
    Shown scene(effect.scene, effect.seconds);
    scene.Frame(0);
    // Keeps the picture, because each later frame replaces scene.picture.
    const Image with = scene.picture;
    scene.Frame(0);
    // Sets the noise limit at a quarter of the demanded change: for snow, with a share of 0.2,
    // less than 5 percent of the pixels may differ between two frames without time.
    EXPECT_LT(Changed(scene.picture, with), effect.share / 4) << "the picture has to stand still";
    effect.end(scene);
    scene.Frame(0);
    // A second frame lets a change count that reaches the picture one frame late.
    scene.Frame(0);
    EXPECT_GT(Changed(scene.picture, with), effect.share);
    scene.picture = with;  // The picture with the effect is the one to save.
    scene.world.TakeComplaints();
}
// The scene names become test names, so each may occur only once in the table and may hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Each, SceneLooksTest, testing::ValuesIn(effects),
                         [](const auto& info) { return std::string(info.param.scene); });

}  // namespace
}  // namespace engine
