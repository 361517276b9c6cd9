// The buffs of a creature in two lists: one shows names and remaining times and grows with its rows, the other is a row
// of icons that can be touched.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/BufferModel.h"
#include "client/figures/FigureTypes.h"
#include "client/figures/windows/ScrollViewBuffList.h"
#include "client/gui/GUITypes.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/Language.h"
#include "client/tables/TableHost.h"
#include "client/ui/UITypes.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "sample/scenes/Beings.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// What the sample knows of a buff. Its place in `draughts` plus one serves as buff id, table row
// id, icon number and handle, so reordering the array changes all four together.
struct Draught {
    const char *name, *does;
    float strength;
    int seconds;
};
// The lengths differ in scale on purpose of display: 75 s is 1 min 15 s, 8 s needs seconds alone,
// and 200000 s is 2 d 7 h. WriteTables supplies a text for each of these forms.
constexpr std::array draughts{Draught{"Strength  力量", "Strikes {0} % harder", 20, 75},
                              Draught{"Haste  急速", "Runs {0} % faster", 35, 8},
                              Draught{"Blessing  祝福", "Heals {0} each second", 3, 200000}};

// Shows one of the sample's own icons, where the game would load one from a bundle.
class PaintedIcon : public CSGUIImage {
public:
    // The last character of the name picks the sprite, counted from '1': a name that ends in "2"
    // gives sprite 1. The name must not be empty and must end in a digit from 1 up, which holds
    // for the icon numbers 1 to 3 written by WriteTables.
    void SetIcon(const std::string& icon) override {
        IconImage->SetOverrideSprite(Skin::signs().GetSprite(size_t(icon.back() - '1')));
    }
    BOOST_DESCRIBE_CLASS(PaintedIcon, (CSGUIImage), (), (), ())
};
PaintedIcon& Icon(Transform& parent, const Rect& place) {
    return Box(parent, place, Color::white, nullptr).sceneObject().AddComponent<PaintedIcon>();
}

// Owns a creature without a map or a server, gives it buffs and removes them when their time is up.
class Drinker : public Component {
public:
    // Must be set before Start runs, which builds the lists below it; BuildBuffs does so right
    // after adding the component.
    Ref<SceneObject> screen;  // parent of the lists
    // Null until Start has run; Drink, Update and the button that clears the buffs use it without
    // a check.
    Creature* creature = nullptr;

    // The order matters: Prepare leaves the tables empty, so they are filled after it, and the
    // lists need the creature's handle. The first two draughts are drunk once the lists are
    // watching; the third waits for its button.
    void Start() override {
        Beings::Prepare();
        WriteTables();
        creature = &Beings::Make(1);
        ShowLists();
        Drink(0);
        Drink(1);
    }
    // A draught has a fixed handle, so Haste, at index 1, is always buff 2, and Update can find it
    // again without keeping a record.
    void Drink(int draught) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = buff->id = draught + 1;
        buff->layer = buff->level = 1;
        // In milliseconds: 8 s become 8000. The longest draught gives 200,000,000, which still
        // fits an int of 32 bits.
        buff->reset_time = draughts[size_t(draught)].seconds * 1000;
        buff->recv_time = Time::time();
        creature->buffs().AddBuffer(buff);
    }
    void Update() override {
        // Asks for each possible handle instead of walking the creature's own collection, so
        // removing a buff can't upset the loop. Handles without a buff give null and are skipped.
        for (int handle = 1; handle <= int(draughts.size()); ++handle)
            if (const auto buff = CreatureBuffs::GetBuff(*creature, handle); buff && buff->GetRemainTime() <= 0)
                creature->buffs().RemoveBuffer(handle, true);
    }
    // Undoes the global hooks. The config source is a function that lives in `scripts_`, so it has
    // to be replaced before this component and its script state are gone.
    void OnDestroy() override {
        PlinthConfigLookup::SetConfigSource({});
        TableHost::GetLanguage = nullptr;
        BufferModel::Release();
    }
    BOOST_DESCRIBE_CLASS(Drinker, (Component), (), (), ())

private:
    void ShowLists();
    void WriteTables() {
        Language::Init();
        // Names and descriptions of buffs come from the scripts.
        scripts_.Set("Config", Delegate<std::vector<std::string>(int, int)>([](int, int id) {
                         // Ids count from 1: id 1 reads draughts[0]. With any other id than 1 to
                         // 3, `at` throws instead of reading beyond the array.
                         const Draught& draught = draughts.at(size_t(id - 1));
                         return std::vector<std::string>{draught.name, draught.does};
                     }));
        PlinthConfigLookup::SetConfigSource(scripts_.Function("Config"));
        TableHost::GetLanguage = [](const std::string& key) -> std::optional<std::string> {
            if (key == "ScrollViewBuffItem_1") return "{0} d {1} h";
            if (key == "ScrollViewBuffItem_3") return "{0} min {1} s";
            if (key == "ScrollViewBuffItem_4") return "{0} s";
            return std::nullopt;
        };
        BufferModel::Instance().StartupApplication();
        for (const Draught& draught : draughts) {
            buffconfig row;
            // The distance from the start of the array is the index, so the third draught gets 2 +
            // 1 = 3. This works because the loop variable is a reference to the element and not a
            // copy.
            row.id = row.icon = int(&draught - draughts.data()) + 1;
            // The number for the {0} in the draught's description.
            row.descParam = {{{draught.strength}}};
            row.DoneRead("");
            TableOf<buffconfig>().Add(std::move(row));
        }
    }
    // Owns the "Config" function that PlinthConfigLookup is given, and so has to live as long as
    // that source is set.
    ScriptState scripts_;
};

// Adds the list with names and remaining times. The list is as high as its rows, up to `MaxHeight`; then it scrolls.
void AddDetails(Transform& screen, int64_t handle) {
    constexpr Rect place{560, 60, 340, 300};
    UIImage& back = Box(screen, place, Skin::ink);
    // Two boxes share one place: `back` is the visible background, handed to the list separately,
    // while `view` is invisible and cuts off the rows that scroll out of it.
    UIImage& view = Box(screen, place, Color::clear, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    SceneObject& grid = SceneObject::Create("Grid", &view.transform());
    RectTransform& content = RectTransform::Of(grid);
    // Anchors and pivot at the upper left keep the top edge in place, so the content grows
    // downwards as rows are added.
    content.SetAnchors({0, 1}, {0, 1});
    content.SetPivot({0, 1});
    content.SetSizeDelta({place.width, 0});
    content.SetAnchoredPosition({});
    grid.AddComponent<VerticalLayoutGroup>([](VerticalLayoutGroup& made) {
        // Rows keep their own size of 340 by 72. Three rows with two gaps of 6 take 228 of the 300
        // available; a fourth would make 306 and need scrolling.
        made.childControlWidth = made.childControlHeight = false;
        made.spacing = 6;
    });
    grid.AddComponent<ContentSizeFitter>().verticalFit = FitMode::PreferredSize;
    view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) {
        made.content = &content;
        made.horizontal = false;
    });

    UIImage& row = Box(screen, {0, 0, place.width, 72}, Skin::slate);
    row.sceneObject().AddComponent<ScrollViewBuffItem>([&](ScrollViewBuffItem& item) {
        item.guiImage = &Icon(row.transform(), {14, 14, 44, 44});
        item.nameTxt = &Words(row.transform(), {72, 10, 160, 24}, "", 17, Skin::gold);
        item.timeTxt = &Words(row.transform(), {220, 10, 106, 24}, "", 15, Skin::jade, TextAnchor::MiddleRight);
        item.desTxt = &Words(row.transform(), {72, 36, 250, 24}, "", 15, Skin::mist);
    });
    // The row is just the template for the list, so it must not show up itself.
    row.sceneObject().SetActive(false);
    auto& list = screen.sceneObject().AddComponent<ScrollViewBuffList>([&](ScrollViewBuffList& made) {
        made.m_IteamPrefab = &row.sceneObject();
        made.m_GridRoot = &grid.transform();
        made.m_BgObj = &back.sceneObject();
        made.m_ScrollViewRect = &view.rectTransform();
        made.MaxHeight = int(place.height);
    });
    // Called when all the parts are wired up. This list has no use for touches, hence the empty
    // callback.
    list.SetTarget(handle, [](int, int, int) {});
}

void AddIcons(Transform& screen, int64_t handle, Text& told) {
    Transform& panel = Panel(screen, {60, 60, 340, 110}, "Touch one  点一下");
    SceneObject& grid = SceneObject::Create("Icons", &panel);
    // The image is there to give the grid a rectangle that Lay can place; it is disabled so that
    // nothing is drawn.
    Lay(grid.AddComponent<RawImage>(), {18, 54, 300, 44}).GetComponent<RawImage>()->SetEnabled(false);
    grid.AddComponent<HorizontalLayoutGroup>([](HorizontalLayoutGroup& made) {
        made.childControlWidth = made.childControlHeight = false;
        made.spacing = 10;
    });
    PaintedIcon& icon = Icon(screen, {0, 0, 44, 44});
    // The button is part of the template, so that the icons made from it can be touched.
    icon.sceneObject().AddComponent<Button>();
    icon.sceneObject().SetActive(false);
    auto& list = panel.sceneObject().AddComponent<ActiverBuffMinList>([&](ActiverBuffMinList& made) {
        made.m_IteamPrefab = &icon.sceneObject();
        made.m_GridRoot = &grid.transform();
    });
    // The count lives inside the callback and goes up before it is printed, so the first touch
    // shows 1. The text is held by reference and has to outlast the list.
    list.SetTarget(
        handle, [&told, times = 0](int, int, int) mutable { told.SetText(fmt::format("touched {} times", ++times)); });
}

void Drinker::ShowLists() {
    Transform& place = screen->transform();
    Text& told = Words(place, {60, 186, 340, 24}, "", 15, Skin::ink);
    told.SetName("Told");
    AddDetails(place, creature->handle());
    AddIcons(place, creature->handle(), told);
}

void BuildBuffs() {
    // Types are registered before the scene creates components of them.
    RegisterGUITypes();
    RegisterUITypes();
    RegisterFigureTypes();
    Register<PaintedIcon>("sample.PaintedIcon");
    Register<Drinker>("sample.Drinker");
    Eye({0, 1.6f, -6}, {0, 1, 0}, 40);
    Sun();
    Ground();
    const Figure figure = Figure::Make({});
    figure.object->transform().SetEulerAngles({0, 180, 0});
    figure.KeepWalking();
    Transform& screen = Screen();
    Drinker& drinker = SceneObject::Create("Drinker").AddComponent<Drinker>();
    drinker.screen = &screen.sceneObject();
    // `i` is captured by value, since each button has to remember its own draught after the loop
    // has ended.
    for (int i = 0; i < int(draughts.size()); ++i)
        PushButton(screen, {60 + 180 * float(i), 520, 164, 40}, draughts[size_t(i)].name).onClick.Add([&drinker, i] {
            drinker.Drink(i);
        });
    PushButton(screen, {720, 520, 180, 40}, "Nothing  全部清除", Skin::rose).onClick.Add([&drinker] {
        drinker.creature->buffs().RemoveAllBuffer(false);
    });
}

}  // namespace

void AddBuffsScene() {
    SampleScenes::Add("buffs", "Buffs that begin and run out, shown in two lists", BuildBuffs);
}

}  // namespace sample
