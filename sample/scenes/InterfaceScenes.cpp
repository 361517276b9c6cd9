// Windows, texts, lists and fingers.
#include "engine/core/Time.h"
#include "engine/input/Gestures.h"
#include "engine/input/InputTrack.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/TextEffects.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

// ---- a list of ten thousand letters

class LetterList : public Component, public ListSource {
public:
    static constexpr int count = 10000;
    // The template that GetCellView passes to the list, and the text outside the list that tells
    // which letter was pressed. Both must be set before the list loads, since GetCellView
    // dereferences `row`.
    Ref<ListCell> row;
    Ref<Text> chosen;

    int GetNumberOfCells(RecyclingList&) override { return count; }
    // Must equal the height of the template row in MakeLetters, also 54; the gap between rows
    // comes from the list's `spacing`.
    float GetCellViewSize(RecyclingList&, int) override { return 54; }
    ListCell* GetCellView(RecyclingList& list, int index, int) override {
        static constexpr const char* people[] = {"Mira", "老陈", "Tobias", "小雨", "Ana", "林风", "Jonas"};
        static constexpr const char* lines[] = {"Your parcel waits at the bridge", "明天一起去湖边吗？",
                                                "The smith asks for more coal",    "集市上有新的灯笼",
                                                "A map, and a small request",      "谢谢你的帮助！"};
        static constexpr Color colors[] = {Skin::jade, Skin::gold, Skin::rose, {0.5f, 0.62f, 0.9f, 1}};
        ListCell* cell = list.GetCellView(*row);
        const std::string person = people[size_t(index) % std::size(people)];
        // The child numbers follow the order in which MakeLetters builds the row: 0 is the face,
        // with the initial as its own child 0, 1 is the name, and 2 is the line of the letter. A
        // new child in between shifts them.
        Transform& at = cell->transform();
        Line(at, 1).SetText(fmt::format("{}  <color=#8f9bb3><size=12>No. {}</size></color>", person, index + 1));
        Line(at, 2).SetText(lines[size_t(index) * 7 % std::size(lines)]);
        at.Child(0).sceneObject().GetComponent<UIImage>()->SetColor(colors[size_t(index) % std::size(colors)]);
        // Takes the first character, not the first byte. A leading byte below 0x80 is ASCII and
        // stands alone; the Chinese characters here take three bytes in UTF-8, so "老陈" yields "老".
        // A name starting with a character of two or four bytes would be cut in the wrong place.
        at.Child(0).Child(0).sceneObject().GetComponent<Text>()->SetText(
            person.substr(0, uint8_t(person[0]) < 0x80 ? 1 : 3));
        Button& button = *at.sceneObject().GetComponent<Button>();
        // Without this a reused row would keep the listeners of the letters it showed before and
        // run them as well.
        button.onClick.RemoveAllListeners();
        // The index and the name are copied, because they are locals of this call and the press
        // comes later.
        button.onClick.Add(
            [this, index, person] { chosen->SetText(fmt::format("Letter {} from {}", index + 1, person)); });
        return cell;
    }
    // Lists the public fields for Boost.Describe; a field added to the class is not part of the
    // description until it is named here.
    BOOST_DESCRIBE_CLASS(LetterList, (Component), (row, chosen), (), ())

private:
    static Text& Line(Transform& row, int child) { return *row.Child(child).sceneObject().GetComponent<Text>(); }
};

// Nests a frame, a masked view inside it, and the view's scrolling content. The view also carries
// the scrolling, the source and the list. The `chosen` text belongs to the caller and may lie in
// another part of the window.
RecyclingList& MakeLetters(Transform& window, const Rect& place, Text& chosen) {
    UIImage& frame = Box(window, place, {0.08f, 0.1f, 0.14f, 1});
    // The view lies 6 units inside the frame, and its mask cuts off rows that are scrolled partly
    // out.
    UIImage& view = Box(frame.transform(), {6, 6, place.width - 12, place.height - 12}, Color::clear, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    ScrollRect& scroll = view.sceneObject().AddComponent<ScrollRect>();
    scroll.horizontal = false;
    scroll.content = &SceneObject::Create("Content", &view.transform()).AddComponent<RectTransform>();

    UIImage& row = Box(view.transform(), {0, 0, place.width - 12, 54}, Skin::slate);
    row.sceneObject().AddComponent<Button>();
    UIImage& face = Box(row.transform(), {9, 9, 36, 36}, Skin::jade, &Skin::disc());
    // The face would otherwise take presses that are meant for the button of the whole row.
    face.raycastTarget = false;
    Words(face.transform(), {0, 0, 36, 36}, "", 18, Skin::ink.withAlpha(1), TextAnchor::MiddleCenter);
    Words(row.transform(), {56, 6, place.width - 80, 22}, "", 15);
    Words(row.transform(), {56, 28, place.width - 80, 20}, "", 13, Skin::mist);
    ListCell& cell = row.sceneObject().AddComponent<ListCell>();
    // The template is only a pattern for the list's cells and must not show up as a row itself.
    row.sceneObject().SetActive(false);

    LetterList& letters = view.sceneObject().AddComponent<LetterList>();
    letters.row = &cell;
    letters.chosen = &chosen;
    RecyclingList& list = view.sceneObject().AddComponent<RecyclingList>();
    list.spacing = 4;
    // The source and its two references are ready before ReloadData, which needs the source for
    // the number of rows, their heights and the cells.
    list.SetSource(&letters);
    list.ReloadData();
    return list;
}

// ---- controls

Slider& MakeSlider(Transform& parent, const Rect& place, float value) {
    // Builds a track, an invisible area of the same size, and the fill and handle within that
    // area. The fill and the area ignore touches, so a press there reaches the track, where the
    // Slider sits.
    UIImage& track = Box(parent, place, {0.08f, 0.1f, 0.14f, 1});
    UIImage& area = Box(track.transform(), {0, 0, place.width, place.height}, Color::clear, nullptr);
    area.raycastTarget = false;
    UIImage& fill = Box(area.transform(), {}, Skin::jade);
    fill.raycastTarget = false;
    UIImage& handle = Box(area.transform(), {}, Skin::paper, &Skin::disc());
    Slider& slider = track.sceneObject().AddComponent<Slider>();
    slider.targetGraphic = &handle;
    slider.fillRect = &fill.rectTransform();
    slider.handleRect = &handle.rectTransform();
    handle.rectTransform().SetPivot({0.5f, 0.5f});
    handle.rectTransform().SetAnchoredPosition({});
    // Set after the two rectangles are assigned, so the slider can place them for the starting
    // value; their sizes follow below.
    slider.SetValue(value);
    // A size delta is added to the span between the anchors. Zero makes the fill exactly as large
    // as the span the slider gives it.
    fill.rectTransform().SetSizeDelta({});
    // The height counts on top of the track's: with a track 12 high the delta is 10, which makes
    // 22 and keeps the handle round.
    handle.rectTransform().SetSizeDelta({22, 22 - place.height});
    return slider;
}

InputField& MakeInput(Transform& parent, const Rect& place, const std::string& hint) {
    UIImage& box = Box(parent, place, {0.08f, 0.1f, 0.14f, 1});
    InputField& field = box.sceneObject().AddComponent<InputField>();
    // The hint and the typed text share one rectangle, so the text begins just where the hint
    // stood.
    field.placeholder =
        &Words(box.transform(), {12, 0, place.width - 24, place.height}, hint, 15, Skin::mist.withAlpha(0.7f));
    field.textComponent = &Words(box.transform(), {12, 0, place.width - 24, place.height}, "", 15);
    field.caretColor = Skin::gold;
    return field;
}

// The box is 22 by 22 whatever `place` says; the rest of the width goes to the label. A width of
// 260 leaves it 228.
void MakeToggle(Transform& parent, const Rect& place, const std::string& text, bool on) {
    UIImage& box = Box(parent, {place.x, place.y, 22, 22}, {0.08f, 0.1f, 0.14f, 1});
    UIImage& tick = Box(box.transform(), {5, 5, 12, 12}, Skin::gold);
    tick.raycastTarget = false;
    Toggle& toggle = box.sceneObject().AddComponent<Toggle>();
    toggle.graphic = &tick;
    // Comes after `graphic` is assigned, so the tick can take on the starting state.
    toggle.SetIsOn(on);
    Words(parent, {place.x + 32, place.y, place.width - 32, 22}, text, 14);
}

// The hero, painted into a clear texture by a camera of its own.
void MakeModelView(Transform& parent, const Rect& place) {
    // Twice the size of the place, 360 by 372 for 180 by 186, so the figure stays crisp when the
    // interface is shown enlarged.
    Strong<RenderTexture> picture = MakeAsset<RenderTexture>(int(place.width) * 2, int(place.height) * 2, 24);
    // The hero stands 100 units below the ground, out of the way of the window's world. The camera
    // below must move along with this position: it is 0.9 above the hero's origin and 3.4 in
    // front.
    Figure hero = Figure::Make({0, -100, 0});
    // At 180 degrees the hero would look straight into the camera; 160 turns the figure slightly
    // aside.
    hero.object->transform().SetEulerAngles({0, 160, 0});
    hero.KeepWalking();
    Camera& eye = SceneObject::Create("Model eye").AddComponent<Camera>();
    eye.transform().SetPosition({0, -99.1f, -3.4f});
    eye.fieldOfView = 32;
    eye.clearFlags = CameraClearFlags::SolidColor;
    // A clear background leaves the pixels around the hero transparent, so the coloured box behind
    // the picture shows through.
    eye.backgroundColor = Color::clear;
    eye.SetTargetTexture(picture.get());
    RawImage& view = SceneObject::Create("Model", &parent).AddComponent<RawImage>();
    Lay(view, place);
    view.SetTexture(picture.get());
}

void BuildWindow() {
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Sun();
    Ground();
    Transform& screen = Screen();

    Transform& left = Panel(screen, {36, 36, 300, 528}, "Wanderer  云游者");
    Box(left, {18, 56, 264, 190}, {0.2f, 0.26f, 0.36f, 1});
    MakeModelView(left, {60, 58, 180, 186});
    // Created after the model view, so the level is drawn over the picture and not behind it.
    Text& level = Words(left, {28, 62, 100, 26}, "Lv 42", 17, Skin::gold);
    level.sceneObject().AddComponent<Outline>().SetEffectColor({0.05f, 0.06f, 0.1f, 0.9f});
    RichWords(left, {18, 256, 264, 24},
              "<sprite name=\"heart\"> 1,280   <sprite name=\"gem\"> 36   <sprite name=\"coin\"> 9,450", 16);
    Words(left, {18, 292, 100, 22}, "Sound  音量", 14, Skin::mist);
    Text& volume = Words(left, {222, 292, 60, 22}, "70 %", 14, Skin::paper, TextAnchor::MiddleRight);
    Slider& slider = MakeSlider(left, {18, 324, 264, 12}, 0.7f);
    // Follows later changes only: MakeSlider has already set 0.7 before this listener exists,
    // which is why the label starts with "70 %" written out. The two starting values have to
    // agree.
    slider.onValueChanged.Add([&volume](float value) { volume.SetText(fmt::format("{:.0f} %", value * 100)); });
    MakeToggle(left, {18, 356, 260, 22}, "Show other players' names", true);
    MakeToggle(left, {18, 388, 260, 22}, "Lanterns by day  白天点灯", false);
    // A gold disc filled in part becomes a ring through the dark disc of 60 laid over it, which
    // leaves 8 units of the 76 visible all around.
    UIImage& ring = Box(left, {18, 430, 76, 76}, Skin::gold, &Skin::disc());
    ring.SetImageType(ImageType::Filled);
    ring.SetFillOrigin(2);
    // 17 of 25 miles is 0.68. The fill, the "68%" and the sentence beside them are written
    // separately and must be changed together.
    ring.SetFillAmount(0.68f);
    Words(Box(left, {26, 438, 60, 60}, Skin::ink.withAlpha(1), &Skin::disc()).transform(), {0, 0, 60, 60}, "68%", 16,
          Skin::paper, TextAnchor::MiddleCenter);
    Words(left, {108, 430, 176, 76},
          "Today's journey: <b>17 of 25</b> miles along the <color=#5bbd99>river road</color>", 14);

    Transform& right = Panel(screen, {360, 36, 564, 396}, "Letters  信件");
    // Starts as a count of the letters; a press on a row replaces it with that letter's number and
    // sender.
    Text& chosen = Words(right, {250, 10, 296, 28}, "10,000 letters", 14, Skin::mist, TextAnchor::MiddleRight);
    MakeLetters(right, {14, 54, 536, 328}, chosen);

    Transform& chat = Panel(screen, {360, 452, 564, 112});
    TextMeshGraphic& line = RichWords(chat, {18, 12, 528, 44},
                                      "<color=#8fd3ff>[World]</color> 小雨: I found <link=moon><color=#f2c46d>[Moon "
                                      "Blade 月刃]</color></link> in the old mill! "
                                      "<sprite anim=3,10,12><sprite anim=3,10,12>",
                                      15);
    line.SetName("Chat line");
    InputField& input = MakeInput(chat, {14, 64, 420, 36}, "Say something  说点什么…");
    // Sending replaces the one chat line instead of adding another. An empty field leaves the line
    // as it is. The closure holds references to two components, so it doesn't depend on this
    // function's locals.
    PushButton(chat, {446, 64, 104, 36}, "Send 发送").onClick.Add([&input, &line] {
        if (!input.text().empty())
            line.SetText("<color=#8fd3ff>[World]</color> You: <nobr>" + input.text() + "</nobr>");
        input.SetText("");
    });
}

// ---- fingers

// Shows where fingers lie and writes down what they mean.
class FingerShow : public Component {
public:
    // Both are assigned by BuildTouch after the component is added. The handlers use them without
    // a test, so they must be set before the first gesture arrives.
    Ref<TextMeshGraphic> words;
    Ref<UIImage> ball;

    // The events belong to the Gestures class and not to one object, so no component has to be
    // looked up here.
    void Start() override {
        Gestures::simpleTap.Add({this, &FingerShow::Tap});
        Gestures::doubleTap.Add({this, &FingerShow::DoubleTap});
        Gestures::swipe.Add({this, &FingerShow::Swipe});
        Gestures::swipeEnd.Add({this, &FingerShow::SwipeEnd});
        Gestures::pinch.Add({this, &FingerShow::Pinch});
    }
    // Keeps one dot per finger. The loop runs to the larger of the two counts: missing dots are
    // created, and spare ones are switched off and kept for later. After a pinch, with one finger
    // left, dot 0 follows it and dot 1 is hidden.
    void Update() override {
        const std::vector<Touch>& touches = Input::touches();
        for (size_t i = 0; i < dots_.size() || i < touches.size(); ++i) {
            if (i == dots_.size()) {
                dots_.push_back(&Box(transform(), {0, 0, 56, 56}, Skin::gold.withAlpha(0.55f), &Skin::disc()));
                // The dot lies right under the finger and would otherwise take the touch from the
                // stick.
                dots_[i]->raycastTarget = false;
                dots_[i]->rectTransform().SetPivot({0.5f, 0.5f});
            }
            dots_[i]->SetEnabled(i < touches.size());
            // The touch position is used directly as the position of the dot, so a unit of this
            // canvas must be a pixel of the screen.
            if (i < touches.size())
                dots_[i]->transform().SetPosition({touches[i].position.x, touches[i].position.y, 0});
        }
    }
    // Keeps the last nine notes: the tenth pushes out the oldest. The text is then put together
    // again from the whole queue, one note per line.
    void Note(const std::string& what) {
        notes_.push_back(what);
        if (notes_.size() > 9) notes_.pop_front();
        std::string all;
        for (const std::string& note : notes_) all += note + "\n";
        words->SetText(all);
    }
    BOOST_DESCRIBE_CLASS(FingerShow, (Component), (words, ball), (), ())

private:
    void Tap(const Gesture& gesture) {
        Note(fmt::format("<color=#8fd3ff>tap</color>  {:.0f}, {:.0f}", gesture.position.x, gesture.position.y));
    }
    void DoubleTap(const Gesture&) { Note("<color=#f2c46d>double tap</color>"); }
    void Swipe(const Gesture& gesture) {
        // Adds each event's movement to where the ball already is, so the ball keeps its place
        // between two swipes.
        ball->rectTransform().SetAnchoredPosition(ball->rectTransform().anchoredPosition() + gesture.deltaPosition);
    }
    void SwipeEnd(const Gesture& gesture) {
        Note(fmt::format("<color=#5bbd99>swipe</color>  {}", boost::describe::enum_to_string(gesture.swipe, "")));
    }
    void Pinch(const Gesture& gesture) {
        // A change of 20 in the fingers' distance scales the ball by 1.1, and one of -20 by 0.9.
        // The limits keep it from vanishing, or from turning over at a change below -200.
        const float scale = Clamp(ball->transform().localScale().x * (1 + gesture.deltaPinch / 200), 0.4f, 3.0f);
        ball->transform().SetLocalScale({scale, scale, 1});
        // Each event stores its frame and compares the one stored before. A steady pinch is thus
        // noted once, and again only after a pause of more than ten frames. The starting value of
        // -100 lets a pinch in the very first frames count.
        if (std::exchange(pinchNoted_, Time::frameCount()) < Time::frameCount() - 10)
            Note("<color=#de6b6b>pinch</color>");
    }
    std::vector<Ref<UIImage>> dots_;
    std::deque<std::string> notes_;
    int pinchNoted_ = -100;
};

// A minute's lesson, recorded for a screen of 480 x 320 and fitted to this one.
InputTrack Lesson() {
    // Each line holds a time in seconds, the finger's number, what it does and where. The half
    // second after the first tap sets it apart, while the next two follow each other within 0.1
    // seconds to form the double tap.
    std::string text =
        "0.3 touch 0 down 300 100\n0.4 touch 0 up 300 100\n0.9 touch 0 down 330 90\n0.95 touch 0 up 330 90\n1.05 touch "
        "0 down 330 90\n1.1 touch 0 up 330 90\n";
    text += "1.6 touch 0 down 250 120\n";
    // Ten moves of 6 and 2 units lead from 250, 120 to 310, 140, the very point where the finger
    // is lifted below. Changing the steps means changing that line too.
    for (int i = 1; i <= 10; ++i)
        text += fmt::format("{} touch 0 move {} {}\n", 1.6 + i * 0.03, 250 + i * 6, 120 + i * 2);
    text += "2.0 touch 0 up 310 140\n2.4 touch 0 down 280 150\n2.4 touch 1 down 330 150\n";
    // Both fingers move at the same moments, and their distance grows from 50 to 90. They end at
    // 260 and 350, where the next lines lift them.
    for (int i = 1; i <= 10; ++i)
        text += fmt::format("{0} touch 0 move {1} 150\n{0} touch 1 move {2} 150\n", 2.4 + i * 0.03, 280 - i * 2,
                            330 + i * 2);
    text += "2.9 touch 0 up 260 150\n2.9 touch 1 up 350 150\n3.2 touch 0 down 90 90\n";
    // The finger goes down in the lower left, where the stick is, and slides to 110, 102 within
    // 0.8 seconds. It then rests there until second 9, so the hero walks on for about five seconds
    // with no further moves.
    for (int i = 1; i <= 20; ++i) text += fmt::format("{} touch 0 move {} {}\n", 3.2 + i * 0.04, 90 + i, 90 + i * 0.6f);
    text += "9 touch 0 up 110 102\n";
    InputTrack track = InputTrack::Parse(text);
    // Each axis is scaled by itself, so points keep their share of the width and height. On a
    // screen of 960 x 640 the first tap moves from 300, 100 to 600, 200.
    for (InputTrack::Entry& entry : track.entries)
        entry.event.position =
            entry.event.position * Vec2{float(Render::screenWidth()) / 480, float(Render::screenHeight()) / 320};
    return track;
}

void BuildTouch() {
    // Registered before the scene below adds the component.
    Register<FingerShow>("sample.FingerShow");
    Eye({0, 3.2f, -7}, {0, 1.2f, 0});
    Sun();
    Ground();
    Figure hero = Figure::Make({-1.5f, 0, 0});
    SceneObject::Create("Gestures").AddComponent<Gestures>();

    TextMeshRenderer& name = SceneObject::Create("Name").AddComponent<TextMeshRenderer>();
    name.SetFontSize(24);
    name.SetText("<color=#f2c46d>云游者</color> Wanderer");
    name.SetAlignment(TextAnchor::MiddleCenter);
    name.SetOutline({0.1f, 0.08f, 0.06f, 1}, 0.5f);
    // Brings the text down to the world's scale: a font size of 24 becomes 0.24 units, and the 600
    // by 60 rectangle below covers 6 by 0.6.
    name.transform().SetLocalScale(Vec3::one * 0.01f);
    // Keeps the name 1.85 above the hero's origin and gives it the camera's rotation, so it faces
    // the viewer wherever the hero walks or turns.
    EachFrame(name.sceneObject(), [hero, &name](float) {
        name.transform().SetPosition(hero.object->transform().position() + Vec3{0, 1.85f, 0});
        name.transform().SetRotation(Camera::main()->transform().rotation());
    });
    RectTransform::Of(name.sceneObject()).SetSizeDelta({600, 60});

    Transform& screen = Screen();
    Transform& notes = Panel(screen, {690, 30, 240, 250}, "Fingers");
    FingerShow& show = SceneObject::Create("Show", &screen).AddComponent<FingerShow>([](FingerShow&) {});
    // Covers the whole screen, since the dots are made as children of this object and have to
    // reach every finger.
    RectTransform::Of(show.sceneObject()).Fill();
    show.words = &RichWords(notes, {18, 50, 210, 190}, "", 15);
    show.words->raycastTarget = false;
    show.ball = &Box(screen, {560, 470, 72, 72}, Skin::rose, &Skin::disc());
    show.ball->rectTransform().SetPivot({0.5f, 0.5f});
    // The ball and the notes are there to be looked at; they let touches pass to what lies
    // beneath.
    show.ball->raycastTarget = false;

    // The lower left corner belongs to the thumb.
    UIImage& area = Box(screen, {0, 0, 380, 360}, Color::clear, nullptr);
    area.SetName("Joystick");
    // Anchors, pivot and position at zero pin the area's lower left corner to that of the screen,
    // whatever the screen's size. The size of 380 by 360 given above stays.
    area.rectTransform().SetAnchors({}, {});
    area.rectTransform().SetPivot({});
    area.rectTransform().SetAnchoredPosition({});
    UIImage& base = Box(area.transform(), {150, 190, 150, 150}, Skin::ink.withAlpha(0.6f), &Skin::disc());
    UIImage& thumb = Box(base.transform(), {}, Skin::paper.withAlpha(0.85f), &Skin::disc());
    // The finger has to land on the wide area that carries the stick, not on the two discs drawn
    // within it.
    base.raycastTarget = thumb.raycastTarget = false;
    for (UIImage* each : {&base, &thumb}) each->rectTransform().SetPivot({0.5f, 0.5f});
    // Anchored to the middle of the base, so a position of zero is the thumb's place of rest.
    thumb.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    thumb.rectTransform().SetSizeDelta({64, 64});
    thumb.rectTransform().SetAnchoredPosition({});
    OnScreenStick& stick = area.sceneObject().AddComponent<OnScreenStick>([&](OnScreenStick& added) {
        added.base = &base.rectTransform();
        added.thumb = &thumb.rectTransform();
        added.radius = 60;
        added.dynamic = false;
    });
    // Steers the hero along the ground, with the stick's up as the world's z. The step uses the
    // length of the frame, so the speed of 1.3 units per second at a full push holds if this runs
    // once per frame.
    stick.onMove.Add([hero](Vec2 way) {
        Transform& at = hero.object->transform();
        // With x first, the angle is 0 for a push up and 90 for one to the right. At rest there is
        // no direction, so the hero keeps facing the way last walked.
        if (way.length() > 0) at.SetEulerAngles({0, std::atan2(way.x, way.y) * kRadToDeg, 0});
        at.SetPosition(at.position() + Vec3{way.x, 0, way.y} * (1.3f * Time::delta()));
        hero.Walk(way.length() > 0 ? Time::time() : 0);
    });
    // The recording starts last, when the stick, the notes and the ball it plays on have been
    // built.
    Input::Play(Lesson());
}

}  // namespace

void AddInterfaceScenes() {
    SampleScenes::Add("window", "A window: pictures, both kinds of text, controls, and a list of ten thousand letters",
                      [] {
                          // The list's source is registered before BuildWindow adds it as a
                          // component.
                          Register<LetterList>("sample.LetterList");
                          BuildWindow();
                      });
    SampleScenes::Add("touch", "Fingers: taps, swipes, a pinch and the on-screen stick, played from a recording",
                      BuildTouch);
}

}  // namespace sample
