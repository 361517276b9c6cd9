/*
 * Passes the world picture through an optional effect and hands it back to the baker. Each path
 * ends in OnFilterFinish, which stores the result in the baker's miniMapTexture; the baker reads
 * that afterwards, so a filter that skips the call leaves it without a new picture.
 */
#include "client/debug/maps/MapPictureFilter.h"

#include "client/debug/maps/SESceneMapTextureBaker.h"
#include "engine/render/Render.h"

namespace client {

void Filter::OnFilterFinish(RenderTexture& srcTexture, SESceneMapTextureBaker& baker) {
    const Vec2 size = baker.fixedTextureSize;
    baker.miniMapTexture = baker.BakeTexture(srcTexture, int(size.x), int(size.y), ".world.png");
}

void KuwaharaFilter::Apply(RenderTexture& srcTexture, SESceneMapTextureBaker& baker) {
    // Written back to the field, so a value of 9 reads as 6 afterwards. The last argument of Blit
    // below counts from zero: a radius of 3 is passed as 2.
    radius = std::clamp(radius, 1, 6);
    const int width = srcTexture.width(), height = srcTexture.height();
    Strong<RenderTexture> painted =
        RenderTexture::Temporary(width, height, srcTexture.depthBits(), srcTexture.format());
    const Strong<Material> material = MakeAsset<Material>(Shader::Find("Hidden/KuwaharaFilter"));
    material->SetVector("_PSize", {1 / float(width), 1 / float(height), 0, 0});
    Render::Blit(srcTexture, *painted, material.get(), radius - 1);
    OnFilterFinish(*painted, baker);
}

}  // namespace client
