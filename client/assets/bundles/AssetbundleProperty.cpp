// Reads which bundles are preloaded and which stay loaded for the whole run.
#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/assets/bundles/AssetBundleNameReferenceManager.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace client {

AssetbundleProperty::List AssetbundleProperty::Read(ByteView bytes, const std::string& name) {
    constexpr size_t smallestRecord = 1 + 1 + 1 + 1 + 1 + 4 + 1;
    BinaryReader in(bytes, name);
    List list(in.ReadCount(smallestRecord));
    std::unordered_set<std::string_view> names;
    for (AssetbundleProp& prop : list) {
        prop.abname = in.ReadText();
        prop.assetName = in.ReadText();
        prop.bootLoad = in.Read<bool>();
        prop.isStatic = in.Read<bool>();
        prop.bootRoot = in.ReadText();
        prop.type = static_cast<AssetbundleProp::eType>(in.Read<int32_t>());
        prop.important = in.Read<bool>();
        if (!names.insert(prop.abname).second)
            throw DuplicateKey(fmt::format("{} names \"{}\" twice", name, prop.abname));
    }
    return list;
}

Bytes AssetbundleProperty::Write(const List& list) {
    BinaryWriter out;
    out.Write<int32_t>(int32_t(list.size()));
    for (const AssetbundleProp& prop : list) {
        out.WriteText(prop.abname);
        out.WriteText(prop.assetName);
        out.Write<bool>(prop.bootLoad);
        out.Write<bool>(prop.isStatic);
        out.WriteText(prop.bootRoot);
        out.Write<int32_t>(int32_t(prop.type));
        out.Write<bool>(prop.important);
    }
    return out.Take();
}

void AssetbundleProperty::MarkAssetBundleStatic(const std::string& name) {
    if (s_StaticAssetbundle.insert(name).second)
        AssetBundleNameReferenceManager::Instance().RetainAssetBundleName(name);
}

void AssetbundleProperty::UnMarkAssetBundleStatic(const std::string& name) {
    if (s_StaticAssetbundle.erase(name) > 0) AssetBundleNameReferenceManager::Instance().ReleaseAssetBundleName(name);
}

void AssetbundleProperty::StartupApplication() {
    List props = Read(DataLoader::ReadData(GamePath::writablePath, cDataPath));
    // Removes the entries of an earlier game in this process, which would otherwise be loaded twice.
    mAssetbundlePropGroup.clear();
    ImportentAssetBundlePreloadList.clear();
    GeneralAssetBundlePreloadList.clear();
    for (AssetbundleProp& prop : props) {
        mAssetbundlePropGroup[prop.abname] = prop;
        if (prop.isStatic) MarkAssetBundleStatic(prop.abname);
        if (prop.bootLoad)
            (prop.important ? ImportentAssetBundlePreloadList : GeneralAssetBundlePreloadList)
                .push_back(std::move(prop));
    }
}

}  // namespace client
