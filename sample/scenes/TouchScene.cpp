// Touch gestures and the on-screen joystick, by touch or mouse. A recording demonstrates them once at the start.
#include "engine/core/Time.h"
#include "engine/input/Gestures.h"
#include "engine/input/InputTrack.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

// Marks each finger on the screen and lists the gestures that were recognised.
class FingerShow : public Component {
public:
    // BuildTouch fills in both right after adding the component. The gesture handlers use them
    // unchecked, so they must be set before the first gesture arrives.
    Ref<TextMeshGraphic> words;
    Ref<UIImage> ball;

    void Start() override {
        Gestures::simpleTap.Add({this, &FingerShow::Tap});
        Gestures::doubleTap.Add({this, &FingerShow::DoubleTap});
        Gestures::swipe.Add({this, &FingerShow::Swipe});
        Gestures::swipeEnd.Add({this, &FingerShow::SwipeEnd});
        Gestures::pinch.Add({this, &FingerShow::Pinch});
    }
    // Keeps one dot for each finger of the largest touch so far and switches off those not needed.
    // After two fingers become one, dot 0 follows the finger and dot 1 is disabled, ready for
    // reuse.
    void Update() override {
        std::vector<Vec2> fingers;
        for (const Touch& touch : Input::touches()) fingers.push_back(touch.position);
        // The mouse stands in for a finger when there are no touches, so a touch is not marked
        // twice.
        if (fingers.empty() && Input::IsMouseHeld(0)) fingers.push_back(Input::mousePosition());
        // Runs to the larger of the two counts. A missing dot is appended when i reaches the end,
        // so dots_[i] exists in every round.
        for (size_t i = 0; i < dots_.size() || i < fingers.size(); ++i) {
            if (i == dots_.size()) {
                dots_.push_back(&Box(transform(), {0, 0, 56, 56}, Skin::gold.withAlpha(0.55f), &Skin::disc()));
                // A dot lies right under the finger and would otherwise catch the touch meant for
                // the joystick.
                dots_[i]->raycastTarget = false;
                dots_[i]->rectTransform().SetPivot({0.5f, 0.5f});
            }
            dots_[i]->SetEnabled(i < fingers.size());
            if (i < fingers.size()) dots_[i]->transform().SetPosition({fingers[i].x, fingers[i].y, 0});
        }
    }
    // Keeps the six newest notes, the oldest on top, and rebuilds the whole text each time.
    void Note(const std::string& what) {
        notes_.push_back(what);
        if (notes_.size() > 6) notes_.pop_front();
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
    // Adds each movement to the ball's place, so a swipe pushes the ball wherever on the screen it
    // begins. The note waits for SwipeEnd, which gives one entry for the whole swipe.
    void Swipe(const Gesture& gesture) {
        ball->transform().SetPosition(ball->transform().position() +
                                      Vec3{gesture.deltaPosition.x, gesture.deltaPosition.y, 0});
    }
    void SwipeEnd(const Gesture& gesture) {
        Note(fmt::format("<color=#5bbd99>swipe</color>  {}", boost::describe::enum_to_string(gesture.swipe, "")));
    }
    // A spread of 20 enlarges the ball by a tenth. The clamp keeps it between 0.4 and 3, so it can
    // neither vanish nor flip.
    void Pinch(const Gesture& gesture) {
        const float scale = Clamp(ball->transform().localScale().x * (1 + gesture.deltaPinch / 200), 0.4f, 3.0f);
        ball->transform().SetLocalScale({scale, scale, 1});
        // The exchange stores this frame and yields that of the previous pinch event. A note
        // appears after a pause of more than 10 frames: with the last event in frame 130, frame
        // 140 stays silent and frame 141 notes a new pinch.
        if (std::exchange(pinchNoted_, Time::frameCount()) < Time::frameCount() - 10)
            Note("<color=#de6b6b>pinch</color>");
    }
    std::vector<Ref<UIImage>> dots_;
    std::deque<std::string> notes_;
    // Far enough back that the very first pinch is noted even in frame 0.
    int pinchNoted_ = -100;
};

// The recorded demonstration. Its positions count in steps of two canvas units.
InputTrack Lesson(const Canvas& canvas) {
    // One tap, then two in quick succession for the double tap.
    std::string text =
        "0.3 touch 0 down 300 100\n0.4 touch 0 up 300 100\n0.9 touch 0 down 330 90\n0.95 touch 0 up 330 90\n1.05 touch "
        "0 down 330 90\n1.1 touch 0 up 330 90\n";
    text += "1.6 touch 0 down 250 120\n";
    // The swipe takes ten steps from (250, 120) to (310, 140), the point where the finger is then
    // lifted.
    for (int i = 1; i <= 10; ++i)
        text += fmt::format("{} touch 0 move {} {}\n", 1.6 + i * 0.03, 250 + i * 6, 120 + i * 2);
    text += "2.0 touch 0 up 310 140\n2.4 touch 0 down 280 150\n2.4 touch 1 down 330 150\n";
    // Two fingers part from 50 to 90 steps in 0.3 seconds, both at the same height, and lift where
    // they stopped.
    for (int i = 1; i <= 10; ++i)
        text += fmt::format("{0} touch 0 move {1} 150\n{0} touch 1 move {2} 150\n", 2.4 + i * 0.03, 280 - i * 2,
                            330 + i * 2);
    text += "2.9 touch 0 up 260 150\n2.9 touch 1 up 350 150\n3.2 touch 0 down 75 85\n";
    // The thumb moves in a circle, and so does the hero.
    for (int i = 0; i <= 240; ++i) {
        // The thumb first slides out to 30 steps, which is the stick's full radius of 60 canvas
        // units. It rests there until step 10, then circles by 1/40 radian a step and ends at
        // 5.75, a little short of a full turn.
        const float way = std::min(float(i) / 5, 1.0f) * 30, angle = std::max(0.0f, float(i) - 10) / 40;
        text += fmt::format("{} touch 0 move {} {}\n", 3.2 + i * 0.04, 75 + way * std::cos(angle),
                            85 + way * std::sin(angle));
    }
    text += "13 touch 0 up 75 85\n";
    InputTrack track = InputTrack::Parse(text);
    // Turns steps into screen pixels: at a scale factor of 1.5, x 75 becomes 225. Without this the
    // lesson would miss the joystick on other screen sizes.
    for (InputTrack::Entry& entry : track.entries) entry.event.position *= 2 * canvas.scaleFactor();
    return track;
}

// The lighter discs are fractions of the width, so a marble keeps its look at any size.
UIImage& MakeMarble(Transform& parent, const Rect& place) {
    UIImage& marble = Box(parent, place, Skin::rose, &Skin::disc());
    marble.rectTransform().SetPivot({0.5f, 0.5f});
    const float size = place.width;
    Box(marble.transform(), {size * 0.08f, size * 0.05f, size * 0.8f, size * 0.8f}, {0.95f, 0.55f, 0.52f, 1},
        &Skin::disc());
    Box(marble.transform(), {size * 0.22f, size * 0.14f, size * 0.3f, size * 0.22f}, Color::white.withAlpha(0.65f),
        &Skin::disc());
    for (Graphic* each : marble.sceneObject().GetComponentsInChildren<Graphic>()) each->raycastTarget = false;
    return marble;
}

void BuildTouch() {
    Register<FingerShow>("sample.FingerShow");
    Eye({0, 3.2f, -7}, {0, 1.2f, 0});
    Sun();
    Ground();
    Figure hero = Figure::Make({-1.5f, 0, 0});
    SceneObject::Create("Gestures").AddComponent<Gestures>();

    TextMeshRenderer& name = Sign("<color=#f2c46d>云游者</color> Wanderer", {}, 0.24f);
    name.sceneObject().SetName("Name");
    EachFrame(name.sceneObject(), [hero, &name](float) {
        name.transform().SetPosition(hero.object->transform().position() + Vec3{0, 1.85f, 0});
    });

    Transform& screen = Screen();
    Transform& notes = Panel(screen, {28, 28, 240, 190}, "Fingers  手势");
    FingerShow& show = SceneObject::Create("Show", &screen).AddComponent<FingerShow>();
    RectTransform::Of(show.sceneObject()).Fill();
    show.words = &RichWords(notes, {18, 50, 210, 130}, "", 15);
    show.words->raycastTarget = false;
    show.ball = &MakeMarble(screen, {0, 0, 84, 84});
    show.ball->rectTransform().SetAnchors({1, 0}, {1, 0});
    show.ball->rectTransform().SetAnchoredPosition({-260, 170});

    // The joystick's area is the lower left corner.
    UIImage& area = Box(screen, {0, 0, 380, 360}, Color::clear, nullptr);
    area.SetName("Joystick");
    area.rectTransform().SetAnchors({}, {});
    area.rectTransform().SetPivot({});
    area.rectTransform().SetAnchoredPosition({});
    UIImage& base = Box(area.transform(), {150, 190, 150, 150}, Skin::paper.withAlpha(0.35f), &Skin::disc());
    UIImage& inside = Box(base.transform(), {2, 2, 146, 146}, Skin::ink.withAlpha(0.65f), &Skin::disc());
    UIImage& thumb = Box(base.transform(), {}, Skin::paper.withAlpha(0.9f), &Skin::disc());
    // Leaves the clear area as the one target, so a press beside the drawn disc still reaches the
    // stick.
    base.raycastTarget = inside.raycastTarget = thumb.raycastTarget = false;
    // The new pivot puts the base's centre where its corner was, at (150, 170) from the lower
    // left. That is twice the (75, 85) at which Lesson sets the thumb down, so the two must change
    // together.
    for (UIImage* each : {&base, &thumb}) each->rectTransform().SetPivot({0.5f, 0.5f});
    thumb.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    thumb.rectTransform().SetSizeDelta({64, 64});
    thumb.rectTransform().SetAnchoredPosition({});
    OnScreenStick& stick = area.sceneObject().AddComponent<OnScreenStick>([&](OnScreenStick& added) {
        added.base = &base.rectTransform();
        added.thumb = &thumb.rectTransform();
        added.radius = 60;
        added.dynamic = false;
    });
    // Right and up on the stick become x and z on the ground, and a push to the right gives a yaw
    // of 90 degrees. At rest the heading is left alone, since atan2(0, 0) would turn the hero to
    // yaw 0.
    stick.onMove.Add([hero](Vec2 way) {
        Transform& at = hero.object->transform();
        if (way.length() > 0) at.SetEulerAngles({0, std::atan2(way.x, way.y) * kRadToDeg, 0});
        at.SetPosition(at.position() + Vec3{way.x, 0, way.y} * (1.3f * Time::delta()));
        hero.Walk(way.length() > 0 ? Time::time() : 0);
    });
    // The joystick was created later and would cover the finger dots, which are children of show.
    show.transform().SetAsLastSibling();
    // The canvas has no size before the first frame.
    EachFrame(notes.sceneObject(), [&notes, begun = false](float) mutable {
        if (!std::exchange(begun, true)) Input::Play(Lesson(*Canvas::Above(notes)));
    });
}

}  // namespace

void AddTouchScene() {
    SampleScenes::Add("touch", "Fingers: taps, swipes, a pinch and the on-screen stick, played from a recording",
                      BuildTouch);
}

}  // namespace sample
