// A developer's panel in immediate mode: each frame calls a function for every control. The controls act on the objects
// behind the panel.
#include "engine/core/Time.h"
#include "engine/ui/immediate/ImmediateDrawer.h"
#include "sample/scenes/Kit.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

class Workshop : public ImmediateDrawer {
public:
    void OnGUI() override {
        Label("Workshop  工坊");
        BeginRow();
        if (HeldButton("<<")) yaw_ -= 90 * Time::unscaledDelta();
        if (HeldButton(">>")) yaw_ += 90 * Time::unscaledDelta();
        if (Button("Add a sphere")) Add(Mesh::sphere());
        if (Button("Add a cube")) Add(Mesh::cube());
        EndRow();
        name_ = TextField(name_, Vec2{240, 0});
        round_ = Toggle(round_, "in a circle");
        pushed_ = BeginScrollView(pushed_);
        for (size_t i = 0; i < things_.size(); ++i) {
            SceneObject& thing = things_[i]->sceneObject();
            BeginRow();
            const bool shown = Toggle(thing.activeSelf(), "", Vec2{34, 0});
            if (shown != thing.activeSelf()) thing.SetActive(shown);
            Label(thing.name());
            EndRow();
        }
        EndScrollView();
        DrawGraph();
    }

    void Add(Mesh& mesh) {
        const float hue = float(things_.size()) * 0.7f;
        const Color color{0.55f + 0.4f * std::sin(hue), 0.55f + 0.4f * std::sin(hue + 2),
                          0.55f + 0.4f * std::sin(hue + 4), 1};
        things_.push_back(&Put(mesh, Paint("Scene/Lit", color), {}, Vec3::one * 0.6f));
        things_.back()->sceneObject().SetName(fmt::format("{} {}", name_, things_.size()));
    }

    void Update() override {
        for (size_t i = 0; i < things_.size(); ++i) {
            const float share = float(i) / float(things_.size());
            const Vec3 place = round_ ? Quat::Euler({0, yaw_ + 360 * share, 0}) * Vec3{0, 0, 2}
                                      : Quat::Euler({0, yaw_, 0}) * Vec3{share * 5 - 2.5f, 0, 0};
            things_[i]->transform().SetPosition(place + Vec3{1.6f, 0.3f, 0});
        }
    }

    BOOST_DESCRIBE_CLASS(Workshop, (ImmediateDrawer), (), (), ())

private:
    // A bar for the duration of each frame, in another colour from 30 ms on.
    void DrawGraph() {
        times_.push_back(Time::unscaledDelta());
        if (times_.size() > 120) times_.pop_front();
        Box("ms", Rect{700, 20, 240, 80});
        for (size_t i = 0; i < times_.size(); ++i) {
            color = times_[i] < 0.03f ? Skin::jade : Skin::gold;
            const float height = std::min(times_[i] * 1000, 80.0f);
            Picture(nullptr, Rect{700 + float(i) * 2, 100 - height, 2, height});
        }
        color = Color::white;
    }

    std::vector<Ref<MeshRenderer>> things_;
    std::deque<float> times_;
    std::string name_ = "Thing";
    bool round_ = true;
    float yaw_ = 0;
    Vec2 pushed_;
};

void BuildPanel() {
    Eye({0, 4, -8}, {0, 0.3f, 0}, 40);
    Sun();
    Ground();
    // A button below the panel, which mustn't receive the panel's clicks.
    PushButton(Screen(), {4, 4, 240, 60}, "Below").onClick.Add([] { SceneObject::Create("Pressed through"); });
    Register<Workshop>("sample.Workshop");
    Workshop& workshop = SceneObject::Create("Workshop").AddComponent<Workshop>();
    for (int i = 0; i < 30; ++i) workshop.Add(i % 2 ? Mesh::cube() : Mesh::sphere());
}

}  // namespace

void AddPanelScene() {
    SampleScenes::Add("panel", "A developer's panel written as calls: buttons, toggles, a text field, a list, a graph",
                      BuildPanel);
}

}  // namespace sample
