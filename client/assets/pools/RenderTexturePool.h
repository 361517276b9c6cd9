// Temporary render textures, reused by size, depth and format.
//
//     Strong<RenderTexture> view = RenderTexturePool::Get(512, 512, 24, PixelFormat::Rgba8);
//     RenderTexturePool::Recycle(std::move(view));      // or simply release the reference
#pragma once

#include "client/Common.h"
#include "engine/render/Texture.h"

namespace client {

class RenderTexturePool {
public:
    static Strong<RenderTexture> Get(int width, int height, int depth, PixelFormat format) {
        Strong<RenderTexture> texture = RenderTexture::Temporary(width, height, depth, format);
        if (texture->name().starts_with("temporary"))  // the texture is newly created
            texture->SetName(
                fmt::format("{}_{}x{}_depth-{}_format-{}", ++s_PoolID, width, height, depth, texture->formatName()));
        return texture;
    }
    // Does nothing by itself: a texture is free again when nobody holds a reference to it.
    static void Recycle(Strong<RenderTexture> texture) {}

private:
    static inline int s_PoolID = 0;  // number of textures created so far
};

}  // namespace client
