#include "client/ui/sprites/SpriteConfig.h"

#include "client/files/RawFile.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"

namespace client {
namespace {

bool HasVersion(RawFile& file, int expected) {
    int version = file.ReadInt();
    if (version != expected) LogError("File version not match {} {} {}", version, expected, file.FileName);
    return version == expected;
}

void CheckEnd(const RawFile& file) {
    if (!file.EndOfFile()) LogError("RawFile error {}", file.FileName);
}

template <class Map>
void AddOnce(Map& map, typename Map::key_type key, typename Map::mapped_type value) {
    if (!map.TryAdd(key, std::move(value))) throw DuplicateKey(fmt::format("the sprite tables hold \"{}\" twice", key));
}

}  // namespace

void SpriteData::Replace(const std::string& key, const std::string& value) {
    int number = NextIndex;
    bool known = false;
    for (const auto& [index, bundle] : Assetbundles)
        if (!known && bundle == value) {
            number = index;
            known = true;
        }
    if (!known) Assetbundles[NextIndex++] = value;
    SpriteIndex[key] = number;
}

bool SpriteData::Read(RawFile& file) {
    if (!HasVersion(file, FileVersion)) return false;
    NextIndex = file.ReadInt();
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        int number = file.ReadInt();
        AddOnce(Assetbundles, number, file.ReadString());
    }
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        std::string sprite = file.ReadString();
        AddOnce(SpriteIndex, sprite, file.ReadInt());
    }
    CheckEnd(file);
    return true;
}

void SpriteData::Write(RawFile& file) const {
    file.WriteInt(FileVersion);
    file.WriteInt(NextIndex);
    file.WriteInt(int(Assetbundles.size()));
    for (const auto& [number, bundle] : Assetbundles) {
        file.WriteInt(number);
        file.WriteString(bundle);
    }
    file.WriteInt(int(SpriteIndex.size()));
    for (const auto& [sprite, number] : SpriteIndex) {
        file.WriteString(sprite);
        file.WriteInt(number);
    }
}

bool SpriteAnimationLookup::Read(RawFile& file) {
    if (!HasVersion(file, FileVersion)) return false;
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        std::string name = file.ReadString(), format = file.ReadString();
        AddOnce(mSpriteAnimationLookupData, name, {std::move(format), file.ReadString()});
    }
    CheckEnd(file);
    return true;
}

void SpriteAnimationLookup::Write(RawFile& file) const {
    file.WriteInt(FileVersion);
    file.WriteInt(int(mSpriteAnimationLookupData.size()));
    for (const auto& [name, data] : mSpriteAnimationLookupData)
        for (const std::string& text : {name, data.richtext_fmt, data.assetbundlename}) file.WriteString(text);
}

void SpriteConfig::LoadAll() {
    ReadSpriteAtlas(GamePath::writablePath, spriteAtlasPath);
    ReadSpriteAnimation(GamePath::writablePath, spriteAnimationPath);
}

template <class Table>
static bool ReadTable(std::unique_ptr<Table>& table, const std::string& root, const std::string& localUrl) {
    RawFile file;
    file.ReadData(root, localUrl);
    auto fresh = std::make_unique<Table>();
    if (!fresh->Read(file)) return false;
    table = std::move(fresh);
    return true;
}
bool SpriteConfig::ReadSpriteAtlas(const std::string& root, const std::string& localUrl) {
    return ReadTable(mSpriteConfig, root, localUrl);
}
bool SpriteConfig::ReadSpriteAnimation(const std::string& root, const std::string& localUrl) {
    return ReadTable(mSpriteAnimationLookup, root, localUrl);
}

template <class Table>
static bool WriteTable(const Table& table, const std::string& localUrl) {
    RawFile file;
    file.StartWrite(4096);
    table.Write(file);
    file.EndWrite(localUrl);
    return true;
}
bool SpriteConfig::WriteSpriteAtlas(const SpriteData& spconfig, const std::string& localUrl) {
    return WriteTable(spconfig, localUrl);
}
bool SpriteConfig::WriteSpriteAnimation(const SpriteAnimationLookup& lookup, const std::string& localUrl) {
    return WriteTable(lookup, localUrl);
}

std::string SpriteConfig::LookupSprite(const std::string& key) const {
    const int* number = mSpriteConfig ? mSpriteConfig->SpriteIndex.Find(key) : nullptr;
    const std::string* bundle = number ? mSpriteConfig->Assetbundles.Find(*number) : nullptr;
    return bundle ? *bundle : "";
}

const SpriteAnimationLookupData* SpriteConfig::LookupSpriteAnimation(const std::string& key) const {
    return mSpriteAnimationLookup ? mSpriteAnimationLookup->mSpriteAnimationLookupData.Find(key) : nullptr;
}

}  // namespace client
