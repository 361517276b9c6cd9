// Pictures that follow each other on an image: emoticons, glowing frames, spinning loaders. Either a player changes the
// sprite (client/ui/sprites/SpriteAnimationPlayer.h), or one material runs through all of them by itself.
//
//     12.data.json:  {"CSGUI.SpriteAnimation": {"loop": true, "spriteFrames": [
//                        {"deltaTime": 0.1, "sprite": "smile1"}, {"deltaTime": 0.1, "sprite": "smile2"}]}}
#pragma once

#include "client/Common.h"
#include "engine/render/Material.h"
#include "engine/ui/UIImage.h"

namespace client {

struct SpriteFrame {
    float deltaTime = 0;  // seconds that it shows
    Strong<Sprite> sprite;
    Vec2 pivot = {};  // a share of the sprite; worked out by ForceInitialize
    BOOST_DESCRIBE_CLASS(SpriteFrame, (), (deltaTime, sprite, pivot), (), ())
};

class SpriteAnimation : public Asset {
public:
    enum RenderMode { SpriteMode = 0, MaterialMode = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RenderMode, SpriteMode, MaterialMode)
    enum FillMode { None = 0, PingPong = 1, StayFirstFrame = 2, StayLastFrame = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(FillMode, None, PingPong, StayFirstFrame, StayLastFrame)

    bool loop = false;
    std::string richtext_fmt = "<quad size=32 ani={0} />";  // shows it inside a text; {0} is its name
    bool isSetNative = false;                               // an image that plays it becomes `size` large
    Vec2 size{32, 32};
    std::vector<SpriteFrame> spriteFrames;

    // ---- by a material, whose shader steps through places in its texture: offset and scale for each picture.
    // Without a list the frames' sprites say it.
    RenderMode renderMode = SpriteMode;
    Strong<Material> material, orgMaterial;
    std::vector<Vec4> spriteFrameOffsetScale, spriteFrameOffsetScaleLayer2;
    bool supportLayer2 = false;

    // ---- notes of who made it
    Vec2 position = {}, pivot = {};
    FillMode fillMode = None;
    int fillModeValue = 0, sizeClipInPixel = 0;
    float duration = 1, layer2Duration = 1;
    int layer2SpriteNamePrefix = 2, appendEmptyFrameCount = 0, layer2FramePerSecond = 24;

    // Hands the image to the material, or only for as long as `look` holds.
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
    void FindFrames();  // from the sprites, where nobody has listed them
    void InitializeMaterial();
    void WriteFrames();
    bool m_InitializeMaterial = false, isInitialize = false;
};

// One animation under several names, each in a colour of its own.
struct SpriteAnimationColorVarientConfigData {
    std::string varientAnimationName, sourceAnimationName;
    Color color = Color::white;
    BOOST_DESCRIBE_CLASS(SpriteAnimationColorVarientConfigData, (), (varientAnimationName, sourceAnimationName, color),
                         (), ())
};
class SpriteAnimationColorVarientConfig : public Asset {
public:
    std::vector<SpriteAnimationColorVarientConfigData> m_SpriteAnimationColorConfig;

    // None for an unknown name. Throws DuplicateKey when a name stands there twice.
    const SpriteAnimationColorVarientConfigData* Find(const std::string& varient);

    BOOST_DESCRIBE_CLASS(SpriteAnimationColorVarientConfig, (Asset), (m_SpriteAnimationColorConfig), (), ())

private:
    std::map<std::string, const SpriteAnimationColorVarientConfigData*> m_Lookup;
};

// Plays one by its material, on the image beside it.
class SpriteAnimationMaterial : public Component {
public:
    Strong<SpriteAnimation> spriteAnimation;
    void Play();
    void Awake() override { Play(); }
    BOOST_DESCRIBE_CLASS(SpriteAnimationMaterial, (Component), (spriteAnimation, Play), (), ())
};

}  // namespace client
