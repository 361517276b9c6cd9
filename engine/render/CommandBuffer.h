// A list of drawing commands that a camera executes in every frame until the list is cleared.
//
//     auto grass = std::make_shared<CommandBuffer>("grass");
//     grass->DrawInstanced(blade, 0, material, matrices);
//     camera.AddCommandBuffer(CameraEvent::AfterOpaque, grass);
//
// Matrices, arrays and overrides are copied when a command is added.
#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Painter;

// A DrawBatch together with everything that it points to.
class KeptDraw {
public:
    KeptDraw() = default;
    KeptDraw(const KeptDraw&) = delete;
    void Set(Mesh& mesh, int subMesh, Material& material, const Matrix4& matrix, const PropertyBlock* overrides);
    // Stores a draw of one instance per matrix, in place of the previous draw. An array among the overrides can give
    // each instance its own colour or its own vector. The shader declares with "#pragma instanced" which properties
    // these are.
    void Set(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
             const PropertyBlock* overrides);
    void Forget();  // clears the draw, but keeps its memory for reuse

    DrawBatch batch;
    Bounds bounds() const;

private:
    Strong<Mesh> mesh_;
    Strong<Material> material_;
    PropertyBlock overrides_;
    Bindings bindings_;
    std::vector<Instance> instances_;
};

// Draws that are replaced in every frame. They reuse the memory of the previous ones.
class KeptDraws {
public:
    KeptDraw& Next() {
        if (used_ == all_.size()) all_.push_back(std::make_unique<KeptDraw>());
        return *all_[used_++];
    }
    void Clear() {
        while (used_ > 0) all_[--used_]->Forget();
    }

private:
    std::vector<std::unique_ptr<KeptDraw>> all_;
    size_t used_ = 0;
};

class CommandBuffer {
public:
    explicit CommandBuffer(std::string name = {}) : name_(std::move(name)) {}

    const std::string& name() const { return name_; }
    void Clear() {
        steps_.clear();
        draws_.Clear();
    }
    size_t size() const { return steps_.size(); }

    // Sets the target of the following commands. Null: the target that the camera draws into.
    void SetTarget(RenderTexture* target);
    void ClearTarget(bool depth, bool color, const Color& background);
    // Draws one pass of the material, or all if `pass` is -1.
    void Draw(Mesh& mesh, const Matrix4& matrix, Material& material, int subMesh = 0, int pass = -1,
              const PropertyBlock* overrides = nullptr);
    void DrawInstanced(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices, int pass = -1,
                       const PropertyBlock* overrides = nullptr);
    void Blit(Texture& source, RenderTexture& target, Material* material = nullptr, int pass = -1);

    void Play() const;

private:
    struct Home {
        Strong<RenderTexture> target;
        PixelRect viewport;
        void Return(Painter& painter) const;
    };
    std::string name_;
    KeptDraws draws_;
    std::vector<std::function<void(Painter&, const Home&)>> steps_;
};

}  // namespace engine
