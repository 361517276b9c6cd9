// Opens, uses and closes windows that show creatures in random order, while the player, creatures and maps change.
// Nothing must be leaked.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/models/BufferModel.h"
#include "client/figures/windows/BuffItemShowList.h"
#include "client/figures/windows/RawImageRenderCreature.h"
#include "client/figures/windows/ScrollViewBuffList.h"
#include "client/figures/windows/WindowTypes.h"
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/gui/maps/UIAreaMapContainer.h"
#include "client/gui/maps/UIMiniMapContainer.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/scene/SceneModel.h"
#include "client/scene/loading/LoadScene.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/Language.h"
#include "client/tables/TableHost.h"
#include "client/ui/UITypes.h"
#include "client/ui/display/GraphicMaterials.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "client/ui/touch/ScratchCard.h"
#include "client/ui/touch/TouchEvent.h"
#include "client/ui/transitions/UITransitionRunner.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/controls/Button.h"
#include "tests/gamestate/SteeredWorld.h"

namespace client {
namespace {

// Members are destroyed in reverse order, so the references to creatures, the material and the
// sprite go before the world, and the world goes before the script state. Keep this order when
// adding members that refer to the world.
struct WorldRun : testing::Test {
    ScriptState scripts;
    SteeredWorld world;
    // The fixed seed makes a failing run repeatable. Adding or dropping a single call of Any
    // shifts all choices after it, so a failure may then move to another step or vanish.
    Random chance{31};
    // Valid only while Round runs: Round creates the canvas at its start and destroys it at its
    // end.
    Canvas* canvas = nullptr;
    // An entry can be empty although it is still in the list, so it is tested before use.
    std::vector<Ref<Creature>> creatures;
    // The fixture owns one reference. Windows take more, and Round expects the count to be back at
    // one after it has closed them.
    Strong<Material> glow = MakeAsset<Material>(nullptr);
    // Shared by the maps of all rounds. Its count is checked once, at the end of the test.
    Strong<Sprite> icon = MakeAsset<Sprite>();

    WorldRun() {
        InstallInterface(world.world);
        Tweens::Install(world.world);
        RegisterGUITypes();
        RegisterUITypes();
        RegisterWindowTypes();
        // Clicks on the area map are handed to a script function. The empty one defined here gives
        // them a target, and it must exist before its table is named in the next line.
        scripts.Run("input = {onClickAreaMap = function() end}");
        PlayerInput::SetTable("input");
        Language::Init();
        // Answers for each key, so no text is ever missing. The placeholder lets code that fills
        // in values work on the result.
        TableHost::GetLanguage = [](const std::string& key) { return std::optional(key + " {0}"); };
        Register<Bloom_ImageEffect>("Bloom_ImageEffect");
        TableOf<teleportconfig>().CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        TableOf<buff_effect_extra_prop>().CreateData(0);
        BufferModel::Instance().StartupApplication();
        buffconfig row;
        // ChangeWorld gives its buffs this same id. With different numbers the buffs would have no
        // row in the table.
        row.id = 7;
        row.icon = 1;
        row.DoneRead("");
        TableOf<buffconfig>().Add(std::move(row));
    }
    // Resets what is static and would outlive the fixture, so that a later test in the same
    // program does not meet it. The body runs before the members are destroyed, so the world and
    // the scripts still exist during these calls.
    ~WorldRun() {
        Language::Init();
        TableHost::GetLanguage = nullptr;
        MsgDispatcher::Instance().OnDestroy();
        EntityBuffManager::Release();
        BufferModel::Release();
    }

    // Gives 0 to count - 1, which is why callers can use the result as an index. They have to rule
    // out an empty list first.
    int Any(int count) { return chance.Range(0, count); }
    // The width is 0 to 79, so components also meet parts without any area. Windows are made by
    // this method too, and the material window relies on the image that it adds.
    RectTransform& Part(Transform& parent, const char* name = "part") {
        RectTransform& part = SceneObject::Create(name, &parent).AddComponent<UIImage>().rectTransform();
        part.SetSizeDelta({float(Any(80)), 40});
        return part;
    }
    // Gives the hero if there are no monsters, and otherwise in one of eight calls. The result can
    // be null, because the chosen reference may have become empty.
    Creature* AnyCreature() {
        return creatures.empty() || Any(8) == 0 ? world.world.hero.get()
                                                : creatures[size_t(Any(int(creatures.size())))].get();
    }
    // A missing creature becomes handle 0, so windows are also told to show something that does
    // not exist.
    int64_t AnyHandle() {
        const Creature* creature = AnyCreature();
        return creature ? creature->handle() : 0;
    }
    // Both positions are the same point, as for a finger that has just been put down, within 800
    // by 600. The movement is horizontal, 0 to 8.
    PointerEventData Finger() {
        PointerEventData event;
        event.position = event.pressPosition = {float(Any(800)), float(Any(600))};
        event.delta = {float(Any(9)), 0};
        return event;
    }

    // Does one of six things, and possibly nothing: with six creatures the values 0 and 1 have no
    // effect, and without creatures 2 has none. Open windows are not told here that their creature
    // is gone; they have to notice it themselves.
    void ChangeWorld() {
        const int what = Any(6);
        if (what < 2 && creatures.size() < 6)
            creatures.emplace_back(&world.world.Spawn(TYPE_MONSTER, {float(20 + Any(20)), 0, 30}));
        if (what == 2 && !creatures.empty()) {
            const size_t which = size_t(Any(int(creatures.size())));
            // The creature leaves the world only if it still exists, but its entry is erased in
            // both cases, so empty references do not pile up.
            if (creatures[which]) world.world.Remove(*creatures[which]);
            creatures.erase(creatures.begin() + std::ptrdiff_t(which));
        }
        if (what == 3) {
            auto buff = otherPlayerbufferStruct::Create();
            // There are just five handles, so a creature often gets a buff whose handle it already
            // has. This tests replacing as well as adding.
            buff->buff_handle = Any(5);
            buff->id = 7;
            if (Creature* creature = AnyCreature()) creature->buffs().AddBuffer(buff);
        }
        // Half of these steps leave the client without a player avatar while windows stay open.
        if (what == 4) PlayerAvatarControl::SetPlayerAvatar(Any(2) ? world.world.hero.get() : nullptr);
        if (what == 5) LoadScene::sceneID = Any(3);
    }

    // Takes this many random steps. Then closes all windows and removes all creatures.
    void Round(int steps);

    // A way to build a window and a way to use it. Round calls make once, and use as often as
    // chance wants, also while the window is hidden. Both are plain function pointers, so the
    // lambdas below cannot capture anything and get the fixture as an argument.
    struct Kind {
        void (*make)(WorldRun& run, SceneObject& window);
        void (*use)(WorldRun& run, SceneObject& window);
    };
    static const Kind kinds[];
};

// Serves both kinds of map, which have the same field names. The parts are children of the window
// and not of the canvas, so that the canvas has only windows as direct children.
template <class Map>
void MakeMap(WorldRun& run, SceneObject& window) {
    window.AddComponent<Map>([&](Map& map) {
        map.isDebug = false;
        map.mapContainer = &run.Part(window.transform());
        map.roadPointParent = &run.Part(window.transform());
        map.signPrefab = &run.Part(window.transform()).sceneObject();
        map.RoadPointPrefab = &run.Part(window.transform()).sceneObject();
        map.myPlayerSign = &run.Part(window.transform());
        map.flagSign = &run.Part(window.transform());
        map.iconList = {run.icon};
    });
}
template <class List>
void MakeList(WorldRun& run, SceneObject& window) {
    window.AddComponent<List>([&](List& list) {
        list.m_IteamPrefab = &run.Part(window.transform()).sceneObject();
        // The word template is needed because the type of the prefab depends on List.
        list.m_IteamPrefab->template AddComponent<Button>();
        list.m_GridRoot = &run.Part(window.transform());
    });
}

// Round draws an index from the size of this table, so a new entry takes part without further
// changes. The use function dereferences the component that its make function added, so the two
// must be changed together.
const WorldRun::Kind WorldRun::kinds[] = {
    {MakeMap<UIAreaMapContainer>,
     [](WorldRun& run, SceneObject& window) {
         auto& map = *window.GetComponent<UIAreaMapContainer>();
         // One use in three adds another item, so a map that stays open for long collects many of
         // them.
         if (run.Any(3) == 0)
             map.AddMapItem(&run.Part(window.transform()).sceneObject().AddComponent<UIAreaMapItem>().sceneObject());
         // The map gets an id and not a reference. The creature behind it may be removed while the
         // map is still open.
         if (const Creature* creature = run.AnyCreature()) map.SetMoveEntity(creature->objectLookupID);
         map.SetMoveEntityShowFlag(run.Any(2) == 0);
         PointerEventData finger = run.Finger();
         map.OnPointerClick(finger);
     }},
    {MakeMap<UIMiniMapContainer>,
     [](WorldRun& run, SceneObject& window) {
         auto& map = *window.GetComponent<UIMiniMapContainer>();
         // The first number is 0 to 4, so a map that is used repeatedly soon gets a number that it
         // has had before.
         map.AddMapItem(run.Any(5), run.Any(3), {1, 2, 0});
         // The message goes through the dispatcher and is not aimed at this window, so other open
         // maps that listen can receive it as well.
         MsgDispatcher::SendMessage(GlobalEventType::EVT_AREAMAP_GET_TRANSFER_LIST, {Variant::List{1, 2}, 0});
         PointerEventData finger = run.Finger();
         map.OnPointerClick(finger);
     }},
    {[](WorldRun& run, SceneObject& window) {
         run.Part(window.transform(), "model").sceneObject().SetActive(false);
         SceneObject& view = SceneObject::Create("view", &window.transform());
         // The width is 0 or 64. About half of these views have no area to draw a creature into.
         RectTransform::Of(view).SetSizeDelta({float(run.Any(2) * 64), 64});
         view.AddComponent<RawImageRenderCreature>();
     },
     [](WorldRun& run, SceneObject& window) {
         // The argument includes inactive objects. Without it, the search would find nothing while
         // the window is hidden, and the dereference would fail.
         auto& view = *window.GetComponentInChildren<RawImageRenderCreature>(true);
         const int what = run.Any(5);
         if (what < 3) view.SetTarget(run.AnyHandle(), 1, 0, 0, 0, 0);
         // The handle is -1 or 0 here, neither of them taken from a creature.
         if (what == 3) view.SetTarget(run.Any(2) - 1, 1, 0, 0, 0, 0);
         // The assets are dropped while the view stays, so a later use can give a target to an
         // emptied view.
         if (what == 4) view.SelfDestoryAsset();
     }},
    {MakeList<ActiverBuffMinList>,
     [](WorldRun& run, SceneObject& window) {
         window.GetComponent<ActiverBuffMinList>()->SetTarget(run.AnyHandle(), nullptr);
     }},
    {MakeList<BuffItemShowList>,
     [](WorldRun& run, SceneObject& window) {
         // The list calls this callback in each frame in which it is empty. The callback hides the window.
         window.GetComponent<BuffItemShowList>()->SetTarget(run.AnyHandle(), [of = Ref(&window)](int, int, int) {
             // The test of the reference keeps a late call from touching a window that has been
             // destroyed.
             if (of) of->SetActive(false);
         });
     }},
    {MakeList<ScrollViewBuffList>,
     [](WorldRun& run, SceneObject& window) {
         window.GetComponent<ScrollViewBuffList>()->SetTarget(run.AnyHandle(), nullptr);
     }},
    {[](WorldRun& run, SceneObject& window) {
         window.AddComponent<UI3DWorldToUIPosition>([&](UI3DWorldToUIPosition& made) {
             made.nodePathName = "stand";
             made.target3DCamera = run.world.eye;
             made.snapOnce = false;
         });
     },
     [](WorldRun& run, SceneObject& window) {
         auto& over = *window.GetComponent<UI3DWorldToUIPosition>();
         // Nothing in this test clears the target when its creature is removed, so the component
         // may be left with a target that has gone.
         if (Creature* creature = run.AnyCreature()) over.target3DNode = creature->thisTransform();
     }},
    {[](WorldRun& run, SceneObject& window) {
         // The line is an object of its own, so that a click can destroy it while the window and
         // the chat box remain.
         SceneObject& line = SceneObject::Create("line", &window.transform());
         line.AddComponent<LinkImageText>([&](LinkImageText& text) {
             text.ImagePrefab = run.Part(window.transform()).GetComponent<UIImage>();
             // Destroys the text from within its own click handler, the hardest moment for the
             // component. Later uses of this window then find no line.
             text.onHRefClick = [of = Ref(&line)](const std::string&, const std::string&) {
                 if (of) Destroy(*of);
             };
         });
         SceneObject& chat = SceneObject::Create("chat", &window.transform());
         auto& box = chat.AddComponent<TextMeshProOspreyChatBox>();
         chat.AddComponent<TextMeshProGradient>();
         run.Part(window.transform())
             .sceneObject()
             .AddComponent<TextMeshProOspreyChatBoxLinkExtension>([&](auto& made) {
                 made.m_Target = &box;
                 made.m_LinkBackgroundPrefab = {&run.Part(window.transform()).sceneObject()};
             });
     },
     [](WorldRun& run, SceneObject& window) {
         // The first character takes three bytes in UTF-8, so positions counted in bytes and in
         // characters differ from the start.
         std::string text = "月 ";
         // Appends 0 to 3 tags, each either a link or a picture, so the text may also have no tag
         // at all.
         for (int i = run.Any(4); i > 0; --i) text += run.Any(2) ? "<a;b;red;b#0;/>" : "<quad size=9 btn=x txt=y />";
         // The line may have been destroyed by an earlier click. The chat box below has no such
         // handler and needs no test.
         if (auto* line = window.GetComponentInChildren<LinkImageText>(true)) {
             line->SetText(text);
             // This click may destroy the line, so it must stay the last use of the pointer.
             line->ClickAction(run.Finger());
         }
         window.GetComponentInChildren<TextMeshProOspreyChatBox>(true)->SetText(text);
     }},
    {[](WorldRun& run, SceneObject& window) {
         // All windows of this kind share one material, which lets Round find a forgotten
         // reference by a single count.
         window.GetComponent<UIImage>()->SetMaterial(run.glow.get());
         window.AddComponent<Custom_UIEffect_CommonCtrl>().AddChangeList({"_MainColor"});
         window.AddComponent<SetGraphicMaterialProperty>();
     },
     [](WorldRun& run, SceneObject& window) {
         auto& look = *window.GetComponent<SetGraphicMaterialProperty>();
         run.Any(2) ? look.SetKeyword("GLOW", run.Any(2) == 0) : look.SetMaterial("");
     }},
    {[](WorldRun& run, SceneObject& window) {
         auto& card = SceneObject::Create("card", &window.transform()).AddComponent<ScratchCard>();
         // Starts before the window has lived through a frame. The use function may then clear the
         // card or start it again at any time, also twice in a row.
         window.AddComponent<ScratchCardOspreyCompoment>([&](auto& made) { made.manager = &card; }).StartAuto();
     },
     [](WorldRun& run, SceneObject& window) {
         auto& card = *window.GetComponent<ScratchCardOspreyCompoment>();
         run.Any(2) ? card.Clear() : card.StartAuto();
     }},
    {[](WorldRun& run, SceneObject& window) {
         window.AddComponent<TouchEvent>([](TouchEvent& made) { made.doZoom = true; });
         window.AddComponent<SafeAreaAdapter>().adapterChildNodes = {&run.Part(window.transform())};
     },
     [](WorldRun& run, SceneObject& window) {
         PointerEventData finger = run.Finger();
         // This calls the component directly, so the test itself must leave out hidden windows,
         // which a finger could not touch.
         if (window.activeInHierarchy()) window.GetComponent<TouchEvent>()->OnPointerDown(finger);
         window.GetComponent<SafeAreaAdapter>()->Init(run.Any(2) == 0, run.Any(2) == 0, 0);
         MsgDispatcher::SendMessage(GlobalEventType::FIT_SCREEN_FOR_WINDOW);
     }},
    {[](WorldRun& run, SceneObject& window) {
         // The duration is 0, 0.1, 0.2 or 0.3 seconds, so an effect may have to end at once or
         // last about six frames. NewEffect is static: the use function below names no window.
         window.AddComponent<EXPGetEffect>([&](EXPGetEffect& made) {
             made.effectPrefab = made.toTarget = &run.Part(window.transform());
             made.duration = 0.1f * float(run.Any(4));
         });
     },
     [](WorldRun& run, SceneObject& window) { EXPGetEffect::NewEffect({32, 0, 36}, true); }},
};

// Of twelve equally likely values, two open a window, three change the world, one toggles, one
// destroys and five use a window. Opening is twice as likely as destroying, so the number of
// windows grows towards its limit of 20. At that limit, 0 and 1 fall through to ChangeWorld.
void WorldRun::Round(int steps) {
    canvas = &SceneObject::Create("Canvas").AddComponent<Canvas>();
    canvas->sceneObject().SetTag("UI_Camera");
    canvas->sceneObject().AddComponent<Camera>();
    // The references are not tested in the loop, because a window is destroyed only there and
    // leaves this list in the same step. The callbacks in kinds merely hide a window or destroy
    // one of its children.
    std::vector<std::pair<const Kind*, Ref<SceneObject>>> open;
    for (int step = 0; step < steps; ++step) {
        const int what = Any(12);
        if (what < 2 && open.size() < 20) {
            const Kind& kind = kinds[Any(int(std::size(kinds)))];
            SceneObject& window = Part(canvas->transform(), "window").sceneObject();
            kind.make(*this, window);
            open.emplace_back(&kind, &window);
        } else if (what < 5) {
            ChangeWorld();
        } else if (!open.empty()) {
            const size_t which = size_t(Any(int(open.size())));
            // Copies the entry, so that both names stay valid when the entry is erased.
            const auto [kind, window] = open[which];
            if (what == 5) window->SetActive(!window->activeSelf());
            // Tries both the deferred and the immediate way. The entry is erased below in either
            // case, so a window that waits for its destruction is not used again.
            if (what == 6) Any(2) ? Destroy(*window) : DestroyImmediate(*window);
            if (what > 6) kind->use(*this, *window);
            if (what == 6) open.erase(open.begin() + std::ptrdiff_t(which));
        }
        // Only about one step in three is followed by a frame. A window can therefore be opened,
        // used and destroyed before its first frame, and its creature can vanish in between.
        if (Any(3) == 0) world.world.Frame(0.05f);
    }
    for (const auto& [kind, window] : open) Destroy(*window);
    // The exchange leaves an empty list for the next round, while the loop runs over the old one.
    for (const Ref<Creature>& creature : std::exchange(creatures, {}))
        if (creature) world.world.Remove(*creature);
    // Deferred destruction needs frames to finish. Without them, the counts below would still
    // include closed windows.
    for (int i = 0; i < 5; ++i) world.world.Frame(0.05f);
    EXPECT_EQ(canvas->transform().childCount(), 0);
    EXPECT_EQ(glow->strongCount(), 1);
    // The canvas carries a camera, so it must be gone before the test counts cameras.
    Destroy(canvas->sceneObject());
    for (int i = 0; i < 30; ++i) world.world.Frame(0.05f);  // Image effects keep their textures for a while.
}

// Compares the third round with the second. The totals need not be zero, since pools keep objects,
// but they must no longer grow: one object lost per round would make them differ.
TEST_F(WorldRun, NothingIsLeakedAfterRandomWindowUse) {
    // The first round fills the pools; pooled creatures keep the modules that they once needed.
    size_t objects = 0, cameras = 0, runners = 0;
    int textures = 0;
    for (int round = 0; round < 3; ++round) {
        Round(1500);
        const size_t objectsNow = world.world.objectCount(), camerasNow = SceneObject::FindComponents<Camera>().size();
        if (round == 2) {
            EXPECT_EQ(objectsNow, objects);
            EXPECT_EQ(camerasNow, cameras);
            EXPECT_EQ(UITransitionRunner::pool().size(), runners);
            EXPECT_EQ(world.device.alive, textures);
        }
        objects = objectsNow;
        cameras = camerasNow;
        runners = UITransitionRunner::pool().size();
        textures = world.device.alive;
    }
    // Cameras may survive in pools, but one that still had a target would keep its texture alive.
    for (const Camera* camera : SceneObject::FindComponents<Camera>()) EXPECT_FALSE(camera->targetTexture());
    EXPECT_TRUE(Tweens::Matching().empty());
    EXPECT_EQ(icon->strongCount(), 1);
    // There are neither pictures nor scripts in this test.
    const char* const expected[] = {"unable to load icon", "the name of buff"};
    std::vector<std::string> complaints = world.world.TakeComplaints();
    // Drops just the complaints that begin with an expected text. Any other complaint fails the
    // test, so extend the list only for something that the test's own lack of data causes.
    std::erase_if(complaints, [&](const std::string& line) {
        return std::any_of(std::begin(expected), std::end(expected),
                           [&](auto start) { return line.starts_with(start); });
    });
    EXPECT_THAT(complaints, testing::IsEmpty());
}

}  // namespace
}  // namespace client
