// Characters: all share one skeleton and its animations, but wear different clothes and carry different equipment.
#include "engine/text/Text.h"
#include "sample/models/Models.h"
#include "sample/models/Motion.h"
#include "sample/models/Palette.h"
#include "sample/models/Shape.h"
#include "sample/models/Simpler.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

MeshData DataOf(const Mesh& mesh) {
    MeshData data;
    data.positions = mesh.positions();
    data.normals = mesh.normals();
    data.colors = mesh.colors();
    data.uvs[0] = mesh.uvs(0);
    data.boneWeights = mesh.boneWeights();
    data.boneIndices = mesh.boneIndices();
    data.bindPoses = mesh.bindPoses();
    data.indices = mesh.indices();
    for (const SubMesh& part : mesh.subMeshes()) data.parts.push_back({part.firstIndex, part.indexCount});
    data.bounds = mesh.bounds();
    return data;
}

constexpr Color steel{0.74f, 0.79f, 0.86f, 1}, gold{0.95f, 0.75f, 0.32f, 1};

// ---- weapons and tools. The hand holds them at the origin; they point along y.

void Sword(Shape& sword) {
    sword.Lathe({{-0.1f, 0.02f}, {0.1f, 0.02f}}, timber, 6);
    sword.Box({0, 0.11f, 0}, {0.2f, 0.03f, 0.05f}, glow * 0.75f);
    sword.Box({0, 0.48f, 0}, {0.055f, 0.72f, 0.014f}, Color{0.78f, 0.83f, 0.9f, 1});
    sword.Lathe({{0.84f, 0.03f}, {0.93f, 0.001f}}, Color{0.78f, 0.83f, 0.9f, 1}, 4);
}

void Hammer(Shape& hammer) {
    hammer.Lathe({{-0.12f, 0.022f}, {0.42f, 0.02f}}, wood, 6);
    hammer.Box({0, 0.44f, 0}, {0.12f, 0.12f, 0.24f}, slate);
}

void Staff(Shape& staff) {
    staff.Lathe({{-0.6f, 0.022f}, {0.8f, 0.026f}}, bark, 6);
    staff.Blob({0, 0.86f, 0}, {0.08f, 0.08f, 0.08f}, glow, 0.05f);
}

void Spear(Shape& spear) {
    spear.Lathe({{-0.7f, 0.02f}, {0.95f, 0.02f}}, wood, 6);
    spear.Lathe({{0.93f, 0.02f}, {1.0f, 0.055f}, {1.26f, 0.002f}}, Color{0.78f, 0.83f, 0.9f, 1}, 4);
}

// Carried on the outer side of the left forearm.
void Shield(Shape& shield) {
    shield.turn = Quat::Euler({0, 0, 90});
    shield.offset = {-0.04f, 0.03f, -0.09f};
    shield.Lathe({{0.01f, 0.002f}, {0.02f, 0.27f}, {0.05f, 0.27f}, {0.055f, 0.24f}}, slate, 12);
    shield.Lathe({{0.05f, 0.25f}, {0.08f, 0.09f}}, wood, 12);
    shield.Lathe({{0.07f, 0.09f}, {0.12f, 0.06f}, {0.13f, 0.002f}}, gold, 10);
}

// Only heroes, monsters and pets can hold weapons, so the tools of villagers are part of their models.
constexpr Vec3 rightFist{0.33f, 0.69f, 0.03f};
void HammerInHand(Shape& hand) {
    hand.offset = rightFist;
    hand.turn = Quat::Euler({90, 0, 0});
    Hammer(hand);
}
void StaffInHand(Shape& hand) {
    hand.offset = rightFist;
    Staff(hand);
}

// ---- headgear, shoulder plates and quivers of heroes

void Helmet(Shape& head) {
    head.Lathe({{1.54f, 0.225f}, {1.62f, 0.225f}, {1.72f, 0.18f}, {1.79f, 0.09f}, {1.81f, 0.005f}}, steel, 14);
    head.Box({0, 1.575f, 0.215f}, {0.05f, 0.11f, 0.03f}, steel);
    head.Blob({0, 1.74f, -0.03f}, {0.022f, 0.16f, 0.2f}, tiles, 0);
}
void ShoulderPlates(Shape& chest) {
    for (float side : {-1.0f, 1.0f}) chest.Blob({0.21f * side, 1.235f, 0}, {0.12f, 0.075f, 0.12f}, steel, 0);
}
void Hood(Shape& head) {
    const Color green{0.24f, 0.42f, 0.28f, 1};
    head.Lathe({{1.6f, 0.232f}, {1.7f, 0.2f}, {1.79f, 0.11f}, {1.82f, 0.01f}}, green, 12);
    head.offset = {0.19f, 1.68f, 0.02f};
    head.turn = Quat::Euler({-40, 20, 8});  // the feather leans back over the hood
    head.Blob({0, 0.16f, 0}, {0.014f, 0.18f, 0.045f}, gold, 0);
}
void Quiver(Shape& chest) {
    chest.turn = Quat::Euler({0, 0, 24});
    chest.Lathe({{0, 0.055f}, {0.36f, 0.07f}}, timber, 8, {0.44f, 0.92f, -0.22f});
    for (float side : {-0.03f, 0.0f, 0.03f}) chest.Box({0.44f + side, 1.34f, -0.22f}, {0.015f, 0.14f, 0.05f}, plaster);
}
void PointedHat(Shape& head) {
    const Color violet{0.42f, 0.3f, 0.62f, 1};
    head.Lathe({{1.6f, 0.36f}, {1.63f, 0.34f}, {1.66f, 0.2f}, {1.85f, 0.12f}, {2.04f, 0.03f}, {2.06f, 0.002f}}, violet,
               14);
    head.Lathe({{1.655f, 0.212f}, {1.7f, 0.192f}}, gold, 14);
}

// ---- cloaks and braids. They swing on extra bones, which the template has in addition to those of `Figure`, straight
// down the back.

struct Strand {
    const char* name;
    int count, firstBone;
    Vec3 top;
    float length;  // length of each bone
};
constexpr Strand cloakBones{"Cloak", 5, Figure::Bones, {0, 1.22f, -0.2f}, 0.17f};
constexpr Strand braidBones{"Braid", 4, Figure::Bones + cloakBones.count, {0, 1.42f, -0.23f}, 0.14f};

// The cloak is wider at the bottom, and its sides bend around the body. It is visible from both sides.
MeshData Cloak(const Color& color) {
    constexpr int columns = 6;
    auto corner = [](int row, int column) {
        const float aside = 2 * float(column) / columns - 1, down = float(row);
        return cloakBones.top + Vec3{aside * (0.17f + 0.025f * down), -cloakBones.length * down, 0.09f * aside * aside};
    };
    Shape cloth;
    for (int row = 0; row < cloakBones.count; ++row)
        for (int column = 0; column < columns; ++column) {
            const Vec3 a = corner(row, column), b = corner(row, column + 1), c = corner(row + 1, column + 1),
                       d = corner(row + 1, column);
            const Color shade = row + 1 == cloakBones.count ? gold : color;
            cloth.Quad(a, b, c, d, shade * 0.75f);
            cloth.Quad(a, d, c, b, shade);
        }
    return cloth.Finish();
}
MeshData Braid(const Color& color) {
    Shape hair;
    for (int i = 0; i <= 2 * braidBones.count; ++i) {
        const float size = 0.075f - 0.003f * float(i);
        hair.Blob(braidBones.top - Vec3::up * (braidBones.length / 2 * float(i)), {size, size, size * 0.8f}, color, 0);
    }
    hair.Blob(braidBones.top - Vec3::up * (braidBones.length * (braidBones.count - 0.3f)), Vec3::one * 0.062f, gold, 0);
    return hair.Finish();
}

struct Look {
    const char* name;
    Color tunic, trousers, hair;
    void (*onHead)(Shape& head) = nullptr;
    void (*onChest)(Shape& chest) = nullptr;
    const Strand* strand = nullptr;
    Color cloak = {};
    void (*inHand)(Shape& hand) = nullptr;
};
constexpr std::array looks{Look{"Knight",
                                {0.24f, 0.42f, 0.66f, 1},
                                {0.34f, 0.33f, 0.38f, 1},
                                Figure::hair,
                                Helmet,
                                ShoulderPlates,
                                &cloakBones,
                                {0.66f, 0.2f, 0.2f, 1}},
                           Look{"Ranger",
                                {0.34f, 0.52f, 0.32f, 1},
                                {0.46f, 0.36f, 0.26f, 1},
                                {0.72f, 0.42f, 0.2f, 1},
                                Hood,
                                Quiver,
                                &braidBones},
                           Look{"Mage",
                                {0.5f, 0.36f, 0.7f, 1},
                                {0.3f, 0.25f, 0.42f, 1},
                                {0.16f, 0.13f, 0.2f, 1},
                                PointedHat,
                                nullptr,
                                &cloakBones,
                                {0.36f, 0.26f, 0.55f, 1}},
                           Look{"Figure", Figure::tunic, Figure::trousers, Figure::hair},
                           Look{.name = "Smith",
                                .tunic = {0.55f, 0.33f, 0.22f, 1},
                                .trousers = {0.25f, 0.25f, 0.28f, 1},
                                .hair = {0.14f, 0.12f, 0.12f, 1},
                                .inHand = HammerInHand},
                           Look{"Gardener", {0.5f, 0.66f, 0.36f, 1}, {0.86f, 0.8f, 0.68f, 1}, {0.12f, 0.1f, 0.13f, 1}},
                           Look{.name = "Elder",
                                .tunic = {0.62f, 0.52f, 0.7f, 1},
                                .trousers = {0.36f, 0.3f, 0.42f, 1},
                                .hair = {0.88f, 0.87f, 0.84f, 1},
                                .inHand = StaffInHand},
                           Look{"Traveller",
                                {0.78f, 0.36f, 0.3f, 1},
                                {0.3f, 0.33f, 0.42f, 1},
                                {0.78f, 0.55f, 0.25f, 1},
                                nullptr,
                                nullptr,
                                &braidBones}};

// Adds a part to a skinned mesh. For each of its corners, `hold` returns two bone indices and the weight of the second
// bone.
void Attach(MeshData& mesh, const MeshData& part, const std::function<Vec3(const Vec3& corner)>& hold) {
    const int first = int(mesh.positions.size());
    auto append = [](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); };
    append(mesh.positions, part.positions);
    append(mesh.normals, part.normals);
    append(mesh.colors, part.colors);
    mesh.uvs[0].resize(mesh.positions.size());
    for (const Vec3& corner : part.positions) {
        const auto [bone, next, share] = hold(corner);
        mesh.boneWeights.push_back({1 - share, share, 0, 0});
        mesh.boneIndices.push_back({bone, next, 0, 0});
    }
    for (int index : part.indices) mesh.indices.push_back(first + index);
    mesh.parts.back().indexCount += int(part.indices.size());
}

// Attaches a cloak or braid so that it bends smoothly from bone to bone.
void Hang(MeshData& mesh, const Strand& strand, const MeshData& part) {
    for (const Strand& each : {cloakBones, braidBones})
        for (int i = 0; i < each.count; ++i) {
            mesh.boneNames.push_back(fmt::format("{}{}", each.name, i + 1));
            mesh.bindPoses.push_back(Matrix4::Translation(Vec3::up * (each.length * float(i)) - each.top));
        }
    Attach(mesh, part, [&](const Vec3& corner) {
        const float place = std::clamp((strand.top.y - corner.y) / strand.length - 0.5f, 0.0f, float(strand.count - 1));
        const float bone = std::min(std::floor(place), float(strand.count - 2));
        return Vec3(float(strand.firstBone) + bone, float(strand.firstBone) + bone + 1, place - bone);
    });
}

MeshData Dressed(MeshData mesh, const Look& look) {
    for (Color& color : mesh.colors) {
        if (color == Figure::tunic)
            color = look.tunic;
        else if (color == Figure::trousers)
            color = look.trousers;
        else if (color == Figure::hair)
            color = look.hair;
    }
    auto wear = [&](Figure::Bone bone, void (*make)(Shape&)) {
        Shape shape;
        if (make) make(shape), Attach(mesh, shape.Finish(), [&](const Vec3&) { return Vec3(float(bone), 0, 0); });
    };
    wear(Figure::Head, look.onHead);
    wear(Figure::Chest, look.onChest);
    wear(Figure::RightHand, look.inHand);
    if (look.strand == &cloakBones) Hang(mesh, cloakBones, Cloak(look.cloak));
    if (look.strand == &braidBones) Hang(mesh, braidBones, Braid(look.hair));
    return mesh;
}

// The blob shadow under the feet.
MeshData Spot() {
    constexpr int sides = 20;
    MeshData spot;
    auto corner = [&](const Vec3& place, float dark) {
        spot.positions.push_back(place);
        spot.normals.push_back(Vec3::up);
        spot.colors.push_back({0.06f, 0.08f, 0.16f, dark});
        spot.uvs[0].push_back({});
    };
    corner({}, 0.5f);
    for (int ring = 1; ring <= 2; ++ring)
        for (int side = 0; side < sides; ++side)
            corner(HeadingDirection(360.0f * float(side) / sides) * (0.22f * float(ring)), ring == 1 ? 0.38f : 0);
    for (int side = 0; side < sides; ++side) {
        int a = 1 + side, b = 1 + (side + 1) % sides;
        spot.indices.insert(spot.indices.end(), {0, a, b, a, a + sides, b + sides, a, b + sides, b});
    }
    spot.parts = {{0, int(spot.indices.size())}};
    spot.bounds = Bounds::MinMax({-0.5f, 0, -0.5f}, {0.5f, 0, 0.5f});
    return spot;
}

// ---- animations. All start and end in nearly the same pose, so that they blend well.

using Bone = Figure::Bone;

struct Mover {
    const Figure& figure;
    Transform& weapon;  // the slot in the right hand (HP_RH in the template)
    void Turn(Bone bone, const Vec3& degrees) const { figure.bone(bone).SetLocalEulerAngles(degrees); }
    void Hips(const Vec3& place) const { figure.bone(Figure::Hips).SetLocalPosition(Vec3{0, 0.78f, 0} + place); }
    // Tilts the weapon forward: 0 degrees is along the arm, 90 at a right angle to it. Between attacks, the weapon is
    // held nearly upright, since a long weapon would otherwise stick in whoever stands in front.
    void Tilt(float degrees) const { weapon.SetLocalEulerAngles({degrees, 0, 0}); }
    void Rest() const {
        for (const Ref<Transform>& bone : figure.body->bones()) bone->SetLocalRotation(Quat::identity);
        Hips({});
        Tilt(upright);
    }
    static constexpr float upright = 25, forward = 90;
};

// Rises quickly to 1 at `peak` and falls slowly back to 0: the progress of a hit or a bow.
float Swell(float share, float peak) {
    return share < peak ? std::sin(share / peak * kPi / 2) : std::cos((share - peak) / (1 - peak) * kPi / 2);
}

void Stand(const Mover& m, float share) {
    const float breath = std::sin(share * 2 * kPi);
    m.Hips({0, 0.006f * breath, 0});
    m.Turn(Figure::Chest, {2 * breath, 0, 0});
    m.Turn(Figure::Head, {-2 * breath, 8 * breath, 0});
    m.Turn(Figure::LeftArm, {0, 0, -4 - 2 * breath});
    m.Turn(Figure::RightArm, {0, 0, 4 + 2 * breath});
}

// Poses a walking character. The foot on the ground moves back as fast as the ground passes below a hero at the usual
// speed (actorinitconfig.json), so it doesn't slide. Then it is lifted and swings forward. The left foot touches the
// ground at a quarter of the cycle.
constexpr float roundOfSteps = 0.35f;  // duration of one walk cycle in seconds
void Walk(const Mover& m, float share) {
    constexpr float thigh = 0.34f, shin = 0.4f, stride = 0.29f, hip = 0.68f, lift = 0.15f, carries = 0.4f;
    m.figure.Walk(share * 2 * kPi / 6);                            // poses the arms and the chest
    m.Tilt(Mover::upright + 24 + 20 * std::sin(share * 2 * kPi));  // the weapon hardly swings with the arm
    m.Hips({0, hip + 0.04f - 0.78f + 0.025f * std::fabs(std::cos(share * 2 * kPi)), 0});
    for (auto [leg, steps] : {std::pair(Figure::LeftLeg, 0.25f), {Figure::RightLeg, 0.75f}}) {
        const float since = share - steps - std::floor(share - steps);
        const float swing = Clamp01((since - carries) / (1 - carries));
        const float ahead = swing > 0 ? -stride * std::cos(swing * kPi) : stride * (1 - 2 * since / carries);
        const float down = hip - lift * std::sin(swing * kPi);
        const float way = std::min(std::hypot(ahead, down), (thigh + shin) * 0.999f);
        const float knee = std::acos((thigh * thigh + shin * shin - way * way) / (2 * thigh * shin));
        const float bend = std::acos((thigh * thigh + way * way - shin * shin) / (2 * thigh * way));
        m.Turn(leg, {(std::atan2(-ahead, down) - bend) * kRadToDeg, 0, 0});
        m.Turn(Bone(leg + 1), {180 - knee * kRadToDeg, 0, 0});
    }
}

// The three attacks: from the right shoulder down, from the left up, and with both hands from above. At the moment of
// the hit, which skillconfig.json defines, the weapon points at the enemy and stays there briefly.
void Strike(const Mover& m, float share, int which) {
    const float lands = which == 2 ? 0.42f : 0.37f;
    const auto over = [&](float from, float to) { return SmoothStep(0, 1, InverseLerp(from, to, share)); };
    const float drawn = over(0, 0.2f), blow = over(lands - 0.14f, lands), back = over(lands + 0.2f, 1);
    const float draw = drawn * (1 - blow), reach = blow * (1 - back);
    const float side = which == 2 ? 0 : which == 1 ? 1 : -1;
    m.Hips({0, -0.07f * reach, 0.35f * reach - 0.06f * draw});
    m.Turn(Figure::Chest, {16 * reach - 8 * draw, side * (30 * reach - 35 * draw), 0});
    m.Turn(Figure::Head, {-10 * reach, side * (25 * draw - 20 * reach), 0});
    m.Turn(Figure::RightArm, {-150 * draw - 20 * reach, 0, 0});
    m.Turn(Figure::RightHand, {-50 * draw, 0, 0});
    m.Tilt(Lerp(Mover::upright, Mover::forward, drawn * (1 - back)));
    m.Turn(Figure::LeftArm,
           which == 2 ? Vec3{-150 * draw - 20 * reach, 0, 0} : Vec3{25 * reach, 0, -20 * (draw + reach)});
    m.Turn(Figure::RightLeg, {-38 * reach, 0, 0});
    m.Turn(Figure::RightFoot, {24 * reach, 0, 0});
    m.Turn(Figure::LeftLeg, {26 * reach, 0, 0});
    m.Turn(Figure::LeftFoot, {12 * reach, 0, 0});
}

// Raises both hands and pushes them forward.
void Cast(const Mover& m, float share) {
    const float up = Swell(share, 0.45f), push = Swell(Clamp01((share - 0.4f) / 0.6f), 0.25f);
    m.Hips({0, 0.02f * up, 0});
    m.Turn(Figure::Chest, {-10 * up + 18 * push, 0, 0});
    m.Turn(Figure::Head, {-12 * up + 8 * push, 0, 0});
    for (auto [arm, side] : {std::pair(Figure::LeftArm, -1.0f), {Figure::RightArm, 1.0f}}) {
        m.Turn(arm, {-135 * up + 45 * push, 0, 14 * side * up});
        m.Turn(Bone(arm + 1), {-25 * up + 20 * push, 0, 0});
    }
    m.Tilt(Mover::upright + 125 * up);
}

void TakeHit(const Mover& m, float share) {
    const float back = Swell(share, 0.2f);
    m.Hips({0, -0.03f * back, -0.08f * back});
    m.Turn(Figure::Chest, {-22 * back, 10 * back, 0});
    m.Turn(Figure::Head, {16 * back, 0, 0});
    m.Turn(Figure::LeftArm, {-30 * back, 0, -25 * back});
    m.Turn(Figure::RightArm, {-30 * back, 0, 25 * back});
    m.Tilt(Mover::upright + 40 * back);
}

// Falls to the ground and stays there.
void Die(const Mover& m, float share) {
    const float knees = Clamp01(share / 0.4f), fall = Clamp01((share - 0.3f) / 0.5f) * Clamp01((share - 0.3f) / 0.5f);
    m.Hips({0, -0.3f * knees - 0.33f * fall, -0.25f * fall});
    m.Turn(Figure::Hips, {-88 * fall, 0, 0});
    m.Turn(Figure::Chest, {18 * knees * (1 - fall), 0, 0});
    m.Turn(Figure::LeftArm, {0, 0, -50 * fall});
    m.Turn(Figure::RightArm, {0, 0, 60 * fall});
    m.Turn(Figure::RightHand, {0, 90 * fall, 0});  // lays the weapon down beside the body
    m.Tilt(Lerp(Mover::upright, Mover::forward, fall));
    for (auto leg : {Figure::LeftLeg, Figure::RightLeg}) {
        m.Turn(leg, {-60 * knees * (1 - fall), 0, 0});
        m.Turn(Bone(leg + 1), {110 * knees * (1 - fall), 0, 0});
    }
}

void Jump(const Mover& m, float share) {
    const float air = std::sin(share * kPi);
    m.Hips({0, 0.05f * air, 0});
    for (auto leg : {Figure::LeftLeg, Figure::RightLeg}) {
        m.Turn(leg, {-45 * air, 0, 0});
        m.Turn(Bone(leg + 1), {70 * air, 0, 0});
    }
    m.Turn(Figure::LeftArm, {-70 * air, 0, -20 * air});
    m.Turn(Figure::RightArm, {-70 * air, 0, 20 * air});
    m.Tilt(Mover::upright + 60 * air);
}

// Waves a hand in welcome.
void Greet(const Mover& m, float share) {
    const float up = std::min(1.0f, 5 * std::sin(share * kPi)), wave = std::sin(share * 6 * kPi);
    Stand(m, share);
    m.Turn(Figure::RightArm, {-20 * up, 0, 140 * up});
    m.Turn(Figure::RightHand, {0, 0, up * (20 + 22 * wave)});
    m.Tilt(Lerp(Mover::upright, Mover::forward, up));
}

// Sits on a mount.
void Sit(const Mover& m, float share) {
    Stand(m, share);
    for (auto [leg, side] : {std::pair(Figure::LeftLeg, -1.0f), {Figure::RightLeg, 1.0f}}) {
        m.Turn(leg, {-62, 0, 24 * side});
        m.Turn(Bone(leg + 1), {70, 0, 0});
    }
}

std::string PathOf(const Transform& bone, const Transform& top) {
    return bone.parent() == &top ? bone.name() : PathOf(*bone.parent(), top) + "/" + bone.name();
}

// Records the rotations of all bones and of the weapon's slot, and the position of the hips.
Strong<AnimationClip> Record(const Mover& mover, float seconds, bool loop,
                             const std::function<void(float share)>& pose) {
    std::vector<Ref<Transform>> moved = mover.figure.body->bones();
    moved.push_back(&mover.weapon);
    const int steps = std::max(int(seconds * 20), 12);
    Strong<AnimationClip> made = MakeAsset<AnimationClip>();
    AnimationClip& clip = *made;
    clip.length = seconds;
    clip.loop = loop;
    std::vector<BoneMotion>& bones = clip.ChangeBones();
    for (const Ref<Transform>& bone : moved)
        bones.push_back({PathOf(*bone, mover.figure.object->transform()), {}, {}, {}});
    for (int step = 0; step <= steps; ++step) {
        const float share = float(step) / float(steps);
        pose(share);
        for (size_t i = 0; i < bones.size(); ++i) {
            const Transform& bone = *moved[i];
            if (i == 0) {
                bones[i].position.times.push_back(share * seconds);
                bones[i].position.values.push_back(bone.localPosition());
            }
            bones[i].rotation.times.push_back(share * seconds);
            bones[i].rotation.values.push_back(bone.localRotation());
        }
    }
    return made;
}

// ---- equipment that heroes get at higher levels

// A golden wreath. It fits over the helmet, the hood and the pointed hat.
MeshData Hat() {
    constexpr int leaves = 9;
    Shape hat;
    hat.offset = Vec3::down * 0.1f;  // the wreath lies around the forehead
    hat.Lathe({{0, 0.235f}, {0.01f, 0.26f}, {0.05f, 0.262f}, {0.06f, 0.235f}}, gold, 18);
    for (int i = 0; i < leaves; ++i) {
        const float turn = 2 * kPi * float(i) / leaves;
        hat.Lathe({{0.04f, 0.03f}, {0.09f, 0.034f}, {0.15f, 0.002f}}, gold * 1.05f, 5,
                  {std::sin(turn) * 0.25f, 0, std::cos(turn) * 0.25f});
    }
    return hat.Finish();
}

// Six feathers on each side, the upper ones longer. They are visible from both sides.
MeshData Wings() {
    Shape wings;
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 6; ++i) {
            const float turn = (62 - 21 * float(i)) * kPi / 180, length = 0.85f - 0.08f * float(i);
            const Vec3 along{side * std::cos(turn), std::sin(turn), -0.3f},
                across{-std::sin(turn) * side, std::cos(turn), 0};
            const Vec3 root{side * 0.05f, 0.08f - 0.03f * float(i), -0.02f * float(i)},
                middle = root + along * (length * 0.6f);
            const Vec3 one = middle + across * 0.09f, other = middle - across * 0.09f, tip = root + along * length;
            const Color color = Lerp(Color{0.98f, 0.93f, 0.8f, 1}, glow, float(i) * 0.1f);
            wings.Quad(root, one, tip, other, color);
            wings.Quad(root, other, tip, one, color);
        }
    return wings.Finish();
}

}  // namespace

void WritePeople(const fs::path& target) {
    const Figure figure = Figure::Make({});
    MeshData mesh = DataOf(Figure::mesh());
    for (const Ref<Transform>& bone : figure.body->bones()) mesh.boneNames.push_back(bone->name());
    for (const Look& look : looks) {
        const std::string bundle = fmt::format("actor/{}.ab", ToLower(look.name));
        MeshData body = Dressed(mesh, look);
        AddSimplerBody(body);
        WriteGenerated(target / bundle / (std::string(look.name) + ".mesh"), body.Write());
    }
    const fs::path folder = target / "actor/figure.ab";
    WriteGenerated(folder / "Spot.mesh", Spot().Write());

    const Mover mover{figure, SceneObject::Create("HP_RH", &figure.bone(Figure::RightHand)).transform()};
    auto write = [&](const char* name, float seconds, bool loop, const std::function<void(float)>& pose,
                     std::initializer_list<float> steps = {}) {
        const auto fromRest = [&](float share) {
            mover.Rest();
            pose(share);
        };
        const Strong<AnimationClip> clip = Record(mover, seconds, loop, fromRest);
        for (float share : steps)
            clip->events.push_back({share * seconds, "OnGroundEffectEventBack", int(clip->events.size()), nullptr});
        WriteClip(folder / fmt::format("{}.data.json", name), *clip);
    };
    write("Walk", roundOfSteps, true, [&](float share) { Walk(mover, share); }, {0.25f, 0.75f});
    write("Stand", 4, true, [&](float share) { Stand(mover, share); });
    for (int which = 0; which < 3; ++which)
        write(std::array{"Strike1", "Strike2", "Strike3"}[size_t(which)], which == 2 ? 0.9f : 0.6f, false,
              [&](float share) { Strike(mover, share, which); });
    write("Cast", 1, false, [&](float share) { Cast(mover, share); });
    write("Hit", 0.4f, false, [&](float share) { TakeHit(mover, share); });
    write("Die", 1.2f, false, [&](float share) { Die(mover, share); });
    write("Rise", 0.9f, false, [&](float share) { Die(mover, 1 - share); });
    write("Jump", 0.7f, false, [&](float share) { Jump(mover, share); });
    write("Greet", 2, false, [&](float share) { Greet(mover, share); });
    write("Sit", 4, true, [&](float share) { Sit(mover, share); });

    for (auto [name, make] :
         {std::pair("Sword", &Sword), {"Hammer", &Hammer}, {"Staff", &Staff}, {"Spear", &Spear}, {"Shield", &Shield}}) {
        Shape tool;
        make(tool);
        WriteGenerated(target / fmt::format("actor/weapon/{}.ab", ToLower(name)) / fmt::format("{}.mesh", name),
                       tool.Finish().Write());
    }
    WriteGenerated(target / "actor/hat.ab/Hat.mesh", Hat().Write());
    WriteGenerated(target / "actor/wings.ab/Wings.mesh", Wings().Write());
}

}  // namespace sample
