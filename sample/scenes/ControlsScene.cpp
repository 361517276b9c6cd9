// The game's own controls at work: cool-downs, a boss with layers of health, cards on an ellipse, a wheel of prizes, a
// tree of talents and a path of stages.
#include "client/gui/GUITypes.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/gui/controls/CSGUIEllipseList.h"
#include "client/gui/controls/CSGUIPointLineMap.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/controls/CircleRoulette.h"
#include "client/gui/widgets/CSGUIMultiProgressbar.h"
#include "client/tables/Language.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/CSGUITreeLineMap.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

constexpr Color colors[] = {Skin::jade, Skin::gold, Skin::rose, {0.5f, 0.62f, 0.9f, 1}, {0.7f, 0.55f, 0.85f, 1}};
constexpr Color night = Skin::ink;

// A sprite of one colour, for controls that change sprites.
Strong<Sprite> Plain(const Color& color) {
    Image image(8, 8);
    // Counts through the 64 pixels row by row: i = 10 is x 2, y 1.
    for (int i = 0; i < 64; ++i) image.Set(i % 8, i / 8, color);
    return Sprite::Make(Texture::From(image, false).get(), {0, 0, 8, 8});
}

// Creates an image whose place is measured from the middle of its parent.
UIImage& Centered(Transform& parent, const Vec2& place, const Vec2& size, const Color& color,
                  Sprite* sprite = &Skin::disc()) {
    UIImage& image = Box(parent, {0, 0, size.x, size.y}, color, sprite);
    RectTransform& rect = image.rectTransform();
    // With anchors and pivot in the middle, the anchored position is the distance between the two
    // centres, and positive y goes up, unlike the rectangles given to Box.
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchoredPosition(place);
    return image;
}

// ---- skills: a press starts the cool-down, and so does a timer

void MakeSkills(Transform& panel) {
    Language::Init();
    Language::langData()["cooldown_backward_sec"] = "{0:F0}";  // the text comes from scripts in the game
    for (int i = 0; i < 4; ++i) {
        UIImage& icon = Box(panel, {20 + float(i) * 66, 76, 60, 60}, colors[i], &Skin::disc());
        UIImage& shade = Box(icon.transform(), {0, 0, 60, 60}, night.withAlpha(0.75f), &Skin::disc());
        shade.SetImageType(ImageType::Filled);
        shade.SetFillOrigin(2);
        // Shade and words lie over the icon and would otherwise catch the presses meant for its
        // button.
        shade.raycastTarget = false;
        TextMeshGraphic& words = RichWords(icon.transform(), {0, 0, 60, 60}, "", 22);
        words.SetAlignment(TextAnchor::MiddleCenter);
        words.raycastTarget = false;
        auto& coolDown = icon.sceneObject().AddComponent<CSGUICoolDown>([&](CSGUICoolDown& made) {
            made.coolDownImage = &shade;
            made.coolDownText = &words;
            made.coolDownTextStyle = CoolDownTextStyle::Backward;
        });
        auto start = [&coolDown, i] {
            // Lasts 2, 5, 8 or 11 seconds. The check keeps a press or the timer from starting a
            // cool-down again while it runs.
            if (!coolDown.IsCoolingDown()) coolDown.SetCoolDown(float(2 + 3 * i));
        };
        icon.sceneObject().AddComponent<Button>().onClick.Add(start);
        // The timer repeats every 4, 7, 10 or 13 seconds, two more than the cool-down takes, so
        // each skill is ready for a moment in between. It has its own copy of `start`, because the
        // local one ends with the loop body.
        EachFrame(icon.sceneObject(), [start, i, next = 0.2f](float time) mutable {
            if (time < next) return;
            next = time + float(4 + 3 * i);
            start();
        });
    }
    Words(panel, {20, 160, 260, 60}, "Press one: it counts down in words,\nand jumps when it is ready.", 14,
          Skin::mist);
}

// ---- a boss: five health bars of 1000 each

CSGUIProgressbarMultiLayer& MakeLayer(Transform& panel, const Rect& place, Sprite& look) {
    Transform& layer = Box(panel, place, Color::clear, nullptr).transform();
    auto fill = [&](Sprite* sprite) -> UIImage& {
        UIImage& image = Box(layer, {}, Color::white, sprite);
        image.rectTransform().Fill();
        image.SetImageType(ImageType::Filled);
        image.SetFillMethod(FillMethod::Horizontal);
        return image;
    };
    // The slow bar's image is created before the quick one's, and later siblings are drawn on top,
    // so the pale strip shows just where the quick bar has already gone.
    auto& slow = SceneObject::Create("Slow", &layer).AddComponent<CSGUIProgressbar>();
    slow.Speed = 0.6f;
    slow.progressImage = &fill(Plain(Skin::paper).get());
    return layer.sceneObject().AddComponent<CSGUIProgressbarMultiLayer>([&](CSGUIProgressbarMultiLayer& made) {
        made.Speed = 3;
        made.progressImage = &fill(&look);
        made.SubLayerCSGUIProgressbar = &slow;
        made.m_SubProgressbarDelay = 0.3f;
    });
}

void MakeBoss(Transform& panel) {
    const Rect place{20, 84, 260, 24};
    Box(panel, place, Skin::well, nullptr);
    // Created before the two layers so that it lies beneath them and can show through where the
    // front one is empty.
    UIImage& below = Box(panel, place, Color::white, nullptr);
    // Static, so the sprites stay alive after this function while the bars use them.
    static const Strong<Sprite> looks[] = {Plain(Skin::rose), Plain(Skin::gold)};
    // Two layer bars are enough for five layers, as the control gets the layer's number with each
    // change.
    auto& bar = panel.sceneObject().AddComponent<CSGUIMultiProgressbar>([&](CSGUIMultiProgressbar& made) {
        made.hpLayerBar1 = &MakeLayer(panel, place, *looks[0]);
        made.hpLayerBar2 = &MakeLayer(panel, place, *looks[1]);
        made.hpBar1 = &made.hpLayerBar1->sceneObject();
        made.hpBar2 = &made.hpLayerBar2->sceneObject();
        made.hpBar1_image = made.hpLayerBar1->progressImage;
        made.hpBar2_image = made.hpLayerBar2->progressImage;
        made.backBar = &below.sceneObject();
        made.backBarImage = &below;
    });
    Text& words = Words(panel, {20, 120, 260, 24}, "", 15, Skin::paper, TextAnchor::MiddleRight);
    EachFrame(panel.sceneObject(), [&bar, &words, health = 5000, next = 0.3f](float time) mutable {
        if (time < next) return;
        next = time + 0.8f;
        // Layers count from 1 at full health. 4730 gives 5 - 4729 / 1000 = 1 and a bar of 0.73.
        // The -1 makes exactly 4000 the full layer 2 instead of an empty layer 1, and `max` keeps
        // 0 health in layer 5.
        const int layer = 5 - std::max(health - 1, 0) / 1000;
        bar.Animate(layer, 5, float(health - (5 - layer) * 1000) / 1000, true);
        words.SetText(fmt::format("{} of 5000, layer {}", health, layer));
        // Stops at 0 instead of going below it, shows that for one step and then starts again at
        // 5000.
        health = health == 0 ? 5000 : std::max(health - 270, 0);
    });
}

// ---- cards on an ellipse

void MakeCards(Transform& panel) {
    // An invisible area that receives the drags by which the player turns the ellipse.
    UIImage& field = Box(panel, {10, 50, 280, 210}, Color::white.withAlpha(0), nullptr);
    // Makes an empty node in the middle of the field. The back node is requested first and so is
    // drawn behind the front node; cards change between the two as they go round.
    auto side = [&] { return &Centered(field.transform(), {}, {}, Color::clear, nullptr).rectTransform(); };
    UIImage& card = Centered(field.transform(), {}, {76, 100}, Skin::slate, &Skin::round());
    // Cards let the pointer through, so a drag that begins on a card still reaches the field.
    card.raycastTarget = false;
    card.sceneObject().SetActive(false);
    auto& list = field.sceneObject().AddComponent<CSGUIEllipseList>([&](CSGUIEllipseList& made) {
        made.m_Prefab = &card.sceneObject();
        made.m_BackParentNode = side();
        made.m_FrontParentNode = side();
        made.m_Width = 95;
        made.m_Height = 34;
        made.m_CreateCount = 5;
        made.m_TouchSpeed = 4;
        made.m_ReparentBaseLine = -0.5f;
    });
    // Creates the cards from the template, so it has to come before GetItemByIndex. Cards count
    // from 1, while `colors` counts from 0.
    list.IntializeEditor();
    for (int i = 1; i <= 5; ++i) {
        SceneObject& made = *list.GetItemByIndex(i);
        made.GetComponent<UIImage>()->SetColor(colors[i - 1]);
        Words(made.transform(), {0, 0, 76, 100}, std::to_string(i), 34, night, TextAnchor::MiddleCenter).raycastTarget =
            false;
    }
    EachFrame(field.sceneObject(), [&list, turn = 0](float time) mutable {
        // One turn is due every 1.6 s. It is counted even while the player is dragging, but then
        // the list is left alone.
        if (time < float(turn + 1) * 1.6f) return;
        ++turn;
        // Steps of two visit all five cards: turns 1 to 5 go to 3, 5, 2, 4 and 1.
        if (!list.GetNowTouchData()) list.ScrollToIndex(turn * 2 % 5 + 1);
    });
}

// ---- a wheel of prizes

void MakeWheel(Transform& panel) {
    UIImage& disc = Centered(panel, {0, -18}, {190, 190}, Skin::well);
    auto& wheel = disc.sceneObject().AddComponent<CircleRoulette>();
    // 95 is half of the disc's 190, so a slot reaches from the hub to the rim, with its prize near
    // the outer end.
    UIImage& slot = Centered(panel, {}, {46, 95}, Color::clear, nullptr);
    UIImage& prize = Box(slot.transform(), {7, 4, 32, 32}, Skin::gold, &Skin::disc());
    slot.sceneObject().SetActive(false);
    wheel.ParentRoot = &disc.transform();
    wheel.ChildPrefab = &slot.sceneObject();
    wheel.GenChildCount = 8;
    wheel.IsClockWise = true;
    wheel.Rolltime = 1;
    wheel.RollSpeed = 9;
    wheel.RealRollSpeed = 4;
    wheel.RollNeedInit = false;
    // The name is how the loop below finds the prize in each copy of the slot, so it must be set
    // before RunCircle makes the copies.
    prize.sceneObject().SetName("Prize");
    // Builds the eight slots and must run before their children are coloured.
    wheel.RunCircle();
    for (int i = 0; i < 8; ++i)
        wheel.m_RouleetGroup->transform().Child(i).Find("Prize")->GetComponent<UIImage>()->SetColor(
            colors[size_t(i) % std::size(colors)]);
    UIImage& pointer = Centered(wheel.m_Pointer->transform(), {0, 26}, {8, 62}, Skin::paper, &Skin::round());
    pointer.raycastTarget = false;
    Centered(disc.transform(), {}, {30, 30}, Skin::paper);
    EachFrame(disc.sceneObject(), [&wheel, next = 0.2f, number = 3](float time) mutable {
        // As long as the wheel turns, the next spin is pushed to a second from now, which leaves a
        // pause of one second after it stops.
        if (wheel.isTurning()) next = time + 1;
        if (time < next) return;
        // Walks through all eight prizes in steps of three. From 3 it goes to 6, then 9, which is
        // passed on as 1, then 4, 7, 10 as 2, 5, 8 and back to 3.
        number = number % 8 + 3;
        wheel.SetAwardIndex(number > 8 ? number - 8 : number);
    });
}

// ---- a tree of talents

void MakeTree(Transform& panel) {
    // Makes a node as a child of the one above, at a distance measured from it, so the hierarchy
    // of objects is the tree itself.
    auto node = [](Transform& above, int level, const Vec2& place) -> CSGUITreeNode& {
        SceneObject& made = Centered(above, place, {}, Color::clear, nullptr).sceneObject();
        made.SetName(fmt::format("node{}", level));
        Centered(made.transform(), {}, {30, 30}, level == 1 ? Skin::gold : Skin::jade);
        return made.AddComponent<CSGUITreeNode>([&](CSGUITreeNode& self) { self.level = level; });
    };
    CSGUITreeNode& root = node(panel, 1, {0, 66});
    CSGUITreeNode& trunk = node(root.transform(), 2, {0, -74});
    static const Strong<Sprite> looks[] = {Plain(Skin::line), Plain(Skin::gold)};
    auto& map = panel.sceneObject().AddComponent<CSGUITreeLineMap>([&](CSGUITreeLineMap& made) {
        // Lists just the ends of the three branches: two of them at level 4 and the middle one at
        // level 3. The nodes between are reached through their parents, being nested in the calls.
        made.tailNodes = {&node(node(trunk.transform(), 3, {-96, 0}).transform(), 4, {0, -74}),
                          &node(node(trunk.transform(), 3, {96, 0}).transform(), 4, {0, -74}),
                          &node(trunk.transform(), 3, {0, -74})};
        made.linePrefab = &Centered(panel, {}, {}, Color::white, nullptr).sceneObject();
        made.pointPrefab = &Centered(panel, {}, {12, 12}, Skin::paper).sceneObject();
        // Line and point are templates that get copied, so the originals are hidden.
        made.linePrefab->SetActive(false);
        made.pointPrefab->SetActive(false);
        made.pointRoot = &panel;
        made.normalSprite = looks[0];
        made.hlSprite = looks[1];
        made.lineWidth = 5;
        made.maxDegree = 3;
        made.maxLevel = 3;
        made.pointMaxCount = 3;
    });
    // The lines have to exist before one branch can be highlighted, and the points of light before
    // their animations start.
    map.DrawAllLine();
    map.SetLineHL(&map.tailNodes[0]->sceneObject(), 3, false);
    map.CreateAllLightPoints();
    // Starts three animations, as many as `pointMaxCount` allows for.
    for (int i = 0; i < 3; ++i) map.StartPointAnim(i, i, 0);
}

// ---- a map of stages, and buttons that choose one

void MakeStages(Transform& panel) {
    static const Strong<Sprite> reached = Plain(Skin::jade), open = Plain(Skin::line);
    // A box of 1 by 1 serves as the origin of the map: the stages' coordinates are relative to it.
    UIImage& paper = Box(panel, {30, 70, 1, 1}, Color::clear, nullptr);
    auto& map = panel.sceneObject().AddComponent<CSGUIPointLineMap>([&](CSGUIPointLineMap& made) {
        made.Context = &paper.transform();
        made.Point = &Centered(panel, {}, {24, 24}, Color::white, nullptr).sceneObject();
        made.Line = &Centered(panel, {}, {6, 10}, Color::white, nullptr).sceneObject();
        made.Point->SetActive(false);
        made.Line->SetActive(false);
        made.ActivePointSprite = made.ActiveLineSprite = reached;
        made.DeactivePointSprite = made.DeactiveLineSprite = open;
        made.pointEffectId = made.lineEffectId = 0;
        // A line between two centres is shortened by 24, the size of a point, which is half a
        // point at either end.
        made.LengthOffset = -24;
    });
    DataPropList stages;
    // Seven stages; the loops over radio items and buttons below, and the `% 7` of the timer, rely
    // on this number. Key 1 holds x and key 2 holds y.
    for (const auto& [x, y] : {std::pair{0, 0}, {80, -20}, {160, 0}, {230, -40}, {160, -90}, {80, -70}, {0, -90}}) {
        stages.push_back(std::make_shared<DataProp>());
        (*stages.back())[1] = x;
        (*stages.back())[2] = y;
    }
    // The points have to be there before `choose` can highlight one.
    map.SetPointData(stages, 1);
    auto& choice = SceneObject::Create("Choice", &panel).AddComponent<CSGUIRadioGroup>([&](CSGUIRadioGroup& made) {
        made.selecteSprite = reached;
        made.textMode = eTextColorMode::eText;
        made.SelectedTextColor = night;
        for (int i = 0; i < 7; ++i) {
            UIImage& item = Box(panel, {20 + float(i) * 38, 214, 32, 32}, Color::white, nullptr);
            item.SetSprite(open.get());
            Words(item.transform(), {0, 0, 32, 32}, std::to_string(i + 1), 15, Skin::paper, TextAnchor::MiddleCenter);
            made.RadioItemList.emplace_back(&item.transform());
        }
    });
    // Keeps the row of buttons and the map in step. Radio items count from 0 and stages from 1, so
    // item 0 highlights stage 1.
    auto choose = [&map, &choice](int stage) {
        choice.OnRadioButtonClick(stage);
        map.SetHL(stage + 1);
    };
    for (int i = 0; i < 7; ++i)
        choice.RadioItemList[size_t(i)]->sceneObject().AddComponent<Button>().onClick.Add([choose, i] { choose(i); });
    // Chooses the next stage every 0.9 s, beginning at once, and returns to the first after the
    // seventh. A press in between changes the choice until the next step is due.
    EachFrame(panel.sceneObject(), [choose, turn = 0](float time) mutable {
        if (time >= float(turn) * 0.9f) choose(turn++ % 7);
    });
}

void Build() {
    // Registration comes first, since the panels add components of these types.
    RegisterUITypes();
    RegisterGUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    RectTransform& stage = Board(screen);
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {{"Skills", MakeSkills}, {"A boss", MakeBoss},
                                                                       {"Cards", MakeCards},   {"Prizes", MakeWheel},
                                                                       {"Talents", MakeTree},  {"Stages", MakeStages}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        // Three panels to a row with gaps of 12: panel 4 is in column 1 and row 1, at (330, 304).
        const Rect place{18 + float(i % 3) * 312, 18 + float(i / 3) * 286, 300, 274};
        panels[i].second(Panel(stage, place, panels[i].first));
    }
}

}  // namespace

void AddControlsScene() {
    SampleScenes::Add("controls", "Cool-downs, layers of health, cards, a wheel, talents and stages", Build);
}

}  // namespace sample
