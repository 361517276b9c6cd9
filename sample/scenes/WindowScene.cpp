// A window of a game: pictures, both kinds of text, controls, and a list of ten thousand letters.
#include "engine/input/Input.h"
#include "engine/input/InputTrack.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/text/TextEffects.h"
#include "sample/scenes/Controls.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

// Builds a game window over a small 3D scene. BuildWindow makes a stage of 960 by 600 in the
// middle of the screen, and the hero panel, the letters and the chat are laid out on it at fixed
// places. Controls work through listeners that capture references to the texts and lists they
// change, so those must live as long as the controls. LetterList stores no letters but works each
// one out from its index. ShowByItself plays a recording of touches aimed at this layout, so a
// control that moves needs new positions there.
constexpr const char* people[] = {"Mira", "老陈", "Tobias", "小雨", "Ana", "林风", "Jonas"};
constexpr const char* lines[] = {"Your parcel waits at the bridge", "明天一起去湖边吗？",
                                 "The smith asks for more coal",    "集市上有新的灯笼",
                                 "A map, and a small request",      "谢谢你的帮助！"};
constexpr Color colors[] = {Skin::jade, Skin::gold, Skin::rose, {0.5f, 0.62f, 0.9f, 1}};

// `order` decides both the number of cells and which letter an index stands for, so whoever
// changes it must reload the list afterwards.
class LetterList : public Component, public ListSource {
public:
    static constexpr int all = 10000;
    Ref<ListCell> row;
    Ref<Text> chosen;
    int order = 0;  // 0: newest first, 1: oldest first, 2: only letters from Mira

    int GetNumberOfCells(RecyclingList&) override { return order == 2 ? all / int(std::size(people)) : all; }
    float GetCellViewSize(RecyclingList&, int) override { return 54; }
    ListCell* GetCellView(RecyclingList& list, int index, int) override {
        // Turns a row into a letter counted from 0. Oldest first, row 0 is letter 9999. Mira is
        // the first of seven people, so her letters are the multiples of 7: row 3 is letter 21,
        // shown as No. 22.
        const int letter = order == 0 ? index : order == 1 ? all - 1 - index : index * int(std::size(people));
        // The list recycles its cells, so this one may still show another letter. Whatever differs
        // between letters has to be set again below.
        ListCell* cell = list.GetCellView(*row);
        const size_t sender = size_t(letter) % std::size(people);
        const std::string person = people[sender];
        Transform& at = cell->transform();
        Line(at, 1).SetText(fmt::format("{}  <color=#8f9bb3><size=12>No. {}</size></color>", person, letter + 1));
        Line(at, 2).SetText(lines[size_t(letter) * 7 % std::size(lines)]);
        at.Child(0).sceneObject().GetComponent<UIImage>()->SetColor(colors[sender % std::size(colors)]);
        // Takes the first character by its length in UTF-8: one byte for ASCII, otherwise three,
        // which suits the Chinese names. A name that starts with a character of two or four bytes
        // would be cut wrongly.
        Line(at.Child(0), 0).SetText(person.substr(0, uint8_t(person[0]) < 0x80 ? 1 : 3));
        Button& button = *at.sceneObject().GetComponent<Button>();
        // A recycled cell still has the listener of its former letter. Without this, one click
        // would run the old ones too.
        button.onClick.RemoveAllListeners();
        button.onClick.Add(
            [this, letter, person] { chosen->SetText(fmt::format("Letter {} from {}", letter + 1, person)); });
        return cell;
    }
    BOOST_DESCRIBE_CLASS(LetterList, (Component), (row, chosen), (), ())

private:
    // Relies on the order in which MakeLetters adds the children: 0 is the disc with the initial,
    // 1 the sender and 2 the message. The child must exist and have a Text.
    static Text& Line(Transform& row, int child) { return *row.Child(child).sceneObject().GetComponent<Text>(); }
};

void MakeLetters(Transform& window, const Rect& place, Text& chosen) {
    UIImage& frame = Box(window, place, Skin::well);
    // Leaves a margin of 6 and room for the scrollbar. A place 536 wide gives a view from 6 to
    // 518, and the bar starts at 523.
    const Vec2 inner{place.width - 24, place.height - 12};
    UIImage& view = Box(frame.transform(), {6, 6, inner.x, inner.y}, Color::clear, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    ScrollRect& scroll = view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& added) {
        added.horizontal = false;
        added.verticalScrollbar = &MakeScrollbar(frame.transform(), {place.width - 13, 8, 6, place.height - 16});
        added.content = &SceneObject::Create("Content", &view.transform()).AddComponent<RectTransform>();
    });

    // The pattern for the rows of the list. Its height of 54 must agree with GetCellViewSize.
    UIImage& row = Box(view.transform(), {0, 0, inner.x, 54}, Skin::slate);
    row.sceneObject().AddComponent<Button>();
    UIImage& face = Box(row.transform(), {9, 9, 36, 36}, Skin::jade, &Skin::disc());
    // Lets a touch on the disc reach the button of the row behind it.
    face.raycastTarget = false;
    Words(face.transform(), {0, 0, 36, 36}, "", 18, Skin::ink.withAlpha(1), TextAnchor::MiddleCenter);
    Words(row.transform(), {56, 6, inner.x - 70, 22}, "", 15);
    Words(row.transform(), {56, 28, inner.x - 70, 20}, "", 13, Skin::mist);
    ListCell& cell = row.sceneObject().AddComponent<ListCell>();
    // The pattern itself is not a letter, so it is hidden.
    row.sceneObject().SetActive(false);

    LetterList& letters = scroll.sceneObject().AddComponent<LetterList>();
    // Set before the list gets its source and loads, because GetCellView dereferences `row`.
    letters.row = &cell;
    letters.chosen = &chosen;
    RecyclingList& list = scroll.sceneObject().AddComponent<RecyclingList>();
    list.spacing = 4;
    list.SetSource(&letters);
    list.ReloadData();
    Dropdown& order = MakeDropdown(window, {place.xMax() - 150, 9, 150, 28},
                                   {"Newest first 最新", "Oldest first 最早", "Only from Mira"});
    order.onValueChanged.Add([&](int chosenOrder) {
        // The order is changed first, as the reload and the count below both depend on it.
        letters.order = chosenOrder;
        list.ReloadData();
        list.PlayTransitions();
        const int count = list.numberOfCells();
        // Splits off the thousands by hand and pads the rest to three digits: 1428 becomes "1,428"
        // and 10000 becomes "10,000".
        letters.chosen->SetText(fmt::format("{},{:03} letters", count / 1000, count % 1000));
    });
}

// Renders the hero into a transparent texture, with a camera of its own.
void MakeModelView(Transform& parent, const Rect& place) {
    // Twice the size of its place on the stage, for a sharper picture: 180 by 186 gives 360 by 372
    // pixels.
    Strong<RenderTexture> picture = MakeAsset<RenderTexture>(int(place.width) * 2, int(place.height) * 2, 24);
    // Stands far below the ground, away from the scene behind the window. The camera for it is 0.9
    // above this point and 3.4 in front, so the two must be moved together.
    Figure hero = Figure::Make({0, -100, 0});
    hero.object->transform().SetEulerAngles({0, 160, 0});
    hero.KeepWalking();
    Camera& eye = SceneObject::Create("Model eye").AddComponent<Camera>();
    eye.transform().SetPosition({0, -99.1f, -3.4f});
    eye.fieldOfView = 32;
    eye.clearFlags = CameraClearFlags::SolidColor;
    // The clear background lets the box behind the picture show around the hero.
    eye.backgroundColor = Color::clear;
    eye.SetTargetTexture(picture.get());
    RawImage& view = SceneObject::Create("Model", &parent).AddComponent<RawImage>();
    Lay(view, place);
    view.SetTexture(picture.get());
}

void MakeHero(Transform& stage) {
    Transform& window = Panel(stage, {36, 36, 300, 528}, "Wanderer  云游者");
    Box(window, {18, 56, 264, 190}, {0.2f, 0.26f, 0.36f, 1});
    MakeModelView(window, {60, 58, 180, 186});
    Text& level = Words(window, {28, 62, 100, 26}, "Lv 42", 17, Skin::gold);
    level.sceneObject().AddComponent<Outline>().SetEffectColor({0.05f, 0.06f, 0.1f, 0.9f});
    RichWords(window, {18, 256, 264, 24},
              "<sprite name=\"heart\"> 1,280   <sprite name=\"gem\"> 36   <sprite name=\"coin\"> 9,450", 16);
    Words(window, {18, 292, 100, 22}, "Sound  音量", 14, Skin::mist);
    Text& volume = Words(window, {222, 292, 60, 22}, "70 %", 14, Skin::paper, TextAnchor::MiddleRight);
    // The text is written just when the value changes, so the "70 %" above has to match the 0.7
    // that the slider starts with.
    MakeSlider(window, {18, 324, 264, 12}, 0.7f).onValueChanged.Add([&volume](float value) {
        volume.SetText(fmt::format("{:.0f} %", value * 100));
    });
    MakeToggle(window, {18, 356, 260, 22}, "Show other players' names", true);
    MakeToggle(window, {18, 388, 260, 22}, "Lanterns by day  白天点灯", false);
    Box(window, {18, 430, 76, 76}, Skin::well, &Skin::disc());
    // The ring is three discs drawn over each other: a dark one, a gold one filled to 0.68, and a
    // smaller one that covers the middle and leaves a rim of (76 - 60) / 2 = 8. The share is that
    // of 17 in 25 miles, and the label repeats it.
    UIImage& ring = Box(window, {18, 430, 76, 76}, Skin::gold, &Skin::disc());
    ring.SetImageType(ImageType::Filled);
    ring.SetFillOrigin(2);
    ring.SetFillAmount(0.68f);
    Words(Box(window, {26, 438, 60, 60}, Skin::ink.withAlpha(1), &Skin::disc()).transform(), {0, 0, 60, 60}, "68%", 16,
          Skin::paper, TextAnchor::MiddleCenter);
    Words(window, {108, 430, 176, 76},
          "Today's journey: <b>17 of 25</b> miles along the <color=#5bbd99>river road</color>", 14);
}

// The card of the item that a chat link names. A touch closes it.
Transform& MakeCard(Transform& stage) {
    RectTransform& card = SceneObject::Create("Card", &stage).AddComponent<RectTransform>();
    card.Fill();
    Transform& panel = Panel(card, {520, 250, 300, 168});
    Box(panel, {16, 16, 64, 64}, {0.27f, 0.24f, 0.42f, 1});
    RichWords(panel, {26, 12, 56, 56}, "<sprite name=\"gem\">", 44).raycastTarget = false;
    TextMeshGraphic& name = RichWords(panel, {94, 16, 190, 30}, "Moon Blade  月刃", 20);
    name.SetCornerColors(std::array<Color, 4>{{{1, 0.93f, 0.72f, 1}, {1, 0.93f, 0.72f, 1}, Skin::gold, Skin::gold}});
    name.raycastTarget = false;
    Words(panel, {94, 46, 190, 24}, "Rare blade, level 40", 13, Skin::mist);
    Box(panel, {16, 92, 268, 1}, Skin::line, nullptr).raycastTarget = false;
    Words(panel, {16, 100, 268, 54},
          "<color=#5bbd99>+128</color> strength   <color=#5bbd99>+12%</color> speed\n月光下更加锋利", 14);
    // Hides the whole card and not just the panel. It is switched off rather than destroyed, so
    // that the link can open it again.
    panel.sceneObject().AddComponent<Button>().onClick.Add([&card] { card.sceneObject().SetActive(false); });
    card.sceneObject().SetActive(false);
    return card;
}

class ChatLine : public Component, public PointerClickHandler {
public:
    Ref<Transform> card;
    void OnPointerClick(PointerEventData& event) override {
        // Expects the text on the same object as this component.
        const auto* text = GetComponent<TextMeshGraphic>();
        // The search gives an index, and a negative one means that the touch missed the link.
        // Touches elsewhere on the line do nothing.
        if (card && text->FindIntersectingLink(event.position, event.pressCamera.get()) >= 0)
            card->sceneObject().SetActive(true);
    }
    BOOST_DESCRIBE_CLASS(ChatLine, (Component), (card), (), ())
};

void MakeChat(Transform& stage) {
    Transform& chat = Panel(stage, {360, 422, 564, 142});
    RichWords(chat, {18, 14, 528, 24},
              "<color=#5bbd99>[Guild 公会]</color> Jonas: The ferry leaves at nine. <sprite name=\"heart\">", 15);
    TextMeshGraphic& line = RichWords(chat, {18, 42, 528, 24},
                                      "<color=#8fd3ff>[World]</color> 小雨: I found <link=moon><color=#f2c46d>[Moon "
                                      "Blade 月刃]</color></link> in the old mill! <sprite anim=3,10,12>",
                                      15);
    line.SetName("Chat line");
    // The card is added to the stage after the chat panel, so it is drawn on top of it.
    line.sceneObject().AddComponent<ChatLine>().card = &MakeCard(stage);
    InputField& input = MakeInput(chat, {14, 90, 420, 36}, "Say something  说点什么…");
    PushButton(chat, {446, 90, 104, 36}, "Send 发送").onClick.Add([&input, &line] {
        if (!input.text().empty())
            line.SetText("<color=#8fd3ff>[World]</color> You: <nobr>" + input.text() + "</nobr>");
        input.SetText("");
    });
}

// A recording that demonstrates the window, unless the player uses a mouse or presses a key. Positions are those of
// `stage`, from its lower left corner.
constexpr const char* demonstration = R"(
0.0 touch 0 down 600 260
0.05 touch 0 move 601 280
0.1 touch 0 move 602 320
0.15 touch 0 move 603 370
0.2 touch 0 move 604 430
0.25 touch 0 up 604 460
2.0 touch 0 down 840 540
2.1 touch 0 up 840 540
3.2 touch 0 down 800 450
3.3 touch 0 up 800 450
4.6 touch 0 down 640 124
4.7 touch 0 up 640 124
6.2 touch 0 down 700 250
6.3 touch 0 up 700 250
6.6 touch 0 down 500 70
6.7 touch 0 up 500 70
7.0 compose ming
7.3 compose ming tian jian
7.9 compose
7.9 type 明天见！
8.9 touch 0 down 850 70
9.0 touch 0 up 850 70
)";

void ShowByItself(Transform& stage) {
    EachFrame(stage.sceneObject(), [&stage, begun = false](float time) mutable {
        if (begun || time < 1) return;
        // Set before the check for a mouse or key, so the choice is made once, a second in. A
        // player who is active at that moment will not see the recording start later.
        begun = true;
        if (Input::hasMouse() || Input::anyKey()) return;
        InputTrack track = InputTrack::Parse(demonstration);
        for (InputTrack::Entry& entry : track.entries) {
            // The recording counts from the lower left corner of the stage, while the stage's own
            // space has its origin in the middle, half of 960 by 600 away. A touch at 840, 540
            // becomes 360, 240, which lies on the dropdown for the order. TransformPoint then
            // brings it to wherever the stage is on this screen.
            const Vec2 place = entry.event.position - Vec2{480, 300};
            entry.event.position = stage.TransformPoint({place.x, place.y, 0}).xy();
        }
        Input::Play(track);
    });
}

void BuildWindow() {
    Register<LetterList>("sample.LetterList");
    Register<ChatLine>("sample.ChatLine");
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Sun();
    Ground();
    Transform& screen = Screen();
    UIImage& dusk = Box(screen, {}, {0.05f, 0.08f, 0.16f, 0.45f}, nullptr);  // darkens the world behind the window
    dusk.rectTransform().Fill();
    // The sheet covers the screen and would otherwise catch touches itself.
    dusk.raycastTarget = false;
    RectTransform& stage = SceneObject::Create("Stage", &screen).AddComponent<RectTransform>();
    stage.SetSizeDelta({960, 600});  // in the middle of screens of any size
    MakeHero(stage);
    Transform& letters = Panel(stage, {360, 36, 564, 366}, "Letters  信件");
    // This text starts with the count of the full list and is handed on as `chosen`, which later
    // shows the letter clicked or the new count.
    MakeLetters(letters, {14, 54, 536, 298},
                Words(letters, {180, 9, 210, 28}, "10,000 letters", 14, Skin::mist, TextAnchor::MiddleRight));
    MakeChat(stage);
    ShowByItself(stage);
}

}  // namespace

void AddWindowScene() {
    SampleScenes::Add("window", "A window: pictures, both kinds of text, controls, and a list of ten thousand letters",
                      BuildWindow);
}

}  // namespace sample
