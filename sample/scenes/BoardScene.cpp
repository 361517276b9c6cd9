// World-space canvases: a notice board with working buttons, and names with health bars over heads.
#include "engine/input/Input.h"
#include "engine/input/InputTrack.h"
#include "sample/scenes/Controls.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

constexpr float metre = 100;  // canvas units per metre

// Creates a world-space canvas of `size` canvas units.
Transform& Stand(const char* name, const Vec2& size, const Vec3& position, const Vec3& eulerAngles = {}) {
    // The scale turns canvas units into metres: a board of 340 by 150 units becomes 3.4 m wide and
    // 1.5 m high, the size of the plank that MakeBoard puts behind it.
    SceneObject& object = SceneObject::Create(name);
    Canvas& canvas = object.AddComponent<Canvas>();
    canvas.SetKind(CanvasKind::World);
    canvas.SetScaleFactor(3);  // renders plain texts at three times the resolution
    object.AddComponent<GraphicRaycaster>();
    canvas.rectTransform().SetSizeDelta(size);
    canvas.transform().SetLocalScale(Vec3::one / metre);
    canvas.transform().SetPosition(position);
    canvas.transform().SetEulerAngles(eulerAngles);
    return canvas.transform();
}

struct Job {
    const char *title, *chinese, *text, *sign;
};
constexpr Job jobs[] = {{"A lost kite", "丢失的风筝", "Last seen over the willow by the bridge.", "gem"},
                        {"Lamp oil", "三罐灯油", "Three jars for the harbour, before dusk.", "coin"}};

void MakeJob(Transform& board, const Rect& place, const Job& job) {
    Transform& sheet = Box(board, place, {0.95f, 0.91f, 0.8f, 1}).transform();
    const Color ink{0.25f, 0.19f, 0.13f, 1};
    Words(sheet, {14, 6, place.width - 60, 20}, job.title, 15, ink);
    Words(sheet, {14, 24, place.width - 60, 16}, job.chinese, 11, ink.withAlpha(0.7f));
    Words(sheet, {14, 42, place.width - 28, 34}, job.text, 11, ink.withAlpha(0.85f));
    RichWords(sheet, {place.width - 42, 8, 30, 30}, fmt::format("<sprite name=\"{}\">", job.sign), 22);
    Button& take = PushButton(sheet, {14, 82, 96, 28}, "Take it 接受", {0.36f, 0.55f, 0.42f, 1});
    // PushButton returns just the button, so its label is looked up among the children, to shrink
    // it here and to change its words after the press.
    Text& label = *take.sceneObject().GetComponentInChildren<Text>();
    label.SetFontSize(13);
    // BuildBoard finds the button by this name: the job with the sign "gem" gives "Take gem".
    take.SetName(fmt::format("Take {}", job.sign));
    take.onClick.Add([&take, &label] {
        label.SetText("Yours 已接受");
        // A job can be taken once; after that the button ignores further presses.
        take.SetInteractable(false);
    });
}

void MakeBoard(const Vec3& foot, float turn) {
    const Strong<Material> wood = Paint("Scene/Lit", {0.45f, 0.31f, 0.2f, 1});
    const Quat way = Quat::Euler({0, turn, 0});
    // Both the offset and the box turn by the same angle, so all the beams turn about `foot` as
    // one piece.
    auto beam = [&](const Vec3& at, const Vec3& size) { Put(Mesh::cube(), wood, foot + way * at, size, {0, turn, 0}); };
    beam({-1.75f, 1.1f, 0.06f}, {0.12f, 2.2f, 0.12f});
    beam({1.75f, 1.1f, 0.06f}, {0.12f, 2.2f, 0.12f});
    beam({0, 1.35f, 0.06f}, {3.4f, 1.5f, 0.05f});
    beam({0, 2.2f, 0.04f}, {3.8f, 0.1f, 0.3f});
    // The plank's middle is at z 0.06 and it is 0.05 thick, so its front is at 0.035. The canvas
    // at z 0 hangs just before it and isn't hidden by the wood.
    Transform& board = Stand("Board", {340, 150}, foot + way * Vec3{0, 1.35f, 0}, {0, turn, 0});
    MakeJob(board, {8, 14, 158, 122}, jobs[0]);
    MakeJob(board, {174, 14, 158, 122}, jobs[1]);
}

// A name and a health bar that always face the camera.
void MakeSign(const Figure& who, const std::string& name, float health) {
    Transform& sign = Stand("Sign", {140, 40}, {});
    TextMeshGraphic& words = RichWords(sign, {0, 0, 140, 24}, name, 17);
    words.SetAlignment(TextAnchor::MiddleCenter);
    words.SetOutline({0.1f, 0.08f, 0.06f, 1}, 0.5f);
    Slider& bar = MakeSlider(sign, {30, 27, 80, 8}, health);
    bar.handleRect->sceneObject().SetActive(false);
    // The figure is captured by value because the caller's variable is gone when the frames run;
    // the sign belongs to the scene and can be a reference.
    EachFrame(sign.sceneObject(), [who, &sign](float) {
        sign.SetPosition(who.object->transform().position() + Vec3{0, 1.95f, 0});
        // Taking over the camera's rotation, instead of aiming at its position, keeps the sign
        // parallel to the picture, so the text isn't skewed near the edges.
        if (Camera* eye = Camera::main()) sign.SetRotation(eye->transform().rotation());
    });
}

void BuildBoard() {
    Camera& eye = Eye({0.3f, 1.9f, -4.4f}, {0.1f, 1.25f, 0}, 42);
    Sun();
    Ground();
    if (!EventSystem::current()) SceneObject::Create("Events").AddComponent<EventSystem>();
    MakeBoard({0.55f, 0, 0.4f}, 14);
    Figure reader = Figure::Make({-1.75f, 0, -0.4f});
    reader.object->transform().SetEulerAngles({0, 60, 0});
    MakeSign(reader, "<color=#f2c46d>小雨</color> Xiaoyu", 0.8f);

    // Clicks the button of the first job.
    EachFrame(SceneObject::Create("Hand"), [&eye, pressed = false](float time) mutable {
        // Lets one frame through, the first after 0.8 s. At 0.79 the time check returns; at 0.81
        // `exchange` gives the old false and stores true; from then on it gives true and returns.
        if (std::exchange(pressed, time > 0.8f) || time <= 0.8f) return;
        // The button is 96 by 28 units, so {48, -14} is its middle. The point goes through the
        // camera because the canvas stands in the world while the mouse works in screen positions.
        const Vec2 at = eye.WorldToScreen(SceneObject::Find("Take gem")->transform().TransformPoint({48, -14, 0})).xy();
        Input::Play(InputTrack::Parse(
            fmt::format("0 mouse 0 move {0} {1}\n0.2 mouse 0 down {0} {1}\n0.4 mouse 0 up {0} {1}\n", at.x, at.y)));
    });
}

}  // namespace

void AddBoardScene() {
    SampleScenes::Add("board", "Canvases in the world: a notice board to press, and signs over heads", BuildBoard);
}

}  // namespace sample
