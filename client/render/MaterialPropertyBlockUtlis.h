// Property blocks for temporary use: a shared one, and a pool for callers that need several at once.
//
//     PropertyBlock& block = MaterialPropertyBlockUtlis::emptyMaterialPropertyBlock();
//     renderer.GetPropertyBlock(block);
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/render/Material.h"

namespace client {

class MaterialPropertyBlockUtlis {
public:
    static void Initialize() { m_EmptyMaterialPropertyBlock = std::make_unique<PropertyBlock>(); }
    static PropertyBlock& emptyMaterialPropertyBlock() {
        if (!m_EmptyMaterialPropertyBlock) Initialize();
        return *m_EmptyMaterialPropertyBlock;
    }

    static ObjectPool<PropertyBlock>& materialPropertyBlockPool() {
        static auto& s_ObjectPool = *new ObjectPool<PropertyBlock>("MaterialPropertyBlock", OnRecycle);
        return s_ObjectPool;
    }
    static std::unique_ptr<PropertyBlock> GetFromPool() { return materialPropertyBlockPool().Get(); }
    static void Recycle(std::unique_ptr<PropertyBlock> block) { materialPropertyBlockPool().Recycle(std::move(block)); }
    static void OnRecycle(PropertyBlock& block) { block.Clear(); }

private:
    static inline std::unique_ptr<PropertyBlock> m_EmptyMaterialPropertyBlock;
};

}  // namespace client
