/*
 * Collects the matrices of plants that share a mesh and a material, and submits them batch by
 * batch. Get prepares a pooled object, AddMatrix4x4 fills the batches in order, a draw function
 * submits them, and Clear empties them for the next collection. Emptied batches stay in the list,
 * so those after index_ may be unused leftovers.
 */
#include "client/render/grass/InstancingCommandBuffer.h"

#include "client/render/R4OSystem.h"
#include "engine/render/Render.h"

namespace client {

std::unique_ptr<InstancingCommandBuffer> InstancingCommandBuffer::Get(Mesh& mesh, Material& material, int commandOrder,
                                                                      const std::string& commandBufferName) {
    std::unique_ptr<InstancingCommandBuffer> buffer = ObjectRecyclablePool<InstancingCommandBuffer>::Get();
    buffer->instanceMesh = &mesh;
    buffer->instanceMaterial = &material;
    buffer->commandOrder = commandOrder;
    buffer->commandBuffer = std::make_shared<CommandBuffer>(commandBufferName);
    // A material counts as blended by its Queue tag or by a queue beyond the sky's.
    const bool blended = material.Tag("Queue") == "Transparent" || material.queue() > DrawList::skyQueue;
    buffer->cameraEvent = blended ? CameraEvent::AfterTransparent : CameraEvent::AfterOpaque;
    // AddMatrix4x4 accesses the batch at index_ without a check, so a new object needs one. A
    // recycled object still has its emptied batches.
    if (buffer->instancingBufferList_.empty()) buffer->instancingBufferList_.emplace_back();
    buffer->m_Dead = false;
    return buffer;
}
void InstancingCommandBuffer::Recycle(std::unique_ptr<InstancingCommandBuffer> buffer) {
    ObjectRecyclablePool<InstancingCommandBuffer>::Recycle(std::move(buffer));
}

void InstancingCommandBuffer::OnRecycle() {
    // Must run before commandBuffer is dropped, because it also empties the recorded draws, which
    // other holders of the shared pointer would otherwise keep.
    Clear();
    commandBuffer = nullptr;
    instanceMesh = nullptr;
    instanceMaterial = nullptr;
}

void InstancingCommandBuffer::NextBatch() {
    // Reuses a batch from an earlier collection if there is one. For 2,500 plants, the batches
    // hold 1020, 1020 and 460.
    if (++index_ == instancingBufferList_.size()) instancingBufferList_.emplace_back().reserve(maxInstanceCount);
}

// Removes all plants, but keeps the memory of the batches.
void InstancingCommandBuffer::Clear() {
    if (commandBuffer) commandBuffer->Clear();
    for (auto& batch : instancingBufferList_) batch.clear();
    index_ = 0;
    draws_ = 0;
}

int InstancingCommandBuffer::instanceCount() const {
    size_t sum = 0;
    for (const auto& batch : instancingBufferList_) sum += batch.size();
    return int(sum);
}

std::string InstancingCommandBuffer::DescribeBatches() const {
    std::string text;
    for (const auto& batch : instancingBufferList_) text += fmt::format(" {} ", batch.size());
    return text;
}

bool InstancingCommandBuffer::SafeCheck() {
    if (instanceMesh && instanceMaterial) return true;
    // The exchange sets m_Dead at the first logged failure, so the error isn't repeated until Get
    // resets the flag.
    if (safeMode && !std::exchange(m_Dead, true))
        LogError("InstancingCommandBuffer missing asset {} {}", instanceMesh ? instanceMesh->name() : "none",
                 instanceMaterial ? instanceMaterial->name() : "none");
    return false;
}

template <class Draw>
void InstancingCommandBuffer::ForEachBatch(Draw draw) {
    if (!SafeCheck()) return;
    // Batches fill in order, so the first empty one ends the loop. draws_ counts batches and adds
    // up until Clear resets it.
    for (size_t i = 0; i < instancingBufferList_.size() && !instancingBufferList_[i].empty(); ++i, ++draws_)
        draw(instancingBufferList_[i]);
}

void InstancingCommandBuffer::CommandBufferDrawMeshInstanced() {
    ForEachBatch([this](const std::vector<Matrix4>& batch) {
        commandBuffer->DrawInstanced(*instanceMesh, 0, *instanceMaterial, batch);
    });
}
void InstancingCommandBuffer::GraphicsDrawMeshInstanced() {
    ForEachBatch([this](const std::vector<Matrix4>& batch) {
        Render::DrawMeshInstanced(*instanceMesh, 0, *instanceMaterial, batch, nullptr, R4OGlobals::vegetationLayer);
    });
}
void InstancingCommandBuffer::GraphicsDrawMesh() {
    ForEachBatch([this](const std::vector<Matrix4>& batch) {
        for (const Matrix4& matrix : batch)
            Render::DrawMesh(*instanceMesh, matrix, *instanceMaterial, R4OGlobals::vegetationLayer);
    });
}

}  // namespace client
