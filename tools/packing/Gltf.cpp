#include "tools/packing/Gltf.h"

#include <numeric>

#include "engine/animation/ClipFile.h"
#include "engine/content/MeshData.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "tools/packing/GltfAnimation.h"
#include "tools/packing/GltfFile.h"
#include "tools/packing/GltfMaterial.h"
#include "tools/packing/GltfSpace.h"

namespace packing {
namespace {

using namespace engine;
namespace json = boost::json;

struct Pose {
    Vec3 position;
    Quat rotation;
    Vec3 scale = Vec3::one;
};

// A mesh asset, and the nodes of its bones.
struct PackedMesh {
    std::string name;
    std::vector<int64_t> bones;
};

class Model {
public:
    Model(const GltfFile& file, std::vector<PackedAsset>& assets) : file_(file), assets_(assets) {}

    void Read() {
        NameNodes();
        for (size_t i = 0; i < file_.List("skins").size(); ++i)
            for (int64_t joint : JointsOf(int64_t(i))) joints_.insert(joint);
        json::object tree = ReadScene();
        CheckPoints();
        AddUnusedMaterials();
        Add(file_.name(), "template", ".template.json", ToBytes(WriteJson(tree, JsonStyle::Indented)));
        std::rotate(assets_.begin(), assets_.end() - 1, assets_.end());  // puts the main asset first
        for (size_t i = 0; i < file_.List("animations").size(); ++i) ReadAnimation(int64_t(i));
    }

private:
    void Add(const std::string& name, std::string kind, const std::string& ending, Bytes bytes) {
        assets_.push_back({name, std::move(kind), name + ending, std::move(bytes), {}});
    }

    // Returns the item's name without characters that have a meaning in paths, or one made from its index. Old programs
    // don't write names in UTF-8; their accented letters can't be kept.
    std::string NameOf(std::string_view list, int64_t index) {
        std::string name = TextOf(file_.Item(list, index), "name");
        const unsigned char end = IsValidUtf8(name) ? 0xFF : 0x80;
        for (char& c : name)
            if (const auto byte = static_cast<unsigned char>(c);
                std::string_view("/\\:@#\"").find(c) != std::string_view::npos || byte < ' ' || byte >= end)
                c = '_';
        if (name.empty() || name == "." || name == "..") name = fmt::format("{}_{}", list, index);
        return name;
    }
    // Adds "_" to names that are taken by an asset of the same kind; the client ignores case. A mesh and its material
    // may share a name.
    std::string AssetName(const std::string& part, std::string_view kind) {
        std::string name = fmt::format("{}_{}", file_.name(), part);
        auto taken = [&] {
            return std::any_of(assets_.begin(), assets_.end(), [&](const PackedAsset& each) {
                return each.kind == kind && EqualsIgnoreCase(each.name, name);
            });
        };
        while (taken()) name += "_";
        return name;
    }

    // ---- images and materials

    // Returns the name of a texture's asset. Embedded images become assets on first use: the others, such as normal
    // maps, are never drawn and often larger than the rest of the model.
    std::string TextureOf(const json::object& texture) {
        const int64_t index = IntOf(file_.Item("textures", IntOf(texture, "index")), "source");
        if (index < 0 || size_t(index) >= file_.List("images").size()) file_.Fail("a texture has no image");
        std::string& name = textures_[index];
        if (!name.empty()) return name;
        const json::object& image = file_.Item("images", index);
        if (std::optional<Bytes> bytes = file_.ImageBytes(image)) {
            bool png = bytes->size() > 4 && (*bytes)[1] == 'P';
            name = AssetName(NameOf("images", index), "texture");
            Add(name, "texture", png ? ".png" : ".jpg", std::move(*bytes));
        } else {
            std::string path = UnescapeUrl(TextOf(image, "uri"), false);
            std::ranges::replace(path, '\\', '/');  // programs for Windows write such paths
            name = std::filesystem::path(path).stem().string();
        }
        return name;
    }

    // Returns the name of a material's asset, which is created on first use. A material that figures share with scenery
    // becomes two assets. The index is -1 for meshes without a material, which are white.
    std::string MaterialOf(int64_t index, bool isOnFigure) {
        std::string& name = materials_[{index, isOnFigure}];
        if (!name.empty()) return name;
        const json::object white;
        const json::object& material = index < 0 ? white : file_.Item("materials", index);
        const json::object made = ConvertMaterial(file_, material, isOnFigure,
                                                  [this](const json::object& texture) { return TextureOf(texture); });
        name = AssetName(index < 0 ? "NoMaterial" : NameOf("materials", index), "material");
        Add(name, "material", ".material.json", ToBytes(WriteJson(made, JsonStyle::Indented)));
        return name;
    }

    // Adds the materials that no mesh uses: templates may name them.
    void AddUnusedMaterials() {
        for (int64_t i = 0; i < int64_t(file_.List("materials").size()); ++i)
            if (!materials_.contains({i, true})) MaterialOf(i, false);
    }

    // ---- meshes

    // Appends the vertex data of one primitive. Where only some primitives have such data, the others get `otherwise`.
    template <class T>
    static void Append(std::vector<T>& list, std::vector<T> part, size_t before, size_t count, const T& otherwise) {
        if (part.empty() && list.empty()) return;
        list.resize(before, otherwise);
        list.insert(list.end(), part.begin(), part.end());
        list.resize(before + count, otherwise);
    }

    // Scales the weights of a vertex so that their sum is 1. Where a vertex depends on more than four bones, the others
    // are in a second list, which isn't read. With a smaller sum, the vertex would be drawn far from its model.
    static void CompleteWeights(Vec4& weights) {
        const float sum = weights.x + weights.y + weights.z + weights.w;
        if (sum > 0) weights *= 1 / sum;
    }

    // Returns one of the sets of texture coordinates. Some programs write a third coordinate, which pictures don't
    // need.
    std::vector<Vec2> ReadUvs(int64_t accessor) {
        if (accessor < 0) return {};
        std::vector<Vec2> uvs;
        if (TextOf(file_.Item("accessors", accessor), "type") == "VEC3")
            for (const Vec3& each : Group<Vec3>(file_.Floats(accessor, 3))) uvs.push_back({each.x, each.y});
        else
            uvs = Group<Vec2>(file_.Floats(accessor, 2));
        for (Vec2& each : uvs) each.y = 1 - each.y;
        return uvs;
    }

    // Warns once about a material whose texture would be repeated beyond its edges.
    void CheckEdges(int64_t index, std::span<const Vec2> uvs) {
        if (IsRepeatedWrongly(file_, file_.Item("materials", index), uvs) && repeated_.insert(index).second)
            LogWarning(
                "{}: the material \"{}\" extends or mirrors its texture beyond the edges, which the game can't show",
                file_.place(), NameOf("materials", index));
    }

    void ReadPart(MeshData& mesh, const json::object& part) {
        const json::object* attributes = ObjectOf(part, "attributes");
        if (!attributes || !attributes->contains("POSITION")) file_.Fail("a mesh has no positions");
        auto read = [&](const char* name, size_t width) {
            int64_t accessor = IntOf(*attributes, name);
            return accessor < 0 ? std::vector<float>() : file_.Floats(accessor, width);
        };
        size_t before = mesh.positions.size();
        std::vector<Vec3> positions = Group<Vec3>(read("POSITION", 3)), normals = Group<Vec3>(read("NORMAL", 3));
        size_t count = positions.size();
        // Converters write zeros if their source has no normals, as in many STL files.
        if (std::ranges::all_of(normals, [](const Vec3& each) { return each == Vec3(); })) normals.clear();
        for (Vec3& each : positions) each = Turned(each);
        for (Vec3& each : normals) each = Turned(each);
        std::vector<Vec4> tangents = Group<Vec4>(read("TANGENT", 4));
        for (Vec4& each : tangents) {
            each.x = -each.x;
            each.w = -each.w;
        }
        mesh.positions.insert(mesh.positions.end(), positions.begin(), positions.end());
        Append(mesh.normals, normals, before, count, Vec3::up);
        Append(mesh.tangents, tangents, before, count, Vec4{1, 0, 0, 1});
        // The engine draws textures with the first set of coordinates. In glTF, a material can choose another one,
        // which then changes places with the first.
        const int64_t material = IntOf(part, "material"),
                      drawn = material < 0 ? 0 : UvSetOf(file_.Item("materials", material));
        for (int64_t set = 0; set < std::ssize(mesh.uvs); ++set) {
            const int64_t source = set == 0 ? drawn : set == drawn ? 0 : set;
            Append(mesh.uvs[size_t(set)], ReadUvs(IntOf(*attributes, fmt::format("TEXCOORD_{}", source))), before,
                   count, Vec2());
        }
        if (material >= 0 && !mesh.uvs[0].empty()) CheckEdges(material, std::span(mesh.uvs[0]).subspan(before));
        Append(mesh.colors, ReadColors(*attributes), before, count, Color::white);
        std::vector<Vec4> weights = Group<Vec4>(read("WEIGHTS_0", 4));
        for (Vec4& each : weights) CompleteWeights(each);
        Append(mesh.boneWeights, weights, before, count, Vec4{1, 0, 0, 0});
        Append(mesh.boneIndices, Group<Vec4>(read("JOINTS_0", 4)), before, count, Vec4());
        ReadTriangles(mesh, part, int(before), int(count));
        if (normals.empty()) MakeFlat(mesh, before);
    }

    // Adds the normals of the last part, whose vertices begin at `before`. glTF defines that the triangles of a part
    // without normals are flat, so each triangle gets vertices of its own.
    static void MakeFlat(MeshData& mesh, size_t before) {
        const std::span<int> corners = std::span(mesh.indices).subspan(size_t(mesh.parts.back().firstIndex));
        const auto spread = [&]<class T>(std::vector<T>& list) {
            if (list.empty()) return;
            const std::vector<T> shared = list;
            list.resize(before);
            for (int corner : corners) list.push_back(shared[size_t(corner)]);
        };
        spread(mesh.positions);
        spread(mesh.tangents);
        for (std::vector<Vec2>& uvs : mesh.uvs) spread(uvs);
        spread(mesh.colors);
        spread(mesh.boneWeights);
        spread(mesh.boneIndices);
        std::iota(corners.begin(), corners.end(), int(before));
        mesh.normals.resize(before, Vec3::up);
        for (size_t i = before; i < mesh.positions.size(); i += 3) {
            const Vec3& a = mesh.positions[i];
            const Vec3 normal = Cross(mesh.positions[i + 1] - a, mesh.positions[i + 2] - a).normalized();
            mesh.normals.insert(mesh.normals.end(), 3, normal);
        }
    }

    std::vector<Color> ReadColors(const json::object& attributes) {
        int64_t accessor = IntOf(attributes, "COLOR_0");
        if (accessor < 0) return {};
        std::vector<Color> colors;
        if (TextOf(file_.Item("accessors", accessor), "type") == "VEC3")
            for (const Vec3& each : Group<Vec3>(file_.Floats(accessor, 3)))
                colors.push_back({each.x, each.y, each.z, 1});
        else
            colors = Group<Color>(file_.Floats(accessor, 4));
        for (Color& each : colors) each = FromLinear(each);
        return colors;
    }

    void ReadTriangles(MeshData& mesh, const json::object& part, int before, int count) {
        int64_t accessor = IntOf(part, "indices");
        std::vector<int> indices;
        if (accessor >= 0)
            indices = file_.Indices(accessor);
        else
            for (int i = 0; i < count; ++i) indices.push_back(i);
        indices.resize(indices.size() / 3 * 3);
        mesh.parts.push_back({int(mesh.indices.size()), int(indices.size())});
        for (size_t i = 0; i < indices.size(); i += 3)
            for (size_t corner : {i, i + 2, i + 1}) {
                if (indices[corner] >= count) file_.Fail("a triangle refers to a vertex that doesn't exist");
                mesh.indices.push_back(before + indices[corner]);
            }
    }

    // Returns a mesh's asset, which is created on first use. A mesh that is used with several skeletons becomes several
    // assets.
    const PackedMesh& MeshOf(int64_t index, int64_t skin) {
        PackedMesh& packed = meshes_[{index, skin}];
        if (!packed.name.empty()) return packed;
        MeshData mesh;
        bool hasShapeKeys = false;
        const json::array* parts = ArrayOf(file_.Item("meshes", index), "primitives");
        for (size_t i = 0; parts && i < parts->size(); ++i) {
            if (!(*parts)[i].is_object()) file_.Fail("a mesh primitive is not an object");
            if (IntOf((*parts)[i].get_object(), "mode", 4) != 4)
                file_.Fail(fmt::format("only triangles are supported, but a part of \"{}\" has lines, points or strips",
                                       NameOf("meshes", index)));
            ReadPart(mesh, (*parts)[i].get_object());
            hasShapeKeys |= (*parts)[i].get_object().contains("targets");
        }
        if (hasShapeKeys)
            LogWarning("{}: the shape keys of \"{}\" aren't packed, since the game can't show them", file_.place(),
                       NameOf("meshes", index));
        if (!mesh.positions.empty()) mesh.bounds = {mesh.positions[0], {}};
        for (const Vec3& each : mesh.positions) mesh.bounds.Encapsulate(each);
        if (skin >= 0) {
            packed.bones = ReadSkeleton(mesh, skin);
            if (packed.bones.size() > SkinnedMeshRenderer::maxBones)
                file_.Fail(fmt::format("\"{}\" is moved by {} bones, but only {} are supported",
                                       NameOf("meshes", index), packed.bones.size(), SkinnedMeshRenderer::maxBones));
        } else {
            mesh.boneWeights.clear();
            mesh.boneIndices.clear();
        }
        packed.name = AssetName(NameOf("meshes", index), "mesh");
        Add(packed.name, "mesh", ".mesh",
            // reads the mesh back, so that an invalid one is refused here instead of in the game
            MeshData::Read(mesh.Write(), file_.place()).Write());
        return packed;
    }

    std::vector<int64_t> JointsOf(int64_t skin) const {
        std::vector<int64_t> joints;
        if (const json::array* list = ArrayOf(file_.Item("skins", skin), "joints"))
            for (const json::value& each : *list) {
                if (!each.is_int64() || each.get_int64() < 0 || size_t(each.get_int64()) >= nodes_.size())
                    file_.Fail("a skin refers to a joint that doesn't exist");
                joints.push_back(each.get_int64());
            }
        return joints;
    }

    // Leaves out the joints that no vertex depends on, except the first one, to which vertices refer with a weight of 0.
    void DropUnusedJoints(MeshData& mesh, std::vector<int64_t>& joints) {
        std::map<size_t, size_t> places{{0, 0}};  // new indices by old ones
        for (size_t i = 0; i < std::min(mesh.boneIndices.size(), mesh.boneWeights.size()); ++i)
            for (float Vec4::* part : {&Vec4::x, &Vec4::y, &Vec4::z, &Vec4::w}) {
                float& joint = mesh.boneIndices[i].*part;
                if (mesh.boneWeights[i].*part == 0) joint = 0;
                if (!(joint >= 0 && joint < float(joints.size())))
                    file_.Fail("a vertex refers to a bone that doesn't exist");
                joint = float(places.emplace(size_t(joint), places.size()).first->second);
            }
        std::vector<int64_t> kept(places.size());
        std::vector<Matrix4> poses(places.size());
        for (const auto& [before, now] : places) {
            kept[now] = joints[before];
            poses[now] = mesh.bindPoses[before];
        }
        joints = std::move(kept);
        mesh.bindPoses = std::move(poses);
    }

    // Clothes that use only the mesh of this model take its first bone for the root.
    void PutRootFirst(MeshData& mesh, std::vector<int64_t>& joints, int64_t skin) {
        const size_t root = RootOf(joints, skin);
        if (root == 0) return;
        std::swap(joints[0], joints[root]);
        std::swap(mesh.bindPoses[0], mesh.bindPoses[root]);
        for (Vec4& vertex : mesh.boneIndices)
            for (float* joint : {&vertex.x, &vertex.y, &vertex.z, &vertex.w})
                *joint = *joint == 0 ? float(root) : *joint == float(root) ? 0 : *joint;
    }

    // Adds the bones of a skin to the mesh, and returns their nodes.
    std::vector<int64_t> ReadSkeleton(MeshData& mesh, int64_t skin) {
        std::vector<int64_t> joints = JointsOf(skin);
        int64_t poses = IntOf(file_.Item("skins", skin), "inverseBindMatrices");
        if (poses >= 0) mesh.bindPoses = Group<Matrix4>(file_.Floats(poses, 16));
        mesh.bindPoses.resize(joints.size());
        for (Matrix4& pose : mesh.bindPoses) pose = Turned(pose);
        PutRootFirst(mesh, joints, skin);
        // Rigs can have hundreds of further joints, which only control the others.
        if (joints.size() > SkinnedMeshRenderer::maxBones) DropUnusedJoints(mesh, joints);
        for (int64_t joint : joints) mesh.boneNames.push_back(nodes_[size_t(joint)]);
        return joints;
    }

    // ---- the tree of nodes

    void NameNodes() {
        for (size_t i = 0; i < file_.List("nodes").size(); ++i) nodes_.push_back(NameOf("nodes", int64_t(i)));
        parents_.assign(nodes_.size(), -1);
        for (size_t i = 0; i < nodes_.size(); ++i)
            for (int64_t child : ChildrenOf(int64_t(i))) {
                if (parents_[size_t(child)] >= 0 || child == int64_t(i)) file_.Fail("a node has two parents");
                parents_[size_t(child)] = int64_t(i);
            }
    }

    std::vector<int64_t> ChildrenOf(int64_t node) const {
        std::vector<int64_t> children;
        if (const json::array* list = ArrayOf(file_.Item("nodes", node), "children"))
            for (const json::value& each : *list) {
                if (!each.is_int64() || each.get_int64() < 0 || size_t(each.get_int64()) >= nodes_.size())
                    file_.Fail("a node refers to a child that doesn't exist");
                children.push_back(each.get_int64());
            }
        return children;
    }

    Pose PoseOf(const json::object& node) const {
        if (node.contains("matrix")) {
            std::vector<float> numbers = NumbersOf(node, "matrix", std::vector<float>(16));
            Matrix4 matrix;
            std::copy(numbers.begin(), numbers.end(), matrix.m.begin());
            matrix = Turned(matrix);
            return {matrix.position(), matrix.rotation(), matrix.scale()};
        }
        std::vector<float> position = NumbersOf(node, "translation", {0, 0, 0}),
                           rotation = NumbersOf(node, "rotation", {0, 0, 0, 1}),
                           scale = NumbersOf(node, "scale", {1, 1, 1});
        return {Turned(Vec3{position[0], position[1], position[2]}),
                Turned(Quat{rotation[0], rotation[1], rotation[2], rotation[3]}),
                {scale[0], scale[1], scale[2]}};
    }

    // Returns whether a node without a parent is in the scene that the file wants to be shown. Blender exports all
    // scenes that its author has made.
    bool IsShown(int64_t root) const {
        if (file_.List("scenes").size() < 2) return true;
        const json::array* shown = ArrayOf(file_.Item("scenes", IntOf(file_.root(), "scene", 0)), "nodes");
        return shown && std::ranges::count(*shown, json::value(root));
    }

    json::object ReadScene() {
        json::array roots;
        for (size_t i = 0; i < nodes_.size(); ++i)
            if (parents_[i] < 0 && IsShown(int64_t(i))) roots.push_back(ReadNode(int64_t(i), 0, false));
        return {{"name", file_.name()}, {"children", roots}};
    }

    // Warns if the skeleton is in centimetres: what the game attaches to its points is scaled down with them.
    void CheckPoints() const {
        for (size_t i = 0; i < nodes_.size(); ++i) {
            if (!nodes_[i].starts_with("HP_")) continue;
            float scale = 1;
            for (int64_t each : WithParents(int64_t(i))) scale *= std::fabs(PoseOf(file_.Item("nodes", each)).scale.x);
            if (scale >= 0.1f) continue;
            return LogWarning(
                "{}: what the game attaches to \"{}\" has only {:.3g} times its size. Apply the armature's scale",
                file_.place(), nodes_[i], scale);
        }
    }

    // `isOnFigure` tells whether the node's parents are bones: a helmet belongs to the figure, even without a skeleton
    // of its own.
    json::object ReadNode(int64_t index, int depth, bool isOnFigure) {
        isOnFigure |= joints_.contains(index);
        if (depth > 200) file_.Fail("nodes are nested too deeply");
        const json::object& node = file_.Item("nodes", index);
        json::object made{{"name", nodes_[size_t(index)]}, {"id", fmt::format("node{}", index)}};
        const Pose pose = PoseOf(node);
        if (pose.position.sqrLength() > 0)
            made["position"] = ToJson({pose.position.x, pose.position.y, pose.position.z});
        if (!(pose.rotation == Quat::identity))
            made["rotation"] = ToJson({pose.rotation.x, pose.rotation.y, pose.rotation.z, pose.rotation.w});
        if (!(pose.scale == Vec3::one)) made["scale"] = ToJson({pose.scale.x, pose.scale.y, pose.scale.z});
        if (IntOf(node, "mesh") >= 0)
            made["components"] = ReadRenderer(IntOf(node, "mesh"), IntOf(node, "skin"), isOnFigure);
        json::array children;
        for (int64_t child : ChildrenOf(index)) children.push_back(ReadNode(child, depth + 1, isOnFigure));
        if (!children.empty()) made["children"] = children;
        return made;
    }

    json::object ReadRenderer(int64_t mesh, int64_t skin, bool isOnFigure) {
        json::array materials;
        if (const json::array* parts = ArrayOf(file_.Item("meshes", mesh), "primitives"))
            for (const json::value& part : *parts) {
                int64_t material = part.is_object() ? IntOf(part.get_object(), "material") : -1;
                materials.push_back(json::string(MaterialOf(material, isOnFigure || skin >= 0)));
            }
        const PackedMesh& packed = MeshOf(mesh, skin);
        json::object renderer{{"mesh", packed.name}, {"materials", materials}};
        if (skin < 0) return {{"MeshRenderer", renderer}};
        json::array bones;
        for (int64_t joint : packed.bones) bones.push_back(json::string(fmt::format("#node{}", joint)));
        if (!bones.empty()) renderer["rootBone"] = bones[0];
        renderer["bones"] = bones;
        return {{"SkinnedMeshRenderer", renderer}};
    }

    // Returns the index of the bone that the mesh's bounds follow. Many files don't name it, or name a node above the
    // bones, which has no bind pose. Then it is the bone that has most of the others below it: the first one may be an
    // arm, and the bounds would turn with it.
    size_t RootOf(const std::vector<int64_t>& bones, int64_t skin) const {
        auto root = std::ranges::find(bones, IntOf(file_.Item("skins", skin), "skeleton"));
        if (root == bones.end()) {
            std::map<int64_t, int> below;
            for (int64_t bone : bones)
                for (int64_t node : WithParents(bone)) ++below[node];
            root = std::ranges::max_element(bones, {}, [&](int64_t bone) { return below[bone]; });
        }
        return size_t(root - bones.begin());
    }

    // Returns a node and those above it, from the bottom to the top.
    std::vector<int64_t> WithParents(int64_t node) const {
        std::vector<int64_t> nodes;
        for (; node >= 0; node = parents_[size_t(node)]) {
            if (nodes.size() > 200) file_.Fail("nodes contain each other");
            nodes.push_back(node);
        }
        return nodes;
    }

    // ---- animations

    std::string PathOf(int64_t node) const {
        std::string path;
        for (int64_t each : WithParents(node)) path = nodes_[size_t(each)] + (path.empty() ? "" : "/") + path;
        return path;
    }

    void ReadAnimation(int64_t index) {
        AnimationClip clip;
        ReadGltfAnimation(file_, file_.Item("animations", index), [this](int64_t node) { return PathOf(node); }, clip);
        Bytes whole = WriteClip(clip);
        for (BoneMotion& bone : clip.ChangeBones()) bone = {bone.path, {}, {}, {}};
        assets_.push_back({AssetName(NameOf("animations", index), "data"),
                           "data",
                           {},
                           ToBytes(fmt::format("{{\"engine.AnimationClip\": {}}}", WriteJson(clip))),
                           "engine.AnimationClip"});
        assets_.back().file = assets_.back().name + ".data.json";
        assets_.back().clip = std::move(whole);
    }

    const GltfFile& file_;
    std::vector<PackedAsset>& assets_;
    std::vector<std::string> nodes_;
    std::vector<int64_t> parents_;
    std::set<int64_t> joints_;    // nodes that are bones of any skeleton
    std::set<int64_t> repeated_;  // materials whose texture is repeated, although it shouldn't be
    // Names of the assets that were created so far: textures by their images, materials by whether they are on a
    // figure, meshes by their skeletons.
    std::map<int64_t, std::string> textures_;
    std::map<std::pair<int64_t, bool>, std::string> materials_;
    std::map<std::pair<int64_t, int64_t>, PackedMesh> meshes_;
};

}  // namespace

std::vector<PackedAsset> ReadGltf(ByteView bytes, const std::string& place,
                                  const std::function<Bytes(const std::string&)>& readBeside) {
    std::vector<PackedAsset> assets;
    GltfFile file(bytes, place, readBeside);
    Model(file, assets).Read();
    return assets;
}

}  // namespace packing
