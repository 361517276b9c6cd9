// Finds the bundle of a sprite or sprite animation by its name.
//
//     std::string bundle = SpriteConfig::Instance().LookupSprite("star");        // "" if unknown
//     const SpriteAnimationLookupData* smile = SpriteConfig::Instance().LookupSpriteAnimation("001");
//
// The tables are two files, written by the packer and read at start-up.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"

namespace client {

class RawFile;

struct SpriteData {
    static inline int FileVersion = 0;

    int NextIndex = 0;  // next free bundle number
    OrderedMap<int, std::string> Assetbundles;
    OrderedMap<std::string, int> SpriteIndex;

    // Sets the bundle `value` for the sprite `key`.
    void Replace(const std::string& key, const std::string& value);
    bool Read(RawFile& file);  // reads the table; returns false if the file has another version
    void Write(RawFile& file) const;
};

struct SpriteAnimationLookupData {
    std::string richtext_fmt;  // tag that shows the animation inside a text; {0} is its name
    std::string assetbundlename;
    BOOST_DESCRIBE_CLASS(SpriteAnimationLookupData, (), (richtext_fmt, assetbundlename), (), ())
};

struct SpriteAnimationLookup {
    static inline int FileVersion = 1;

    OrderedMap<std::string, SpriteAnimationLookupData> mSpriteAnimationLookupData;

    bool Read(RawFile& file);
    void Write(RawFile& file) const;
};

class SpriteConfig : public Singleton<SpriteConfig> {
public:
    static constexpr const char* spriteAtlasPath = "config/lookup/spritealtas.bytes";
    static constexpr const char* spriteAnimationPath = "config/lookup/sprite_animations.bytes";

    // Loads both tables. If a file has another version, logs an error and keeps the old table. Throws if a file is
    // missing or damaged.
    void LoadAll();
    void LoadAllEditor() {  // loads the tables, unless they are already loaded
        if (!mSpriteConfig) LoadAll();
    }
    bool ReadSpriteAtlas(const std::string& root, const std::string& localUrl);
    bool ReadSpriteAnimation(const std::string& root, const std::string& localUrl);

    static bool WriteSpriteAtlas(const SpriteData& spconfig, const std::string& localUrl);
    static bool WriteSpriteAnimation(const SpriteAnimationLookup& lookup, const std::string& localUrl);

    std::string LookupSprite(const std::string& key) const;
    const SpriteAnimationLookupData* LookupSpriteAnimation(const std::string& key) const;
    const SpriteData* GetSpriteData() const { return mSpriteConfig.get(); }
    const SpriteAnimationLookup* GetSpriteAnimationLookup() const { return mSpriteAnimationLookup.get(); }

private:
    std::unique_ptr<SpriteData> mSpriteConfig;
    std::unique_ptr<SpriteAnimationLookup> mSpriteAnimationLookup;
};

}  // namespace client
