#include "client/ui/sprites/SpriteAnimation.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace client {

void SpriteAnimation::Play(UIImage& visualize, Claim<Strong<Material>>* look) {
    if (spriteFrameOffsetScale.empty()) FindFrames();
    if (spriteFrameOffsetScale.empty()) return LogError("error SpriteAnimation {0}", visualize.name());
    InitializeMaterial();
    visualize.SetSprite(nullptr);
    visualize.SetOverrideSprite(nullptr);
    look ? visualize.SetMaterial(*look, material.get()) : visualize.SetMaterial(material.get());
    if (isSetNative) visualize.rectTransform().SetSizeDelta(size);
}

void SpriteAnimation::FindFrames() {
    for (const SpriteFrame& frame : spriteFrames) {
        const Rect uv = frame.sprite ? frame.sprite->outerUv() : Rect{0, 0, 1, 1};
        spriteFrameOffsetScale.emplace_back(uv.x, uv.y, uv.width, uv.height);
        if (frame.sprite && material && !material->GetTexture("_MainTex"))
            material->SetTexture("_MainTex", frame.sprite->texture());
    }
}

void SpriteAnimation::InitializeMaterial() {
    if (!std::exchange(m_InitializeMaterial, true)) WriteFrames();
}
void SpriteAnimation::WriteFrames() {
    if (!material) return;
    material->SetVectors("_Frames", spriteFrameOffsetScale);
    if (supportLayer2) material->SetVectors("_FramesLayer2", spriteFrameOffsetScaleLayer2);
}

void SpriteAnimation::Initialize() {
    if (!std::exchange(isInitialize, true) && renderMode == SpriteMode) ForceInitialize();
}
void SpriteAnimation::ForceInitialize() {
    for (SpriteFrame& frame : spriteFrames)
        if (frame.sprite && frame.sprite->rect().width > 0 && frame.sprite->rect().height > 0)
            frame.pivot = frame.sprite->pivot() / frame.sprite->rect().size();
    WriteFrames();
}

const SpriteAnimationColorVarientConfigData* SpriteAnimationColorVarientConfig::Find(const std::string& varient) {
    if (m_Lookup.empty())
        for (const SpriteAnimationColorVarientConfigData& each : m_SpriteAnimationColorConfig)
            if (!m_Lookup.emplace(each.varientAnimationName, &each).second) {
                m_Lookup.clear();
                throw DuplicateKey(fmt::format("two colour variants are called \"{}\"", each.varientAnimationName));
            }
    auto found = m_Lookup.find(varient);
    return found == m_Lookup.end() ? nullptr : found->second;
}

void SpriteAnimationMaterial::Play() {
    UIImage* image = GetComponent<UIImage>();
    if (image && spriteAnimation) spriteAnimation->Play(*image);
}

}  // namespace client
