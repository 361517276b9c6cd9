// Lists the bundles that stay loaded for the whole run, and those that are preloaded during the loading screen.
//
//     AssetbundleProperty::Instance().StartupApplication();
//     for (const AssetbundleProp& prop : AssetbundleProperty::Instance().ImportentAssetBundlePreloadList)
//         Preload(prop);
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/files/Bytes.h"

namespace client {

struct AssetbundleProp {
    enum class eType { Object = 0, GameObject = 1, ObjectArray = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(eType, Object, GameObject, ObjectArray)

    std::string abname;
    std::string assetName;  // empty: the bundle's main asset
    bool bootLoad = false;
    bool isStatic = false;
    std::string bootRoot;  // name of the scene object below which the template's copy is placed
    eType type = eType::Object;
    bool important = false;  // preloaded with `ImportentAssetBundlePreloadList`, not with the general list
    int siblingIndex = 0;    // position among the children of `bootRoot`; not stored in the file

    bool IsGameObject() const { return type == eType::GameObject; }
    bool operator==(const AssetbundleProp&) const = default;
    BOOST_DESCRIBE_CLASS(AssetbundleProp, (), (abname, assetName, bootLoad, isStatic, bootRoot, type, important), (),
                         ())
};

class AssetbundleProperty : public Singleton<AssetbundleProperty> {
public:
    using List = std::vector<AssetbundleProp>;
    static constexpr const char* cDataPath = "config/setting/assetbundle_property.bytes";

    // Returns the entries in file order. Throws if the data is damaged or names a bundle twice.
    static List Read(ByteView bytes, const std::string& name = cDataPath);
    static Bytes Write(const List& list);

    // Call it once, when the names of the bundles are known.
    void StartupApplication();
    std::unordered_map<std::string, AssetbundleProp> mAssetbundlePropGroup;
    List ImportentAssetBundlePreloadList, GeneralAssetBundlePreloadList;

    static bool IsAssetbundleStatic(const std::string& name) { return s_StaticAssetbundle.contains(name); }
    // Keeps a bundle loaded from the moment when it is loaded for the first time.
    static void MarkAssetBundleStatic(const std::string& name);
    static void UnMarkAssetBundleStatic(const std::string& name);

private:
    static inline std::unordered_set<std::string> s_StaticAssetbundle;
};

}  // namespace client
