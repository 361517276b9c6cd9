// Plays sprite animations on an image. Animations are found by name, whatever bundle they are in:
//
//     player.Load("12");                          // the image appears once the animation is loaded
//     player.CompleteCallback.listeners.Add(...); // called at the end of each loop
//     player.DisableVisible();                    // hides the image and releases the animation's bundle
//
// PlayId takes a number instead of a name, and only restarts an animation that is already loaded.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/ui/sprites/SpriteAnimation.h"
#include "engine/core/SavedEvent.h"

namespace client {

class SpriteAnimationPlayerBase : public AssetRefLoaderGenericBrisk<SpriteAnimation> {
public:
    // `currentFrameIndex` before an animation starts and after it has ended
    static constexpr int ANIMATION_NONE = -1;
    // `currentFrameIndex` after StopAnimation: an animation that is still loading won't be shown
    static constexpr int ANIMATION_STOP = -255;

    Ref<UIImage> visualize;  // defaults to the image on the same object
    bool IsSetNative = false, PlayWhenEnable = false, isOverridePivot = false, resetToFirstFrameOnEnable = true;
    std::optional<bool> loops;  // overrides the animation's own setting
    SavedEvent CompleteCallback;
    Strong<SpriteAnimationColorVarientConfig> m_SpriteAnimationColorVarientConfig;

    void Load(const std::string& animation);
    void Load(const std::string& assetbundlename, const std::string& animationName);
    // Plays an animation that the caller has already loaded.
    void PlayAnimation(SpriteAnimation* spriteAnin);
    void StopAnimation();
    void DisableVisible();
    void ReplayAnimation() {
        if (currentFrames_) PlayAnimation_Internal();
    }
    // Loads the animation with this number, or restarts it if it is already loaded.
    void PlayNumber(int id);
    void PlayId(int id) { id == 0 ? DisableVisible() : PlayNumber(id); }

    SpriteAnimation* currentFrames() const { return currentFrames_.get(); }
    int currentFrameIndex() const { return m_CurrentFrameIndex; }
    void SetFirstFrame();
    void SetAnimationId(int id) { animationID = id; }
    bool CheckWantToLoad(int animationId) const { return animationId != animationID || !currentFrames_; }
    void SetSpriteAnimationColor(const Color& color);
    void SetVisualizeLocalPosition(const Vec3& position) { transform().SetLocalPosition(position); }
    void UnLoadAnimationAsset() {}

    void Awake() override;
    void OnEnable() override { ReplayAnimation(); }
    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SpriteAnimationPlayerBase, (Component),
                         (visualize, IsSetNative, PlayWhenEnable, isOverridePivot, resetToFirstFrameOnEnable,
                          CompleteCallback, m_SpriteAnimationColorVarientConfig, PlayAnimation, SetFirstFrame,
                          StopAnimation, DisableVisible, (void(const std::string&))Load,
                          (void(const std::string&, const std::string&))Load, SetAnimationId, CheckWantToLoad,
                          ReplayAnimation, UnLoadAnimationAsset, SetVisualizeLocalPosition),
                         (), (currentFrames_))

protected:
    virtual void PlayAnimation_Internal();  // restarts the current animation
    virtual void PlayAnimation_Impl(SpriteAnimation& animation);
    void SetSpriteAnimation(SpriteAnimation& animation);
    void ShowFrame(int index);
    void ShowImage(bool shown);
    void FindImage() {  // called before each use of the image, since the first use may come before Awake
        if (!visualize) visualize = GetComponent<UIImage>();
    }

    int m_CurrentFrameIndex = ANIMATION_NONE;
    float FrameTimePassed = 0;

private:
    void OnAssetLoaded(SpriteAnimation* animation);

    Strong<SpriteAnimation> currentFrames_;
    Claim<Strong<Material>> look_;  // claims the image's material for animations that run in the shader
    int animationID = -1;
    std::array<std::string, 2> animationLoad;  // bundle and name requested before Start
    bool _hasStarted = false;
};

// Also plays animations that change the sprite frame by frame.
class SpriteAnimationPlayer : public SpriteAnimationPlayerBase {
public:
    bool syncParentLocalScale = false;
    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(SpriteAnimationPlayer, (SpriteAnimationPlayerBase), (syncParentLocalScale), (), ())

protected:
    void PlayAnimation_Impl(SpriteAnimation& animation) override;
    void PlayAnimation_Internal() override;
};

// Plays only animations whose frames are changed by a material's shader (SpriteAnimation::MaterialMode).
class SpriteMaterialAnimationPlayer : public SpriteAnimationPlayerBase {
public:
    BOOST_DESCRIBE_CLASS(SpriteMaterialAnimationPlayer, (SpriteAnimationPlayerBase), (), (), ())
};

}  // namespace client
