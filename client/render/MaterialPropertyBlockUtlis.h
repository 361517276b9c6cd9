// Property blocks for the length of a call: one that everybody shares, and a pool for who needs several.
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
