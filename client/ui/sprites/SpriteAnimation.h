// A sequence of sprites shown on an image: emoticons, glowing frames, loading spinners. Either a SpriteAnimationPlayer
// changes the sprite, or a material's shader steps through the frames.
//
//     12.data.json:  {"CSGUI.SpriteAnimation": {"loop": true, "spriteFrames": [
//                        {"deltaTime": 0.1, "sprite": "smile1"}, {"deltaTime": 0.1, "sprite": "smile2"}]}}
#pragma once

#include "client/Common.h"
#include "engine/render/Material.h"
#include "engine/ui/UIImage.h"

namespace client {

struct SpriteFrame {
    float deltaTime = 0;  // seconds the frame is shown
    Strong<Sprite> sprite;
    Vec2 pivot = {};  // position of the pivot as a share of the sprite's size; computed by ForceInitialize
    BOOST_DESCRIBE_CLASS(SpriteFrame, (), (deltaTime, sprite, pivot), (), ())
};

class SpriteAnimation : public Asset {
public:
    enum RenderMode { SpriteMode = 0, MaterialMode = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RenderMode, SpriteMode, MaterialMode)
    enum FillMode { None = 0, PingPong = 1, StayFirstFrame = 2, StayLastFrame = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(FillMode, None, PingPong, StayFirstFrame, StayLastFrame)

    bool loop = false;
    std::string richtext_fmt = "<quad size=32 ani={0} />";  // tag for showing the animation in a text; {0}: its name
    bool isSetNative = false;                               // resizes the image that plays it to `size`
    Vec2 size{32, 32};
    std::vector<SpriteFrame> spriteFrames;

    // ---- MaterialMode: the shader steps through parts of the texture, each given as offset and scale. If
    // `spriteFrameOffsetScale` is empty, it is filled from the frames' sprites.
    RenderMode renderMode = SpriteMode;
    Strong<Material> material, orgMaterial;
    std::vector<Vec4> spriteFrameOffsetScale, spriteFrameOffsetScaleLayer2;
    bool supportLayer2 = false;

    // ---- authoring data, unused at run time
    Vec2 position = {}, pivot = {};
    FillMode fillMode = None;
    int fillModeValue = 0, sizeClipInPixel = 0;
    float duration = 1, layer2Duration = 1;
    int layer2SpriteNamePrefix = 2, appendEmptyFrameCount = 0, layer2FramePerSecond = 24;

    // Sets the animation's material on the image: for good, or if `look` is given, until that claim is released.
    void Play(UIImage& visualize, Claim<Strong<Material>>* look = nullptr);
    void Initialize();
    void ForceInitialize();

    BOOST_DESCRIBE_CLASS(SpriteAnimation, (Asset),
                         (loop, richtext_fmt, isSetNative, size, spriteFrames, renderMode, material, orgMaterial,
                          spriteFrameOffsetScale, spriteFrameOffsetScaleLayer2, supportLayer2, position, pivot,
                          fillMode, fillModeValue, sizeClipInPixel, duration, layer2Duration, layer2SpriteNamePrefix,
                          appendEmptyFrameCount, layer2FramePerSecond),
                         (), ())

private:
    void FindFrames();  // fills spriteFrameOffsetScale from the sprites
    void InitializeMaterial();
    void WriteFrames();
    bool m_InitializeMaterial = false, isInitialize = false;
};

// Defines a coloured variant of an animation under a name of its own.
struct SpriteAnimationColorVarientConfigData {
    std::string varientAnimationName, sourceAnimationName;
    Color color = Color::white;
    BOOST_DESCRIBE_CLASS(SpriteAnimationColorVarientConfigData, (), (varientAnimationName, sourceAnimationName, color),
                         (), ())
};
class SpriteAnimationColorVarientConfig : public Asset {
public:
    std::vector<SpriteAnimationColorVarientConfigData> m_SpriteAnimationColorConfig;

    // Returns the variant with this name, or null. Throws DuplicateKey if a name is defined twice.
    const SpriteAnimationColorVarientConfigData* Find(const std::string& varient);

    BOOST_DESCRIBE_CLASS(SpriteAnimationColorVarientConfig, (Asset), (m_SpriteAnimationColorConfig), (), ())

private:
    std::map<std::string, const SpriteAnimationColorVarientConfigData*> m_Lookup;
};

// Shows an animation on the image of the same object, by a material whose shader steps through the frames.
class SpriteAnimationMaterial : public Component {
public:
    Strong<SpriteAnimation> spriteAnimation;
    void Play();
    void Awake() override { Play(); }
    BOOST_DESCRIBE_CLASS(SpriteAnimationMaterial, (Component), (spriteAnimation, Play), (), ())
};

}  // namespace client
