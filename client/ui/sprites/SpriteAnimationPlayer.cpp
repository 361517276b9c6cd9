#include "client/ui/sprites/SpriteAnimationPlayer.h"

#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/TransformClaim.h"

namespace client {

void SpriteAnimationPlayerBase::Awake() {
    FindImage();
    if (currentFrames_) currentFrames_->Initialize();  // the template may contain an animation
}

void SpriteAnimationPlayerBase::OnDestroy() {
    if (visualize) visualize->SetMaterial(look_, nullptr);
    if (currentFrames_ && currentFrames_->orgMaterial) currentFrames_->material = currentFrames_->orgMaterial;
    AssetRefLoaderGenericBrisk::OnDestroy();
}

void SpriteAnimationPlayerBase::ShowImage(bool shown) {
    FindImage();
    if (visualize) visualize->SetEnabled(shown);
}

// ---- loading

void SpriteAnimationPlayerBase::Load(const std::string& animation) {
    std::string source = animation;
    if (const auto* varient =
            m_SpriteAnimationColorVarientConfig ? m_SpriteAnimationColorVarientConfig->Find(animation) : nullptr) {
        source = varient->sourceAnimationName;
        FindImage();
        SetSpriteAnimationColor(varient->color);
    }
    if (const SpriteAnimationLookupData* found = SpriteConfig::Instance().LookupSpriteAnimation(source))
        Load(std::string(found->assetbundlename), source);
    else
        LogError("Can't find SpriteAnimation Config: {}", source);
}

void SpriteAnimationPlayerBase::Load(const std::string& assetbundlename, const std::string& animationName) {
    ShowImage(false);
    m_CurrentFrameIndex = ANIMATION_NONE;
    currentFrames_ = nullptr;  // otherwise it would reappear if the new animation is requested again or can't be loaded
    if (!_hasStarted) {
        animationLoad = {assetbundlename, animationName};
        SetEnabled(true);
        return;
    }
    loader.LoadAsset(assetbundlename, animationName, {this, &SpriteAnimationPlayerBase::OnAssetLoaded},
                     {eABLoadPriority::eBelowNormal, true});
}

void SpriteAnimationPlayerBase::OnAssetLoaded(SpriteAnimation* animation) {
    if (m_CurrentFrameIndex == ANIMATION_STOP || !animation) return;
    m_CurrentFrameIndex = 0;
    FrameTimePassed = 0;
    ShowImage(true);
    PlayAnimation_Impl(*animation);
    if (IsSetNative && visualize) visualize->SetNativeSize();
}

void SpriteAnimationPlayerBase::Start() {
    _hasStarted = true;
    if (animationLoad[0].empty()) return;
    const auto [bundle, name] = std::exchange(animationLoad, {});
    if (m_CurrentFrameIndex != ANIMATION_STOP) Load(bundle, name);
}

void SpriteAnimationPlayerBase::PlayNumber(int id) {
    if (!CheckWantToLoad(id)) return ReplayAnimation();
    SetAnimationId(id);
    Load(std::to_string(id));
}

// ---- playing

void SpriteAnimationPlayerBase::PlayAnimation(SpriteAnimation* spriteAnin) {
    loader.Clear();
    animationLoad = {};
    if (!spriteAnin) return DisableVisible();
    PlayAnimation_Impl(*spriteAnin);
}

void SpriteAnimationPlayerBase::SetSpriteAnimation(SpriteAnimation& animation) {
    if (visualize) visualize->SetMaterial(look_, nullptr);
    currentFrames_ = &animation;
    m_CurrentFrameIndex = 0;
    FrameTimePassed = 0;
    SetEnabled(true);
    ShowImage(true);
}

void SpriteAnimationPlayerBase::PlayAnimation_Impl(SpriteAnimation& animation) {
    if (animation.renderMode != SpriteAnimation::MaterialMode) return;
    SetSpriteAnimation(animation);
    if (visualize) animation.Play(*visualize, &look_);
}

void SpriteAnimationPlayerBase::PlayAnimation_Internal() {
    if (resetToFirstFrameOnEnable) {
        m_CurrentFrameIndex = 0;
        FrameTimePassed = 0;
    }
    if (visualize && currentFrames_->renderMode == SpriteAnimation::MaterialMode)
        currentFrames_->Play(*visualize, &look_);
    SetEnabled(true);
    ShowImage(true);
}

void SpriteAnimationPlayerBase::StopAnimation() {
    m_CurrentFrameIndex = ANIMATION_STOP;
    ShowImage(false);
    if (!visualize) return;
    visualize->SetOverrideSprite(nullptr);
    visualize->SetMaterial(look_, nullptr);
}

void SpriteAnimationPlayerBase::DisableVisible() {
    StopAnimation();
    animationLoad = {};
    currentFrames_ = nullptr;
    loader.Clear();
}

void SpriteAnimationPlayerBase::ShowFrame(int index) {
    const std::vector<SpriteFrame>& frames = currentFrames_->spriteFrames;
    if (!visualize || index < 0 || size_t(index) >= frames.size()) return;
    const SpriteFrame& frame = frames[size_t(index)];
    visualize->SetOverrideSprite(frame.sprite.get());
    if (isOverridePivot) RectTransform::Of(sceneObject()).SetPivot(frame.pivot);
}
void SpriteAnimationPlayerBase::SetFirstFrame() {
    if (currentFrames_) ShowFrame(0);
}
void SpriteAnimationPlayerBase::SetSpriteAnimationColor(const Color& color) {
    if (visualize) visualize->SetColor(color);
}

// ---- playing frame by frame

void SpriteAnimationPlayer::Start() {
    const Transform* parent = transform().parent();
    // the parent's own scale, without claims: a cut-scene may be hiding the parent by claiming another scale
    const float scale = parent ? ScaleClaim::Own(*parent).x : 1;
    if (syncParentLocalScale && std::abs(scale - 1) > 1e-6f) transform().SetLocalScale({scale, scale, 1});
    SpriteAnimationPlayerBase::Start();
    if (currentFrames() && m_CurrentFrameIndex == ANIMATION_NONE) m_CurrentFrameIndex = 0;
}

void SpriteAnimationPlayer::PlayAnimation_Impl(SpriteAnimation& animation) {
    if (animation.renderMode != SpriteAnimation::SpriteMode)
        return SpriteAnimationPlayerBase::PlayAnimation_Impl(animation);
    animation.Initialize();
    SetSpriteAnimation(animation);
    ShowFrame(0);
    if (IsSetNative && visualize) visualize->SetNativeSize();
}

void SpriteAnimationPlayer::PlayAnimation_Internal() {
    SpriteAnimationPlayerBase::PlayAnimation_Internal();
    if (resetToFirstFrameOnEnable && currentFrames()->renderMode == SpriteAnimation::SpriteMode) ShowFrame(0);
}

void SpriteAnimationPlayer::Update() {
    if (m_CurrentFrameIndex < 0) return;
    const Strong<SpriteAnimation> animation = currentFrames();
    if (!animation) {
        LogError("{0} CurrentFrames == null CurrentFrameIndex {1} assetRef = {2}", name(), m_CurrentFrameIndex,
                 loader.assetRef() ? loader.assetRef()->name() : "null");
        return StopAnimation();
    }
    if (animation->renderMode != SpriteAnimation::SpriteMode) return;
    const std::vector<SpriteFrame>& frames = animation->spriteFrames;
    FrameTimePassed += Time::delta();
    if (size_t(m_CurrentFrameIndex) < frames.size() && FrameTimePassed < frames[size_t(m_CurrentFrameIndex)].deltaTime)
        return;
    const Ref<SpriteAnimationPlayer> self = this;  // a listener may destroy this object
    if (size_t(++m_CurrentFrameIndex) >= frames.size()) {
        const bool again = loops.value_or(animation->loop) && !frames.empty();
        m_CurrentFrameIndex = again ? 0 : ANIMATION_NONE;
        if (!again) ShowImage(false);
        CompleteCallback.Invoke();
        if (!again || !self || m_CurrentFrameIndex < 0 || currentFrames() != animation.get()) return;
    }
    if (IsSetNative || animation->isSetNative) RectTransform::Of(sceneObject()).SetSizeDelta(animation->size);
    ShowFrame(m_CurrentFrameIndex);
    ShowImage(true);
    FrameTimePassed = 0;
}

}  // namespace client
