// Transitions of windows: lists, grids and panels by curves, windows by tweens, and a list that closes its gaps.
#include "client/ui/UITypes.h"
#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "client/ui/transitions/tweens/SequenceTween.h"
#include "client/ui/transitions/tweens/UITweenTransition.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Shows six booths whose children move by curves, a window that moves by tweens and a row of
// tasks. The table of booths drives MakeBooth, which builds a layout group, fills it with coloured
// cells and attaches a curve transition. Build then gathers these transitions into one list
// manager. A frame callback sends the manager and the window back and forth every 2.4 seconds and
// switches one task on or off each time. UI types must be registered before any of these
// components is added.
constexpr Color colors[] = {Skin::jade, Skin::gold, Skin::rose, {0.5f, 0.62f, 0.9f, 1}};

struct Booth {
    const char* name;
    TransitionType type;
    int children;
    Vec2 size;                    // size of each child
    std::vector<Vec2> fromAndTo;  // start and end value of each curve
};
// The number and order of the curves depend on the type: some take two, others three. A new row
// needs its curves in the order its transition expects.
const Booth booths[] = {
    {"cells slide in", TransitionType::VerticalLayoutGroupUDLR, 5, {240, 26}, {{0, 1}, {0, 1}}},
    {"a grid grows", TransitionType::GridLayoutGroupCellSize, 12, {52, 44}, {{0.2f, 1}, {0.2f, 1}, {0, 1}}},
    {"a column opens", TransitionType::VerticalLayoutGroupSpace, 5, {240, 26}, {{0, 1}, {0.2f, 1}}},
    {"a row opens", TransitionType::HorizontalLayoutGroupSpace, 5, {42, 120}, {{0, 1}, {0.2f, 1}}},
    {"children grow", TransitionType::ChildrenLocalScaler, 5, {42, 120}, {{0.3f, 1}, {0, 1}, {1, 1}}},
    {"a panel comes in", TransitionType::FadeAndTranslation, 5, {240, 26}, {{0, 1}, {-0.4f, 0}, {0, 0}}},
};

LayoutGroup& MakeGroup(SceneObject& box, const Booth& booth) {
    // The return type is written out because a lambda with a deduced one would return a copy of
    // the group instead of a reference.
    auto line = [&](LineLayoutGroup& group) -> LayoutGroup& {
        group.childControlWidth = group.childControlHeight = false;
        group.spacing = 6;
        return group;
    };
    // The grid is picked by type, as its cells of 52 by 44 would pass for a column in the test of
    // shape below.
    if (booth.type == TransitionType::GridLayoutGroupCellSize) {
        auto& grid = box.AddComponent<GridLayoutGroup>();
        grid.cellSize = booth.size;
        grid.spacing = {8, 8};
        return grid;
    }
    // Children taller than wide stand side by side, such as 42 by 120. Wide ones, such as 240 by
    // 26, are stacked.
    if (booth.size.x < booth.size.y) return line(box.AddComponent<HorizontalLayoutGroup>());
    return line(box.AddComponent<VerticalLayoutGroup>());
}

void MakeBooth(Transform& stage, const Rect& place, const Booth& booth) {
    Transform& panel = Panel(stage, place, booth.name);
    SceneObject& box = Box(panel, {18, 52, place.width - 36, place.height - 66}, Color::clear, nullptr).sceneObject();
    MakeGroup(box, booth);
    for (int i = 0; i < booth.children; ++i) {
        UIImage& child = Box(box.transform(), {0, 0, booth.size.x, booth.size.y}, Color::clear, nullptr);
        child.sceneObject().AddComponent<ListCell>();
        // The colour sits in an inner box that fills the cell, so it follows when the cell is
        // resized. Colours repeat after four: the fifth child is jade again.
        Box(child.transform(), {0, 0, booth.size.x, booth.size.y}, colors[size_t(i) % std::size(colors)])
            .rectTransform()
            .Fill();
    }
    auto config = MakeAsset<UICurveTransitionConfig_UDLR>();
    config->transitionType = booth.type;
    config->enableHorizontal = true;
    config->direction = 1;
    config->offset = -160;
    // Each pair becomes one curve over the time 0 to 1, in the order of the table. The pair {-0.4,
    // 0} rises from -0.4 to 0.
    for (const Vec2& curve : booth.fromAndTo)
        config->animationCurves.push_back(AnimationCurve::EaseInOut(0, curve.x, 1, curve.y));
    box.AddComponent<UITransitionBriskBehaviour>([&](UITransitionBriskBehaviour& made) {
        made.config = config;
        made.duration = 1.4f;
        // The box's own place in the panel, {18, 52}, with y counted upwards. Moving the box means
        // changing both.
        made.anchoredPosition = {18, -52, 0};
    });
}

// A window that comes from the left while it grows, and leaves to the right.
UITransition& MakeWindow(Transform& stage) {
    Transform& window = Panel(stage, {24, 444, 440, 132}, "A window by tweens");
    Words(window, {18, 56, 400, 60}, "It fades and grows while it comes,\nand leaves to the right.", 15, Skin::mist);
    // Makes a config of its own for each tween, all with the same ease and length, so that editing
    // one leaves the others alone.
    auto move = [](eTweenType kind, const Vec3& value, float delay = 0) {
        auto config = MakeAsset<UITweenTransitionConfig>();
        config->TweenType = kind;
        config->TweenEase = Ease::OutCubic;
        config->TweenDuration = 0.7f;
        config->TweenValue = value;
        return UITweenTransitionData{config, delay};
    };
    return window.sceneObject().AddComponent<UITweenTransition>([&](UITweenTransition& made) {
        made.m_DataEntry = {move(eTweenType::eMove, {-0.4f, 0, 0}), move(eTweenType::eFadeGroup, {}),
                            move(eTweenType::eScale, Vec3::one * 0.7f)};
        // The fade starts 0.1 late and so ends at 0.8, shortly after the movement is done at 0.7.
        made.m_DataExit = {move(eTweenType::eMove, {0.4f, 0, 0}), move(eTweenType::eFadeGroup, {}, 0.1f)};
    });
}

std::vector<SceneObject*> MakeTasks(Transform& stage) {
    Transform& panel = Panel(stage, {488, 444, 448, 132}, "Tasks close their gaps");
    SceneObject& column = Box(panel, {18, 50, 412, 76}, Color::clear, nullptr).sceneObject();
    // While the column is inactive, the components added below do not start. It is switched on
    // once LookupList is complete, so the controller wakes with every task known.
    column.SetActive(false);
    std::vector<SceneObject*> tasks;
    for (size_t i = 0; i < 4; ++i) {
        UIImage& task = Box(column.transform(), {float(i) * 102, 8, 96, 56}, colors[i]);
        Words(task.transform(), {0, 0, 96, 56}, fmt::format("Task {}", i + 1), 15, Skin::ink, TextAnchor::MiddleCenter);
        task.sceneObject().AddComponent<SequenceTween>([](SequenceTween& made) {
            made.EnableTweenType = eTweenType::eMove;
            made.IsEnableApha = true;
            made.AphaDuration = 0.6f;
        });
        tasks.push_back(&task.sceneObject());
    }
    column.AddComponent<SequenceTweenController>([&](SequenceTweenController& made) {
        for (SceneObject* task : tasks) made.LookupList.emplace_back(task->GetComponent<SequenceTween>());
        made.FixedAniPos = {360, -90};
    });
    column.SetActive(true);
    return tasks;
}

void Build() {
    RegisterUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    UIImage& wall = Box(screen, {}, {0.2f, 0.26f, 0.36f, 1}, nullptr);
    wall.rectTransform().Fill();
    RectTransform& stage = SceneObject::Create("Stage", &screen).AddComponent<RectTransform>();
    stage.SetSizeDelta({960, 600});
    // Three booths to a row: index 4 falls in column 1 of row 1, at x 332 and y 228.
    for (size_t i = 0; i < std::size(booths); ++i)
        MakeBooth(stage, {24 + float(i % 3) * 308, 16 + float(i / 3) * 212, 296, 204}, booths[i]);
    // Has to come after the booths are built, since the search below finds what exists at that
    // moment.
    auto& all = stage.sceneObject().AddComponent<UITransitionBriskListManager>();
    for (auto* each : stage.sceneObject().GetComponentsInChildren<UITransitionBriskBehaviour>())
        all.transitionList.emplace_back(each);
    UITransition& window = MakeWindow(stage);
    window.EntryTransition();
    // Plays all transitions forwards and backwards in turn. Each time the windows and lists leave, another task is
    // removed.
    EachFrame(stage.sceneObject(), [&, tasks = MakeTasks(stage), turn = 0](float time) mutable {
        // Lets one step through at each multiple of 2.4, which leaves the curves of 1.4 time to
        // finish.
        if (time < float(turn + 1) * 2.4f) return;
        const bool leaves = ++turn % 2 == 1;
        all.PlayUITransition(leaves ? UITransitionBriskListManager::reversed : 0);
        leaves ? window.ExitTransition() : window.EntryTransition();
        // Turn 1 hides task 0, and turns 3, 5 and 7 hide tasks 1, 2 and 3. The turns between
        // switch on the next task in line, which is still showing, so nothing returns until turn 8
        // brings back task 0. From then on a task returns just before it is hidden again.
        SceneObject& task = *tasks[size_t(turn / 2) % tasks.size()];
        task.SetActive(!leaves);
    });
}

}  // namespace

void AddTransitionsScene() {
    SampleScenes::Add("transitions",
                      "Lists, grids, panels and windows that come and go, and tasks that close their gaps", Build);
}

}  // namespace sample
