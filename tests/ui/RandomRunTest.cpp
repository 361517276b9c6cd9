// Windows with moving parts, opened, used and closed in random order: nothing of them may be left.
#include "client/effects/EffectTypes.h"
#include "client/gui/GUITypes.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/gui/controls/CSGUIEllipseList.h"
#include "client/gui/controls/CSGUIPointLineMap.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/CSGUISampleBurnBlender.h"
#include "client/ui/controls/CSGUITreeLineMap.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "client/ui/transitions/tweens/SequenceTween.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "engine/math/Random.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct RandomRun : testing::Test {
    TestScreen screen;
    Random chance{22};
    std::vector<Strong<UICurveTransitionConfig_UDLR>> configs;

    RandomRun() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterUITypes();
        RegisterEffectTypes();
        RegisterGUITypes();
        UITransitionRunner::pool().clear();
        for (int type = 0; type <= 8; ++type) {
            configs.push_back(MakeAsset<UICurveTransitionConfig_UDLR>());
            configs.back()->transitionType = TransitionType(type);
            configs.back()->animationCurves.assign(3, AnimationCurve::Linear(0, 0, 1, 1));
        }
    }
    ~RandomRun() { MsgDispatcher::Instance().OnDestroy(); }

    int Any(int count) { return chance.Range(0, count); }
    UICurveTransitionConfig_UDLR* AnyConfig() { return configs[size_t(Any(9))].get(); }
    SceneObject& Part(Transform& parent) {
        return screen.Add<UIImage>("part", {float(Any(300)), 0, 40, 40}, &parent).sceneObject();
    }

    // ---- kinds of windows, and how they are used

    struct Kind {
        void (*make)(RandomRun& run, SceneObject& window);
        void (*use)(RandomRun& run, SceneObject& window);
    };
    static const Kind kinds[];
};

const RandomRun::Kind RandomRun::kinds[] = {
    {[](RandomRun& run, SceneObject& window) {
         run.Any(2) ? void(window.AddComponent<VerticalLayoutGroup>()) : void(window.AddComponent<GridLayoutGroup>());
         for (int i = run.Any(4); i > 0; --i) run.Part(window.transform()).AddComponent<ListCell>();
         window.AddComponent<UITransitionBriskBehaviour>([&](auto& made) { made.config = run.AnyConfig(); });
         window.AddComponent<UITransitionBriskListManager>().transitionList = {
             window.GetComponent<UITransitionBriskBehaviour>()};
     },
     [](RandomRun& run, SceneObject& window) {
         auto& play = *window.GetComponent<UITransitionBriskBehaviour>();
         const int what = run.Any(6);
         if (what == 0) play.SetConfig(run.AnyConfig());
         if (what == 1) play.SetNormalizedTime(run.chance.Value());
         if (what == 2) play.manualMode = false;
         if (what == 3) run.Part(window.transform());
         if (what == 4 && window.transform().childCount() > 0) Destroy(window.transform().Child(0).sceneObject());
         if (what == 5) window.GetComponent<UITransitionBriskListManager>()->PlayUITransition(run.Any(2));
     }},
    {[](RandomRun& run, SceneObject& window) {
         window.AddComponent<TweenUITransition>([&](TweenUITransition& made) {
             made.EntryTweenType = eTweenType(1 << run.Any(6));
             made.ExitTweenType = eTweenType(1 << run.Any(6));
         });
     },
     [](RandomRun& run, SceneObject& window) {
         auto& play = *window.GetComponent<TweenUITransition>();
         run.Any(2) ? play.EntryTransition() : play.ExitTransition();
     }},
    {[](RandomRun& run, SceneObject& window) {
         std::vector<Ref<SequenceTween>> items;
         for (int i = 0; i < 4; ++i)
             items.emplace_back(&run.Part(window.transform()).AddComponent<SequenceTween>([](SequenceTween& made) {
                 made.EnableTweenType = eTweenType::eMove;
             }));
         window.AddComponent<SequenceTweenController>([&](auto& made) { made.LookupList = items; });
     },
     [](RandomRun& run, SceneObject& window) {
         SceneObject& item = window.transform().Child(run.Any(4)).sceneObject();
         item.SetActive(!item.activeSelf());
     }},
    {[](RandomRun& run, SceneObject& window) {
         window.AddComponent<CSGUICoolDown>([&](auto& made) { made.coolDownImage = window.GetComponent<UIImage>(); });
     },
     [](RandomRun& run, SceneObject& window) {
         window.GetComponent<CSGUICoolDown>()->SetCoolDown(run.chance.Value(), run.chance.Value());
     }},
    {[](RandomRun& run, SceneObject& window) {
         window.AddComponent<CSGUIEllipseList>([&](CSGUIEllipseList& made) {
             made.m_Prefab = &run.Part(window.transform());
             made.m_FrontParentNode = &RectTransform::Of(run.Part(window.transform()));
             made.m_BackParentNode = &RectTransform::Of(run.Part(window.transform()));
         });
     },
     [](RandomRun& run, SceneObject& window) {
         auto& list = *window.GetComponent<CSGUIEllipseList>();
         list.m_CreateCount = run.Any(5);
         list.IntializeEditor();
         list.ScrollToIndex(run.Any(5));
     }},
    {[](RandomRun& run, SceneObject& window) {
         window.AddComponent<CSGUIPointLineMap>([&](CSGUIPointLineMap& made) {
             made.Context = &window.transform();
             made.Point = &run.Part(window.transform());
             made.Line = &run.Part(window.transform());
             made.isCoroutine = run.Any(2) == 0;
         });
     },
     [](RandomRun& run, SceneObject& window) {
         auto& map = *window.GetComponent<CSGUIPointLineMap>();
         map.SetPointData(DataPropList(size_t(run.Any(30)), std::make_shared<DataProp>()), run.Any(30));
         map.SetHL(run.Any(30));
     }},
    {[](RandomRun& run, SceneObject& window) {
         auto& map = window.AddComponent<CSGUITreeLineMap>();
         map.pointPrefab = &run.Part(window.transform());
         map.pointRoot = &window.transform();
         SceneObject& root = run.Part(window.transform());
         root.AddComponent<CSGUITreeNode>();
         map.tailNodes = {&run.Part(root.transform()).AddComponent<CSGUITreeNode>()};
     },
     [](RandomRun& run, SceneObject& window) {
         auto& map = *window.GetComponent<CSGUITreeLineMap>();
         map.CreateAllLightPoints();
         map.StartPointAnim(0, 0, run.Any(3));
     }},
    {[](RandomRun& run, SceneObject& window) {
         window.AddComponent<CSGUISampleBurnBlender>([&](CSGUISampleBurnBlender& made) {
             made.Material = MakeAsset<Material>(nullptr);
             made.FontCamera = &SceneObject::Create("front", &window.transform()).AddComponent<Camera>();
             made.BackCamera = &SceneObject::Create("back", &window.transform()).AddComponent<Camera>();
             made.OutputImage = &SceneObject::Create("output", &window.transform()).AddComponent<RawImage>();
         });
     },
     [](RandomRun& run, SceneObject&) { MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend); }},
    {[](RandomRun& run, SceneObject& window) { window.AddComponent<CircleRoulette2023>(); },
     [](RandomRun& run, SceneObject& window) {
         window.GetComponent<CircleRoulette2023>()->SetAngle(float(run.Any(360)));
     }},
};

TEST_F(RandomRun, WindowsLeaveNothingBehind) {
    std::vector<std::pair<const Kind*, Ref<SceneObject>>> open;
    const size_t objects = screen.world.objectCount();
    for (int step = 0; step < 1500; ++step) {
        const int what = Any(10);
        if (what < 2 && open.size() < 20) {
            const Kind& kind = kinds[Any(int(std::size(kinds)))];
            SceneObject& window = Part(screen.canvas->transform());
            kind.make(*this, window);
            open.emplace_back(&kind, &window);
        } else if (!open.empty()) {
            const size_t which = size_t(Any(int(open.size())));
            const auto [kind, window] = open[which];
            if (what == 2) window->SetActive(!window->activeSelf());
            if (what == 3) Any(2) ? Destroy(*window) : DestroyImmediate(*window);
            if (what > 3) kind->use(*this, *window);
            if (what == 3) open.erase(open.begin() + std::ptrdiff_t(which));
        }
        if (Any(3) == 0) screen.world.Frame(0.05f);
    }
    for (const auto& [kind, window] : open) Destroy(*window);
    screen.world.Frame(0.05f);
    screen.world.Frame(0.05f);
    EXPECT_EQ(screen.world.objectCount(), objects);
    EXPECT_TRUE(Tweens::Matching().empty());
    for (const auto& config : configs) EXPECT_EQ(config->strongCount(), 1) << int(config->transitionType);
    std::erase_if(screen.world.complaints, [](const std::string& line) { return line.starts_with("Expected "); });
    EXPECT_THAT(screen.world.TakeComplaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace client
