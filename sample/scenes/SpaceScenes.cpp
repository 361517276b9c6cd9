// Scenes that demonstrate sound, physics, paths and video.
#include "engine/audio/AudioMixer.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/video/VideoPlayer.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

// Installs physics, navigation, video and silent audio for programs that otherwise only render.
void Prepare() {
    World& world = World::current();
    Physics::Install(world);
    Navigation::Install(world);
    RegisterVideoTypes();
    // A registered engine.AudioSource type is taken as the sign that a mixer is already installed.
    // That mixer is then kept, and the silent output is chosen only when there is none.
    if (!Type::Find("engine.AudioSource")) AudioMixer::Install(world, AudioMixer::Output::Silence);
}

// Sixteen notes that repeat without a gap.
Strong<AudioClip> Music() {
    // `tune` holds indices into `notes`, one for each beat. A beat of 0.4 s is 17640 samples at
    // 44100 Hz, so the 16 beats give 282240 samples, or 6.4 s of music.
    constexpr float notes[] = {262, 294, 330, 392, 440}, beat = 0.4f;
    constexpr int tune[] = {0, 2, 3, 2, 4, 3, 2, 1, 0, 1, 2, 4, 3, 1, 2, 0};
    std::vector<float> samples(size_t(44100 * beat) * std::size(tune));
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / 44100, within = std::fmod(time, beat);
        // The remainder keeps the index inside `tune` even if rounding in the float division were
        // to reach 16.
        const float pitch = notes[tune[size_t(time / beat) % std::size(tune)]];
        // The volume rises during the first 1/40 s of a beat, decays, and is forced down to zero
        // in the last 1/40 s. Each note therefore starts and ends in silence, which avoids clicks
        // between notes and where the loop starts again.
        const float shape = std::min(within * 40, 1.0f) * std::exp(-4 * within) * std::min((beat - within) * 40, 1.0f);
        // The phase counts from the start of the note, not of the tune, so both waves begin at
        // zero. The second wave is an octave lower and half as strong, and the sum can't exceed
        // 0.6.
        samples[i] = shape * (0.4f * std::sin(within * pitch * 2 * kPi) + 0.2f * std::sin(within * pitch * kPi));
    }
    return AudioClip::FromSamples(samples, 1, 44100);
}

// A hall with a wall and a gap in it, a slope and an upper level.
struct TestMap {
    std::vector<Vec3> positions;
    std::vector<int> triangles;

    void Box(const Vec3& low, const Vec3& high) {
        int first = int(positions.size());
        // The bits of `i` choose the corner: bit 0 for x, bit 1 for y, bit 2 for z. Corner 5, for
        // example, is high x, low y, high z. The index list below relies on this numbering.
        for (int i = 0; i < 8; ++i)
            positions.push_back({i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z});
        // Ten triangles for five faces: top, low z, high z, low x and high x. The underside has
        // none. Adding `first` makes the indices point past the vertices of shapes added earlier.
        for (int corner : {2, 6, 7, 2, 7, 3, 0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5})
            triangles.push_back(first + corner);
    }
    void Slope(const Vec3& low, const Vec3& high) {  // adds a slope that rises along x
        // The slope is one quad without thickness or sides.
        int first = int(positions.size());
        for (Vec3 corner :
             {Vec3{low.x, low.y, low.z}, {low.x, low.y, high.z}, {high.x, high.y, high.z}, {high.x, high.y, low.z}})
            positions.push_back(corner);
        for (int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    // Adds the shapes to both lists, then makes the visible mesh and the collider from them. A
    // second call would add the same shapes again. Callers that need the lists, such as Paths for
    // its navigation mesh, have to read them after this call.
    void Build(const Color& color) {
        Box({-10, -1, -7}, {10, 0, 7});
        // The two wall pieces leave a gap from z = 1 to z = 3, which the door in Paths fills
        // exactly.
        Box({-0.3f, 0, -7}, {0.3f, 2, 1});
        Box({-0.3f, 0, 3}, {0.3f, 2, 7});
        Box({6, 1.8f, -7}, {10, 2, -1});
        // The slope climbs 2 over a length of 4.5, about 24 degrees, and ends at x = 6, y = 2,
        // where the top of the upper level begins.
        Slope({1.5f, 0, -5}, {6, 2, -3});
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        std::vector<Vec3> corners;  // flat shading needs separate vertices for each face
        std::vector<int> order;
        for (int corner : triangles) {
            order.push_back(int(corners.size()));
            corners.push_back(positions[size_t(corner)]);
        }
        mesh->SetPositions(std::move(corners));
        mesh->SetTriangles(std::move(order));
        mesh->RecalculateNormals();
        MeshRenderer& seen = Put(*mesh, Paint("Scene/Lit", color), {});
        // The collider takes the compact lists with shared corners, not the split vertices that
        // only the shading needs.
        seen.sceneObject().AddComponent<MeshCollider>().SetTriangles(positions, triangles);
    }
};

// Makes a line on an object of its own and returns it, so that a scene can replace the points in
// each frame. Callers without points yet pass two zero points.
LineRenderer& Line(const Color& color, std::vector<Vec3> points) {
    LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
    line.SetSharedMaterial(Paint("Effect/Particle", color).get());
    line.startWidth = line.endWidth = 0.05f;
    line.SetPositions(std::move(points));
    return line;
}

void Sound() {
    Prepare();
    Eye({0, 5, -10}, {0, 0.5f, 0});
    Sun();
    Ground();
    Figure walker = Figure::Make({});
    walker.KeepWalking();
    walker.object->AddComponent<AudioListener>();
    // The walker is captured by value because the callback runs after Sound has returned.
    EachFrame(*walker.object, [walker](float time) {
        walker.object->transform().SetPosition({std::sin(time * 0.5f) * 4, 0, std::cos(time * 0.5f) * 2});
        // The path is an ellipse, 4 wide and 2 deep to each side, with a lap of about 12.6 s. This
        // heading matches the direction of travel at its four extremes and is up to about 19
        // degrees off in between.
        walker.object->transform().SetEulerAngles({0, 90 + time * 0.5f * kRadToDeg, 0});
    });
    AudioSource& music = SceneObject::Create("Music").AddComponent<AudioSource>();
    music.SetClip(Music());
    music.SetLoop(true);
    music.volume = 0.3f;
    music.Play();
    float pitches[] = {523, 659, 784};
    for (int i = 0; i < 3; ++i) {
        MeshRenderer& bell =
            Put(Mesh::sphere(), Paint("Scene/Lit", Color::FromHsv(0.1f + 0.2f * float(i), 0.6f, 0.95f)),
                {float(i - 1) * 4, 0.5f, 3});
        AudioSource& source = bell.sceneObject().AddComponent<AudioSource>();
        source.spatial = true;
        source.minDistance = 1;
        source.maxDistance = 9;
        Strong<AudioClip> clip = Bell(pitches[i]);
        // `next` is the time of the coming stroke. The bells start at 0, 1 and 2 s, and each then
        // rings every 3 s.
        EachFrame(bell.sceneObject(), [&source, clip, next = float(i)](float time) mutable {
            // `next - 3` is the time of the last stroke, so `ringing` falls from 1 to 0 in the
            // second after it, and the bell shrinks from 1.15 to its normal size. Before the first
            // stroke the value is clamped to 0.
            float ringing = std::max(0.0f, 1 - (time - next + 3));
            source.transform().SetLocalScale(Vec3::one * (1 + 0.15f * ringing));
            if (time < next) return;
            source.PlayOneShot(clip);
            // Adding to `next` instead of to `time` keeps the rhythm when a frame comes late.
            next += 3;
        });
    }
}

void Rays() {
    Prepare();
    Eye({0, 13, -13}, {0, 0, 0});
    Sun();
    TestMap().Build({0.62f, 0.66f, 0.72f, 1});
    LineRenderer& sweep = Line({0.3f, 1, 0.5f, 1}, {{}, {}});
    std::vector<LineRenderer*> rays;
    for (int i = 0; i < 24; ++i) rays.push_back(&Line({1, 0.75f, 0.2f, 1}, {{}, {}}));
    MeshRenderer& ball = Put(Mesh::sphere(), Paint("Scene/Glass", {0.4f, 0.7f, 1, 0.4f}), {}, Vec3::one * 3);
    Strong<Material> calm = Paint("Scene/Glass", {0.4f, 0.7f, 1, 0.4f}),
                     touching = Paint("Scene/Glass", {1, 0.3f, 0.3f, 0.5f});
    EachFrame(ball.sceneObject(), [=, &sweep, &ball](float time) {
        // x stays between -7 and -3, so the origin of the rays never enters the wall at x = 0.
        Vec3 from{-5 + 2 * std::sin(time * 0.4f), 0.7f, std::cos(time * 0.4f) * 3};
        for (size_t i = 0; i < rays.size(); ++i) {
            // 24 rays at steps of 15 degrees make a full circle. A ray that hits nothing is drawn
            // at its full length of 8.
            Vec3 direction = HeadingDirection(float(i) * 15);
            RaycastHit hit;
            rays[i]->SetPositions(
                {from, Physics::Raycast({from, direction}, 8, hit) ? hit.point : from + direction * 8});
        }
        RaycastHit hit;
        // The sweep swings along z = -4, where it passes over the wall, the slope and the upper
        // level.
        Vec3 above{8 * std::sin(time * 0.7f), 6, -4};
        sweep.SetPositions({above, Physics::BoxCast(above, Vec3::one * 0.3f, Vec3::down, Quat::identity, 20, hit)
                                       ? hit.point
                                       : above + Vec3::down * 7});
        // With radius 1.5 and its centre at 1.6, the sphere stays 0.1 above the floor, which
        // therefore doesn't count as an overlap. It meets the wall, 0.3 thick to each side, when x
        // is closer to 0 than 1.8.
        ball.transform().SetPosition({3 * std::cos(time * 0.5f), 1.6f, 4});
        ball.SetSharedMaterial(
            (Physics::OverlapSphere(ball.transform().position(), 1.5f).empty() ? calm : touching).get());
    });
}

void Paths() {
    Prepare();
    Eye({0, 13, -13}, {0, 0, 0});
    Sun();
    TestMap map;
    map.Build({0.72f, 0.68f, 0.6f, 1});
    Navigation::Add(NavMeshData::Build({map.positions, map.triangles}));
    MeshRenderer& door = Put(Mesh::cube(), Paint("Scene/Lit", {0.75f, 0.35f, 0.25f, 1}), {0, 1, 2}, {0.8f, 2, 2});
    NavMeshObstacle& closed = door.sceneObject().AddComponent<NavMeshObstacle>();
    // `door` and `closed` are references to scene objects, so they can be captured this way. An
    // ordinary local variable would be gone by the time the callback runs.
    EachFrame(door.sceneObject(), [&](float time) {
        // In a cycle of 12 s the door is open for 8 s and shut for 4.
        bool shut = std::fmod(time, 12.0f) > 8;
        closed.SetEnabled(shut);
        // The door is 2 high, so at y = -1.2 its top lies 0.2 below the floor. The obstacle is
        // switched together with the position, so paths and picture agree.
        door.transform().SetPosition({0, shut ? 1.0f : -1.2f, 2});
    });
    static constexpr Vec3 goals[] = {{-8, 0, -5}, {8, 2, -5}, {8, 0, 5}, {-8, 0, 5}};
    for (int i = 0; i < 3; ++i) {
        Figure figure = Figure::Make(goals[i]);
        LineRenderer& way = Line(Color::FromHsv(0.3f * float(i), 0.7f, 1), {{}, {}});
        // Figure `i` starts at goal `i` and sets out for the next one. The path is calculated anew
        // in each frame, so a figure reacts as soon as the door moves.
        EachFrame(*figure.object, [figure, &way, goal = i + 1](float time) mutable {
            Transform& at = figure.object->transform();
            NavPath path;
            Navigation::CalculatePath(at.position(), goals[size_t(goal % 4)], path);
            bool there = path.corners.size() < 2 || Distance(at.position(), path.corners.back()) < 0.2f;
            // The goal changes only after a complete path. If the door cuts the goal off, the
            // figure stops at the end of the path it gets and keeps its goal until the way is
            // open.
            if (there && path.status == NavPathStatus::Complete) ++goal;
            // Past this line there are at least two corners, so corners[1], the next point to walk
            // to, exists.
            if (there || path.corners.size() < 2) return;
            Vec3 next = MoveTowards(at.position(), path.corners[1], 2 * Time::delta());
            Vec3 direction = path.corners[1] - at.position();
            // A direction with almost no horizontal part gives no usable heading, so the figure
            // keeps its old one.
            if (direction.xz().length() > 0.01f) at.SetEulerAngles({0, Heading(direction), 0});
            at.SetPosition(next);
            figure.Walk(time);
            // Lifts only the drawn line off the floor. The step has already been taken from the
            // original corners.
            for (Vec3& corner : path.corners) corner.y += 0.1f;
            way.SetPositions(path.corners);
        });
    }
}

void Film() {
    Prepare();
    Eye({0, 2, -6}, {0, 1.6f, 0});
    Sun();
    Ground();
    MeshRenderer& screen = Put(Mesh::quad(), Paint("Custom/Common/Color", Color::white), {0, 1.7f, 0}, {4, 2.25f, 1});
    VideoPlayer& player = screen.sceneObject().AddComponent<VideoPlayer>();
    player.url = "sample/films/lights.mp4";
    player.loop = true;
    player.Play();
    // The texture is checked in each frame because the player may not have one yet, and setting it
    // again follows a change of texture.
    EachFrame(screen.sceneObject(), [&player, material = Strong<Material>(screen.sharedMaterial())](float) {
        if (player.texture()) material->SetTexture("_MainTex", player.texture());
    });
}

}  // namespace

void AddSpaceScenes() {
    SampleScenes::Add("sound", "Music, and bells around a walker, who hears them from their sides", Sound);
    SampleScenes::Add("rays", "Rays, a sweep and an overlap on a small map", Rays);
    SampleScenes::Add("paths", "Figures who walk round a door that opens and closes", Paths);
    SampleScenes::Add("film", "A film on a wall", Film);
}

}  // namespace sample
