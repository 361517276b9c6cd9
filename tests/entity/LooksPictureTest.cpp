// Overlapping changes of a creature's appearance, in any order: in the end the rendered picture must be the same as
// before.
#include "client/effects/EffectTypes.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "engine/render/Camera.h"
#include "engine/render/Render.h"
#include "engine/render/RenderSettings.h"
#include "sample/scenes/Kit.h"
#include "tests/entity/WolfWorld.h"

namespace client {
namespace {

enum Change { Freeze, Burn, Hit, Fade };

// A wolf whose appearance changes, and a camera that renders it. `flash` selects one of the three kinds of hit flash.
struct Portrait {
    std::unique_ptr<Device> device = Device::OffScreen(48, 48);
    WolfWorld home;
    int64_t ice = 0, fire = 0;

    static void AddLook(ActorWorld& world, const std::string& name, const std::string& color) {
        world.Add(
            fmt::format("materialconfig/sharedres/{}.ab", name),
            {{name, "data",
              R"({"MaterialConfig": {"materialWeightName": "_CoatWeight", "affectRenderBody": 1,
                        "materialData": [{"material": "Coat", "texturesFromMainMaterial": ["_MainTex"]}]}})",
              "MaterialConfig"},
             {"Coat", "material",
              fmt::format(R"({{"shader": "Custom/Character/CH_Coated", "colors": {{"_CoatColor": {}}}}})", color)}});
    }

    // `lace`: a texture with holes
    explicit Portrait(float flash, const char* shader = "Custom/Character/CH_Body", Texture* lace = nullptr)
        : home([&](ActorWorld& world, charModelInfo& body) {
              InstallRender(world, *device);
              RegisterEffectTypes();
              sample::StockShaders();
              AddLook(world, "frozen", "[0.4, 0.7, 1, 1]");
              AddLook(world, "burning", "[0.9, 0.25, 0.05, 1]");
              body.flashArgs = std::vector<float>{flash, 0.08f, 0.08f};
          }) {
        RenderSettings::active().ambientMode = AmbientMode::Flat;
        RenderSettings::active().ambientLight = Color::white;
        SceneObject& eye = SceneObject::Create("eye");
        eye.transform().SetPosition({0, 0, -2});
        eye.AddComponent<Camera>([](Camera& camera) { camera.clearFlags = CameraClearFlags::SolidColor; });
        home.Buff(1, [](buffconfig& row) { row.material = "frozen"; });
        home.Buff(2, [](buffconfig& row) { row.material = "burning"; });
        home.Dress();
        home.Wait(1);  // Waits until the creature has faded in.
        const Strong<Material> skin = sample::Paint(shader, {0.5f, 0.7f, 0.4f, 1});
        if (lace) {
            skin->SetTexture("_MainTex", lace);
            skin->EnableKeyword("_CUTOUT");
        }
        home.wolf->actor()->ForeachAttachment([&](AttachmentSlot& slot) {
            slot.GetRendererProxy([&](RendererProxy& proxy) {
                proxy.SetDefaultMaterials({skin});
                dynamic_cast<MeshRenderer&>(*proxy.renderer()).SetMesh(&Mesh::sphere());
            });
        });
    }

    void Begin(Change change, int kindOfFade) {
        StateEffectManager& effects = home.effects();
        if (change == Freeze) ice = home.wolf->buffs().AddClientBuff(1);
        if (change == Burn) fire = home.wolf->buffs().AddClientBuff(2);
        if (change == Hit) home.wolf->stateEffect()->EnableHitFlashEffect();
        if (change != Fade) return;
        if (kindOfFade == 0) effects.EnableFadeOut(0.1f, true, false);
        if (kindOfFade == 1) effects.EnableGridFadeOut(0.1f, true, true);
        if (kindOfFade == 2) effects.EnableDissolve(0.1f, true);
        if (kindOfFade == 3) effects.EnableReappear(0.1f, Color::red, 0.2f);
    }
    void End(Change change, int kindOfFade) {
        if (change == Freeze) home.wolf->buffs().RemoveBuffer(ice, true);
        if (change == Burn) home.wolf->buffs().RemoveBuffer(fire, true);
        if (change == Fade && kindOfFade == 1) home.effects().EnableGridFadeIn(0.1f, true);
        if (change == Fade && kindOfFade != 1) home.effects().EnableFadeIn(0.1f, true);
    }
    Image Look() {
        home.world.Frame(0.04f);
        return Render::screen().Read();
    }
    int VisiblePixels() {
        const Image seen = Look();
        int count = 0;
        for (int i = 0; i < seen.width * seen.height; ++i)
            count += !(seen.At(i % seen.width, i / seen.width) == seen.At(0, 0));
        return count;
    }
};

bool Same(const Image& a, const Image& b) {
    return a.pixels == b.pixels;
}

}  // namespace

TEST(LooksPictureTest, OverlappingAppearanceChangesRestoreThePicture) {
    for (const int flash : {0, 1, 2}) {
        Portrait portrait{float(flash)};
        const Image own = portrait.Look();
        ASSERT_FALSE(Same(own, Image(own.width, own.height, own.At(0, 0)))) << "the creature must be in the picture";
        std::vector<Change> order{Freeze, Burn, Hit, Fade};
        int round = 0;
        do {
            const int fade = round % 4;
            bool changed = false;
            for (const Change each : order) {
                portrait.Begin(each, fade);
                changed |= !Same(portrait.Look(), own);
            }
            if (round % 3) std::reverse(order.begin(), order.end());
            for (const Change each : order) {
                portrait.End(each, fade);
                if (round % 2) portrait.Look();
            }
            if (round % 3) std::reverse(order.begin(), order.end());
            portrait.home.Wait(0.4f);
            EXPECT_TRUE(changed);
            EXPECT_TRUE(Same(portrait.Look(), own))
                << fmt::format("flash {}, fade {}, order {}", flash, fade,
                               fmt::join(std::vector<int>(order.begin(), order.end()), " "));
            ++round;
        } while (std::next_permutation(order.begin(), order.end()));
    }
}

TEST(LooksPictureTest, TransparentPartsFadeInAGridLikeTheRestOfTheBody) {
    for (const char* shader : {"Custom/Character/CH_Body", "Scene/Glass"}) {
        Portrait portrait{0, shader};
        const int before = portrait.VisiblePixels();
        EXPECT_GT(before, 0);
        portrait.Begin(Fade, 1);
        portrait.Look();
        EXPECT_LT(portrait.VisiblePixels(), before / 2) << shader;
    }
}

TEST(LooksPictureTest, HolesInTheTextureStayOpenWhateverHappensToTheCreature) {
    Image lace(8, 8, Color::white);
    for (int i = 0; i < 64; ++i)
        if (i / 8 % 2) lace.Set(i % 8, i / 8, Color::clear);
    const Strong<Texture> texture = Texture::From(lace, false);
    texture->SetFilter(TextureFilter::Point);
    enum { Dissolving = 2 };
    for (const Change change : {Freeze, Burn, Hit, Fade}) {
        Portrait portrait{2, "Custom/Character/CH_Body", texture.get()};
        const int before = portrait.VisiblePixels();
        portrait.Begin(change, Dissolving);
        // While the creature dissolves, its far side is visible through some of the holes.
        EXPECT_LT(portrait.VisiblePixels(), before * 3 / 2) << change;
    }
}

TEST(LooksPictureTest, NothingIsLeftOfAFadedOutOrDissolvedCreature) {
    Portrait portrait{0};
    const Image own = portrait.Look();
    Image empty(own.width, own.height);
    for (int y = 0; y < own.height; ++y)
        for (int x = 0; x < own.width; ++x) empty.Set(x, y, own.At(0, 0));
    Shader::globals().SetTexture("_NoiseTex", &Texture::white());  // These parts of a model dissolve last.
    for (const int fade : {0, 2}) {
        portrait.Begin(Fade, fade);
        for (int frame = 0; frame < 5; ++frame) portrait.Look();  // None of these frames falls on the end of the fade.
        EXPECT_TRUE(Same(portrait.Look(), empty)) << fade;
        portrait.End(Fade, fade);
        portrait.home.Wait(0.4f);
        EXPECT_TRUE(Same(portrait.Look(), own)) << fade;
    }
    Shader::globals().SetTexture("_NoiseTex", nullptr);
}

}  // namespace client
