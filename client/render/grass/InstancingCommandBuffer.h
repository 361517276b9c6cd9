// All plants of one kind and one level of detail, in batches of at most 1020, and the command buffer that draws them.
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"

namespace client {

class InstancingCommandBuffer final : public IRecyclable {
public:
    static constexpr size_t maxInstanceCount = 1020;
    static inline bool safeMode = false;  // logs an error if the mesh or the material is missing

    int commandOrder = 0;  // the level of detail
    std::shared_ptr<CommandBuffer> commandBuffer;
    CameraEvent cameraEvent = CameraEvent::AfterOpaque;

    static std::unique_ptr<InstancingCommandBuffer> Get(Mesh& mesh, Material& material, int commandOrder,
                                                        const std::string& commandBufferName);
    static void Recycle(std::unique_ptr<InstancingCommandBuffer> buffer);

    void AddMatrix4x4(const Matrix4& matrix) {
        if (instancingBufferList_[index_].size() == maxInstanceCount) NextBatch();
        instancingBufferList_[index_].push_back(matrix);
    }
    void Clear();
    // Draw the plants. The first function records draw calls that the camera repeats in every frame. The other two draw
    // for this frame only: with instancing, or with one draw call for each plant.
    void CommandBufferDrawMeshInstanced();
    void GraphicsDrawMeshInstanced();
    void GraphicsDrawMesh();
    int instanceCount() const;
    std::string DescribeBatches() const;  // the number of plants in each batch
    int drawCount() const { return draws_; }

    void OnRecycle() override;

private:
    void NextBatch();
    bool SafeCheck();
    template <class Draw>
    void ForEachBatch(Draw draw);

    Strong<Mesh> instanceMesh;
    Strong<Material> instanceMaterial;
    std::vector<std::vector<Matrix4>> instancingBufferList_;
    size_t index_ = 0;
    int draws_ = 0;
    bool m_Dead = false;
};

}  // namespace client
