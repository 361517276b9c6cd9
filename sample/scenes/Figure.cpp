#include "sample/scenes/Figure.h"

namespace sample {
namespace {

struct Joint {
    const char* name;
    int parent;
    Vec3 place;  // in model space, in the rest pose
};
constexpr std::array<Joint, Figure::Bones> skeleton{{
    {"Hips", -1, {0, 0.78f, 0}},
    {"Chest", Figure::Hips, {0, 0.95f, 0}},
    {"Head", Figure::Chest, {0, 1.28f, 0}},
    {"LeftArm", Figure::Chest, {-0.22f, 1.2f, 0}},
    {"LeftHand", Figure::LeftArm, {-0.30f, 0.95f, 0}},
    {"RightArm", Figure::Chest, {0.22f, 1.2f, 0}},
    {"RightHand", Figure::RightArm, {0.30f, 0.95f, 0}},
    {"LeftLeg", Figure::Hips, {-0.11f, 0.74f, 0}},
    {"LeftFoot", Figure::LeftLeg, {-0.12f, 0.40f, 0}},
    {"RightLeg", Figure::Hips, {0.11f, 0.74f, 0}},
    {"RightFoot", Figure::RightLeg, {0.12f, 0.40f, 0}},
}};

constexpr Color tunic = Figure::tunic, trousers = Figure::trousers;
constexpr Color skin{0.95f, 0.76f, 0.62f, 1}, boots{0.24f, 0.17f, 0.14f, 1}, belt{0.85f, 0.65f, 0.25f, 1},
    eyes{0.14f, 0.1f, 0.12f, 1};

struct Ring {
    Vec3 center;
    float radius;
    Color color;
    int bone;
    int nextBone = -1;   // if set, the ring follows both bones half and half
    bool isHem = false;  // if true, it follows the hips and the leg on each side half and half instead
};

class Sculptor {
public:
    // Adds a tube through the rings. An end is closed only if its ring has a radius of nearly 0.
    void AddBody(std::initializer_list<Ring> rings, float depth = 1) {
        const int first = int(positions.size());
        int row = 0;
        for (const Ring& ring : rings) {
            for (int side = 0; side <= sides; ++side) {
                const float around = 2 * kPi * float(side) / sides + kPi;  // puts the texture seam at the back
                positions.push_back(ring.center +
                                    Vec3{std::sin(around) * ring.radius, 0, std::cos(around) * ring.radius * depth});
                uvs.push_back({float(side) / sides, float(row) / float(rings.size() - 1)});
                colors.push_back(ring.color);
                const float next = ring.nextBone >= 0 ? 0.5f : 0;
                const float right = Clamp01(0.5f + 0.75f * std::sin(around)) / 2;
                weights.push_back(ring.isHem ? Vec4{0.5f, 0.5f - right, right, 0} : Vec4{1 - next, next, 0, 0});
                bones.push_back(ring.isHem ? Vec4{Figure::Hips, Figure::LeftLeg, Figure::RightLeg, 0}
                                           : Vec4{float(ring.bone), float(std::max(ring.nextBone, 0)), 0, 0});
            }
            if (row++ == 0) continue;
            for (int side = 0; side < sides; ++side) {
                const int low = first + (row - 2) * (sides + 1) + side, high = low + sides + 1;
                const bool upward = rings.begin()[1].center.y > rings.begin()[0].center.y;
                if (upward)
                    for (int corner : {low, low + 1, high + 1, low, high + 1, high}) triangles.push_back(corner);
                else
                    for (int corner : {low, high + 1, low + 1, low, high, high + 1}) triangles.push_back(corner);
            }
        }
    }

    Strong<Mesh> Finish() {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetName("Figure");
        mesh->SetPositions(std::move(positions));
        mesh->SetUvs(0, std::move(uvs));
        mesh->SetColors(std::move(colors));
        mesh->SetBones(std::move(weights), std::move(bones));
        mesh->SetTriangles(std::move(triangles));
        mesh->RecalculateNormals();
        std::vector<Vec3> normals = mesh->normals();
        for (size_t first = 0; first < normals.size(); first += sides + 1)  // Each ring begins and ends at the seam.
            normals[first] = normals[first + sides] = (normals[first] + normals[first + sides]).normalized();
        mesh->SetNormals(std::move(normals));
        std::vector<Matrix4> poses;
        for (const Joint& joint : skeleton) poses.push_back(Matrix4::Translation(-joint.place));
        mesh->SetBindPoses(std::move(poses));
        return mesh;
    }

private:
    static constexpr int sides = 14;
    std::vector<Vec3> positions;
    std::vector<Vec2> uvs;
    std::vector<Color> colors;
    std::vector<Vec4> weights, bones;
    std::vector<int> triangles;
};

void AddSides(Sculptor& sculptor, float side, int arm, int leg) {
    auto at = [side](float x, float y, float z = 0) { return Vec3{x * side, y, z}; };
    sculptor.AddBody({{at(0.13f, 1.25f), 0.02f, tunic, Figure::Chest},
                      {at(0.19f, 1.23f), 0.085f, tunic, arm},
                      {at(0.25f, 1.1f), 0.078f, tunic, arm},
                      {at(0.30f, 0.95f), 0.066f, tunic, arm, arm + 1},
                      {at(0.325f, 0.83f), 0.066f, tunic, arm + 1},
                      {at(0.33f, 0.8f), 0.045f, skin, arm + 1},
                      {at(0.34f, 0.74f), 0.055f, skin, arm + 1},
                      {at(0.34f, 0.67f), 0.042f, skin, arm + 1},
                      {at(0.34f, 0.65f), 0.005f, skin, arm + 1}});
    // The tunic covers the upper thighs, too: those of a rider come out of its front.
    sculptor.AddBody({{at(0.1f, 0.82f), 0.05f, tunic, leg},
                      {at(0.11f, 0.72f), 0.1f, tunic, leg},
                      {at(0.115f, 0.62f), 0.097f, tunic, leg},
                      {at(0.115f, 0.615f), 0.095f, trousers, leg},
                      {at(0.12f, 0.5f), 0.09f, trousers, leg},
                      {at(0.12f, 0.4f), 0.08f, trousers, leg, leg + 1},
                      {at(0.12f, 0.3f), 0.08f, trousers, leg + 1},
                      {at(0.12f, 0.27f), 0.095f, boots, leg + 1},
                      {at(0.12f, 0.12f), 0.075f, boots, leg + 1},
                      {at(0.12f, 0.1f, 0.04f), 0.105f, boots, leg + 1},
                      {at(0.12f, 0, 0.05f), 0.11f, boots, leg + 1},
                      {at(0.12f, 0, 0.05f), 0.001f, boots, leg + 1}});
}

}  // namespace

Mesh& Figure::mesh() {
    static Mesh& mesh = KeepForever([] {
        Sculptor sculptor;
        sculptor.AddBody({{{0, 0.62f, 0}, 0.25f, tunic, Hips, -1, true},
                          {{0, 0.74f, 0}, 0.235f, tunic, Hips},
                          {{0, 0.86f, 0}, 0.165f, tunic, Hips},
                          {{0, 0.865f, 0}, 0.175f, belt, Hips, Chest},
                          {{0, 0.91f, 0}, 0.172f, belt, Hips, Chest},
                          {{0, 0.915f, 0}, 0.16f, tunic, Chest},
                          {{0, 1.1f, 0}, 0.195f, tunic, Chest},
                          {{0, 1.22f, 0}, 0.17f, tunic, Chest},
                          {{0, 1.29f, 0}, 0.08f, tunic, Chest},
                          {{0, 1.3f, 0}, 0.06f, skin, Chest, Head},
                          {{0, 1.36f, 0}, 0.06f, skin, Head}},
                         0.75f);
        sculptor.AddBody({{{0, 1.32f, 0.01f}, 0.03f, skin, Head},
                          {{0, 1.36f, 0.01f}, 0.12f, skin, Head},
                          {{0, 1.44f, 0.01f}, 0.175f, skin, Head},
                          {{0, 1.54f, 0.01f}, 0.19f, skin, Head},
                          {{0, 1.62f, 0}, 0.175f, skin, Head},
                          {{0, 1.7f, 0}, 0.1f, skin, Head}});
        sculptor.AddBody({{{0, 1.4f, -0.05f}, 0.16f, hair, Head},
                          {{0, 1.5f, -0.035f}, 0.195f, hair, Head},
                          {{0, 1.6f, -0.02f}, 0.205f, hair, Head},
                          {{0, 1.69f, -0.01f}, 0.16f, hair, Head},
                          {{0, 1.75f, 0}, 0.08f, hair, Head},
                          {{0, 1.765f, 0}, 0.005f, hair, Head}});
        for (float side : {-0.068f, 0.068f})
            sculptor.AddBody({{{side, 1.475f, 0.175f}, 0.001f, eyes, Head},
                              {{side, 1.485f, 0.178f}, 0.018f, eyes, Head},
                              {{side, 1.51f, 0.18f}, 0.022f, eyes, Head},
                              {{side, 1.535f, 0.178f}, 0.018f, eyes, Head},
                              {{side, 1.545f, 0.175f}, 0.001f, eyes, Head}});
        AddSides(sculptor, -1, LeftArm, LeftLeg);
        AddSides(sculptor, 1, RightArm, RightLeg);
        return sculptor.Finish();
    }());
    return mesh;
}

Figure Figure::Make(const Vec3& position, const Strong<Material>& material) {
    Figure figure;
    SceneObject& object = SceneObject::Create("Figure");
    figure.object = &object;
    std::vector<Ref<Transform>> bones;
    for (const Joint& joint : skeleton) {
        Transform& bone =
            SceneObject::Create(joint.name, joint.parent < 0 ? &object.transform() : bones[size_t(joint.parent)].get())
                .transform();
        bone.SetPosition(joint.place);
        bones.push_back(&bone);
    }
    SkinnedMeshRenderer& body = object.AddComponent<SkinnedMeshRenderer>();
    body.SetMesh(&mesh());
    body.SetBones(bones);
    body.SetRootBone(bones[0].get());
    body.SetSharedMaterial((material ? material : Paint("Custom/Character/CH_Body")).get());
    figure.body = &body;
    object.transform().SetPosition(position);
    return figure;
}

void Figure::Walk(float time) const {
    const float swing = std::sin(time * 6), lift = std::cos(time * 6);
    bone(Hips).SetLocalPosition({0, 0.78f + 0.02f * std::fabs(lift), 0});
    bone(Chest).SetLocalEulerAngles({4, swing * 6, 0});
    for (auto [arm, leg, side] : {std::tuple(LeftArm, LeftLeg, 1.0f), {RightArm, RightLeg, -1.0f}}) {
        bone(leg).SetLocalEulerAngles({swing * side * -34, 0, 0});
        bone(Bone(leg + 1)).SetLocalEulerAngles({18 + 26 * lift * side, 0, 0});
        bone(arm).SetLocalEulerAngles({swing * side * 32, 0, 0});
        bone(Bone(arm + 1)).SetLocalEulerAngles({-24, 0, 0});
    }
}

static std::string PathTo(const Transform& bone, const Transform& root) {
    return bone.parent() == &root ? bone.name() : PathTo(*bone.parent(), root) + "/" + bone.name();
}

Strong<AnimationClip> Figure::Record(float seconds, const std::function<void(float)>& pose) const {
    const int frames = int(std::ceil(seconds * 15));
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = seconds;
    std::vector<BoneMotion>& bones = clip->ChangeBones();
    for (int which = 0; which < Bones; ++which)
        bones.push_back({PathTo(bone(Bone(which)), object->transform()), {}, {}, {}});
    const Vec3 standing = bone(Hips).localPosition();
    for (int frame = 0; frame <= frames; ++frame) {
        const float time = seconds * float(frame) / float(frames);
        pose(time);
        bones[Hips].position.times.push_back(time);
        bones[Hips].position.values.push_back(bone(Hips).localPosition());
        for (int which = 0; which < Bones; ++which) {
            bones[size_t(which)].rotation.times.push_back(time);
            bones[size_t(which)].rotation.values.push_back(bone(Bone(which)).localRotation());
        }
    }
    bone(Hips).SetLocalPosition(standing);
    for (int which = 0; which < Bones; ++which) bone(Bone(which)).SetLocalRotation({});
    return clip;
}

void Figure::KeepWalking(float phase) const {
    EachFrame(*object, [figure = *this, phase](float time) { figure.Walk(time + phase); });
}

}  // namespace sample
