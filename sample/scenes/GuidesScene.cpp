// A star that moves to the button that a tutorial names, a switch for day and night, a picture loaded from a file,
// frosted glass, sparks that fly into a bag, and a banner that closes by itself.
#include <filesystem>

#include "client/assets/AssetTypes.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/gui/GUITypes.h"
#include "client/gui/blur/CSGUIGrabPassBlur.h"
#include "client/gui/controls/Toggles.h"
#include "client/gui/effects/CSGUIEffect.h"
#include "client/gui/effects/CSGUIEffectController.h"
#include "client/gui/guide/CSGUIGuideTag.h"
#include "client/gui/images/CSGUIExternalImageLoader.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "sample/scenes/Controls.h"
#include "sample/scenes/InterfaceEye.h"

namespace sample {
namespace {

using namespace client;

// Fills a board with six panels, each built by its own function, and keeps four of them going with
// callbacks that run every frame. The sparks and the banner need more: PrepareEffects makes their
// templates in a hidden store, creates the pools and lets Supplies put the templates into them.
// The names "sparks.ab" and "banner.ab" tie templates, pools and players together. Build therefore
// registers the types first, then prepares the effects, and makes the panels last.
void MakeGuide(Transform& panel) {
    // Static, so the callback below can index it without a capture after this function has
    // returned.
    static constexpr const char* names[] = {"Mail", "Bag", "Map"};
    for (int i = 0; i < 3; ++i) {
        UIImage& row = Box(panel, {40, 62 + float(i) * 64, 228, 50}, Skin::slate);
        // The star looks for its goal by this same string, so the row's name and the lookup have
        // to agree.
        row.SetName(names[i]);
        Words(row.transform(), {30, 0, 180, 50}, names[i], 17);
        row.sceneObject().AddComponent<CSGUIGuideTag>();
    }
    UIImage& star = Box(panel, {0, 0, 48, 48}, Color::white, Skin::signs().GetSprite("star0"));
    star.SetName("Star");
    star.rectTransform().SetPivot({0.5f, 0.9f});
    EachFrame(panel.sceneObject(), [&way = star.transform()](float time) {
        // The goal changes every 1.4 seconds: at time 3 the index is 2, "Map". If no tag is found
        // the star stays put. Otherwise it covers a fifth of the remaining way per frame, so about
        // half is left after three frames, and its speed depends on the frame rate.
        if (const Transform* wanted = CSGUIGuideTag::GetGuideTag(names[int(time / 1.4f) % 3]))
            way.SetPosition(Lerp(way.position(), wanted->position(), 0.2f));
    });
}

void MakeDay(Transform& panel) {
    // Both pictures take the same place, as just one of them is meant to be seen at a time.
    UIImage &sun = Box(panel, {90, 110, 120, 120}, Color::white, Skin::signs().GetSprite("coin")),
            &moon = Box(panel, {90, 110, 120, 120}, Skin::mist, &Skin::disc());
    sun.SetName("Sun");
    auto& shown = panel.sceneObject().AddComponent<CSGUIToggleActiveSprite>([&](CSGUIToggleActiveSprite& made) {
        made.m_ActiveObj = &sun.sceneObject();
        made.m_NoActiveObj = &moon.sceneObject();
    });
    // Matches the toggle below, which also starts switched on.
    shown.SetActiveImage(true);
    Toggle& day = MakeToggle(panel, {20, 60, 200, 22}, "Day", true);
    day.onValueChanged.Add([&shown](bool on) { shown.SetActiveImage(on); });
    EachFrame(panel.sceneObject(), [&day, turn = 0](float time) mutable {
        // Waits 1.5 seconds before the first change, since day is already shown. Then `turn`
        // becomes 1 and the toggle goes off; at 3 seconds it becomes 2 and the toggle goes on. The
        // pictures are left to the listener above.
        if (time >= float(turn + 1) * 1.5f) day.SetIsOn(++turn % 2 == 0);
    });
}

void MakeFile(Transform& panel) {
    UIImage& picture = Box(panel, {16, 56, 268, 200}, Color::white, nullptr);
    picture.SetName("Village");
    picture.sceneObject().AddComponent<CSGUIExternalImageLoader>([](CSGUIExternalImageLoader& made) {
        made.preloadPathType = client::PathType::absoluteURL;
        // The relative path is resolved against the working directory, so the program has to be
        // started from the folder that contains `sample`.
        made.preloadFilename = "file://" + std::filesystem::absolute("sample/village.jpg").string();
    });
}

// A shader that draws nothing. Its `grab` line copies what was drawn before this object.
constexpr const char* grab = R"(
#pragma shader Sample/Grab
#pragma grab _UIBackgroundTexture
#pragma queue transparent
#pragma blend alpha
#pragma vertex
void main() { gl_Position = vec4(0.0); }
#pragma fragment
void main() { fragColor = vec4(0.0); }
)";

void MakeFrosted(Transform& panel) {
    RawImage &copied = SceneObject::Create("Copied", &panel).AddComponent<RawImage>(),
             &shown = SceneObject::Create("Frosted", &panel).AddComponent<RawImage>();
    // One unit is enough: this image's shader draws nothing and is there for its grab.
    Lay(copied, {0, 0, 1, 1});
    Lay(shown, {14, 56, 272, 204});
    shown.SetEnabled(false);
    panel.sceneObject().AddComponent<CSGUIGrabPassBlur>([&](CSGUIGrabPassBlur& made) {
        made.m_GrabPassRawImage = &copied;
        made.m_RenderingRawImage = &shown;
        // The strong material is made from the shader text above, so no shader file is needed for
        // the grab.
        made.m_GrabPassMaterial = MakeAsset<Material>(Shader::From(grab, "grab").get());
        made.m_BlurMaterial = &panel.sceneObject().AddComponent<GaussianBlurEffect>().blurMaterial();
        made.m_UpdateRate = 0.2f;
        made.m_BlurRadius = 1.5f;
    });
}

// ---- effects, from templates that are made here instead of loaded from bundles

constexpr int sparks = 1;

SceneObject& MakeSparks(Transform& store) {
    SceneObject& shower = SceneObject::Create("Sparks", &store);
    // Puts the shower on the layer of the interface, where the windows are drawn too.
    shower.SetLayer(interfaceLayer);
    shower.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Interface/Particle", Skin::gold, &SoftDot()).get());
        made.rateOverTime = 80;
        made.startLifetime = {0.3f, 0.7f};
        made.startSpeed = {0.2f, 0.8f};
        made.startSize = {0.08f, 0.25f};
        made.simulationSpace = ParticleSpace::World;  // particles stay behind when the effect moves
        made.radius = 0.1f;
        made.SetSortingOrder(1);  // in front of the windows
    });
    shower.AddComponent<ParticleSystemLoopController>();
    return shower;
}

SceneObject& MakeSign(Transform& store) {
    UIImage& sign = Box(store, {0, 0, 240, 80}, Skin::gold);
    // Anchors and pivot at one half, with a zero position, centre the sign on whatever parent it
    // is given later.
    sign.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    sign.rectTransform().SetPivot({0.5f, 0.5f});
    sign.rectTransform().SetAnchoredPosition({});
    Words(sign.transform(), {0, 0, 240, 80}, "You found it!", 24, Skin::ink, TextAnchor::MiddleCenter);
    sign.sceneObject().AddComponent<PooledAssetOwnerBriskBehaviour>();
    return sign.sceneObject();
}

// Fills the effect pools in Awake, since the pools don't exist earlier.
struct Supplies : Component {
    // Awake dereferences both, so they have to be set in the callback of AddComponent.
    Ref<SceneObject> shower, sign;
    void Awake() override {
        AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(GameEffectMgr::UIPool), "sparks.ab",
                                          shower->transform(), nullptr);
        AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(CSGUIEffectController::poolname), "banner.ab",
                                          sign->transform(), nullptr);
    }
    BOOST_DESCRIBE_CLASS(Supplies, (Component), (), (), ())
};

void PrepareEffects() {
    SceneObject& store = SceneObject::Create("Store");
    // Keeps the templates below it inactive, so that they neither show nor run themselves.
    store.SetActive(false);
    // The pool system is provided before the first pool is created.
    PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
    SceneObject::Create("Loader").AddComponent<AssetLoader>();
    PoolManager::Create(GameEffectMgr::UIPool, nullptr,
                        [](SpawnPool& made) { made.pooledAssetType = PooledAssetType::Effect; });
    PoolManager::Create(CSGUIEffectController::poolname);
    // Added after both pools, because its Awake fetches them by name.
    SceneObject::Create("Supplies").AddComponent<Supplies>([&](Supplies& made) {
        made.shower = &MakeSparks(store.transform());
        made.sign = &MakeSign(store.transform());
    });
    AssetBundleNameLOD::Instance().Initialize({"sparks.ab"});
    // Links the id that MakeFlight plays to the bundle name under which the template was pooled.
    EffectInfo info;
    info.id = sparks;
    info.assetbundleName = "sparks.ab";
    info.playWhenDownloaded = true;  // prevents a download: the effect's template is already in the pool
    auto& table = GameEffectMgr::Create().EffectInfoDict();
    // The table is set up before the entry is added.
    table.CreateData(1);
    table.Add(std::move(info));
}

RectTransform& Middle(Transform& parent, const char* name) {
    RectTransform& middle = RectTransform::Of(SceneObject::Create(name, &parent));
    // A zero position puts the pivot right on the anchor point, so the object can mark a spot for
    // effects to start from or fly to.
    middle.SetAnchoredPosition({});
    return middle;
}

void MakeFlight(Transform& panel) {
    UIImage& bag = Box(panel, {216, 70, 56, 56}, Color::white, Skin::signs().GetSprite("heart"));
    UIImage& gem = Box(panel, {30, 190, 56, 56}, Color::white, Skin::signs().GetSprite("gem"));
    auto& effect = Middle(gem.transform(), "Effect").sceneObject().AddComponent<CSGUIEffect>([&](CSGUIEffect& made) {
        // The effect hangs on the gem, and this point inside the bag is where it flies to.
        made.mDstPosition = &Middle(bag.transform(), "Inside");
    });
    EachFrame(panel.sceneObject(), [&effect, turn = 0](float time) mutable {
        // Plays at 0, 2, 4 seconds and so on. Counting turns instead of comparing for equality
        // means that a frame needn't fall exactly on these times.
        if (time < float(turn) * 2) return;
        ++turn;
        effect.PlayEffectMove(sparks, 1.4f, true, 0);
    });
}

void MakeBanner(Transform& panel) {
    auto& banner =
        Middle(panel, "Banner").sceneObject().AddComponent<CSGUIEffectController>([](CSGUIEffectController& made) {
            made.m_fadinSpeed = made.m_fadoutSpeed = 0.05f;
            // Shorter than the three seconds between two showings, so the banner has time to close
            // before it is opened again.
            made.m_timeout = 1.6f;
        });
    // Runs on the panel and not on the banner, which is inactive between two showings and has to
    // be woken from outside.
    EachFrame(panel.sceneObject(), [&banner, turn = 0](float time) mutable {
        if (time < float(turn) * 3) return;
        ++turn;
        banner.sceneObject().SetActive(true);  // the banner deactivates itself after its time-out
        banner.LoadEffect("banner.ab");
    });
}

void Build() {
    RegisterAssetTypes();
    RegisterEffectTypes();
    RegisterGUITypes();
    Register<Supplies>("SampleSupplies");
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = ScreenBefore(InterfaceEye());
    // The layer of effects that belong to no window.
    screen.GetComponent<Canvas>()->SetSortingLayerName("CanvasBottom");
    RectTransform& stage = Board(screen);
    // Has to come before the panels, whose callbacks play from these pools.
    PrepareEffects();
    // Pairs each title with the function that fills the panel; the order here decides the place on
    // the board.
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {
        {"A guide", MakeGuide},       {"Day and night", MakeDay}, {"Out of a file", MakeFile},
        {"Into the bag", MakeFlight}, {"A banner", MakeBanner},   {"Frosted glass", MakeFrosted}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        // Three columns, 12 apart both ways. Panel 4 lies in column 1 and row 1, so it starts at x
        // 330 and y 304. The row relies on integer division, which is why the cast comes after it.
        const Rect place{18 + float(i % 3) * 312, 18 + float(i / 3) * 286, 300, 274};
        panels[i].second(Panel(stage, place, panels[i].first));
    }
}

}  // namespace

void AddGuidesScene() {
    SampleScenes::Add("guides", "A star that guides, day and night, frosted glass, sparks that fly, a banner", Build);
}

}  // namespace sample
