// Plays sprite animations on an image, found by name wherever their bundles lie:
//
//     player.Load("12");                          // the image shows up when it is there
//     player.CompleteCallback.listeners.Add(...); // at its end, and each time it begins anew
//     player.DisableVisible();                    // nothing is shown, the animation's bundle may go
//
// Widgets ask by number: one that is asked for again only starts anew (PlayId).
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/ui/sprites/SpriteAnimation.h"
#include "engine/core/SavedEvent.h"

namespace client {

class SpriteAnimationPlayerBase : public AssetRefLoaderGenericBrisk<SpriteAnimation> {
public:
    static constexpr int ANIMATION_NONE = -1;    // waits for an animation, or is at its end
    static constexpr int ANIMATION_STOP = -255;  // what still arrives isn't shown

    Ref<UIImage> visualize;  // that on the same object, if not said otherwise
    bool IsSetNative = false, PlayWhenEnable = false, isOverridePivot = false, resetToFirstFrameOnEnable = true;
    std::optional<bool> loops;  // instead of what the animation says
    SavedEvent CompleteCallback;
    Strong<SpriteAnimationColorVarientConfig> m_SpriteAnimationColorVarientConfig;

    void Load(const std::string& animation);
    void Load(const std::string& assetbundlename, const std::string& animationName);
    // One that the caller holds already.
    void PlayAnimation(SpriteAnimation* spriteAnin);
    void StopAnimation();
    void DisableVisible();
    void ReplayAnimation() {
        if (currentFrames_) PlayAnimation_Internal();
    }
    // By number: one that is there already only starts anew.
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
    virtual void PlayAnimation_Internal();  // anew, the one that is there
    virtual void PlayAnimation_Impl(SpriteAnimation& animation);
    void SetSpriteAnimation(SpriteAnimation& animation);
    void ShowFrame(int index);
    void ShowImage(bool shown);
    void FindImage() {  // scripts speak to it before it wakes, too
        if (!visualize) visualize = GetComponent<UIImage>();
    }

    int m_CurrentFrameIndex = ANIMATION_NONE;
    float FrameTimePassed = 0;

private:
    void OnAssetLoaded(SpriteAnimation* animation);

    Strong<SpriteAnimation> currentFrames_;
    Claim<Strong<Material>> look_;  // of an animation that runs by its material
    int animationID = -1;
    std::array<std::string, 2> animationLoad;  // asked for before the start: bundle and name
    bool _hasStarted = false;
};

// Steps through the frames itself, too.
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

// Only for animations that run by their material.
class SpriteMaterialAnimationPlayer : public SpriteAnimationPlayerBase {
public:
    BOOST_DESCRIBE_CLASS(SpriteMaterialAnimationPlayer, (SpriteAnimationPlayerBase), (), (), ())
};

}  // namespace client
