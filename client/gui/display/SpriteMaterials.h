// Appearances of images, prepared as assets: the gold and the grey version of a button, the frame of a rare item, a
// glowing badge.
//
//     group->Apply(1099313834, 2, image);            // entry 2 of the set with this id, the hash of "abc"
//     group->Apply("Frames", "rare", image);         // by names
//
// CSGUIIconMaterialConfig assigns materials to icons by their names.
#pragma once

#include "client/Common.h"
#include "engine/math/Color.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Graphic;
class Material;
}  // namespace engine

namespace client {

struct CSGUISpriteMaterialData {
    std::string name;  // "-1": used for names that the set doesn't contain
    Strong<Sprite> sprite;
    Strong<Material> material;

    // Sets the sprite and material of an image, or only the material of a text mesh. Other graphics stay unchanged.
    void Apply(Graphic& graphic) const;
};
BOOST_DESCRIBE_STRUCT(CSGUISpriteMaterialData, (), (name, sprite, material))

class CSGUISpriteMaterial : public Asset {
public:
    std::string stringID;
    std::vector<CSGUISpriteMaterialData> m_Materials;

    int id() const { return Hash(stringID); }
    // Apply an entry of the set to a graphic. An unknown index throws OutOfRange. An unknown name uses the entry "-1";
    // without such an entry, nothing changes.
    void Apply(int index, Graphic& graphic) const;
    void Apply(const std::string& name, Graphic& graphic) const;
    // Returns the Lua code of a table that maps the entries' names to their indices. Developers copy it into the
    // scripts.
    std::string luaTable() const;
    // Returns the id by which scripts refer to the set with this `stringID`: a hash of the text.
    static int Hash(std::string_view text);

    BOOST_DESCRIBE_CLASS(CSGUISpriteMaterial, (Asset), (stringID, m_Materials), (), ())
};

class CSGUISpriteMaterialGroup : public Asset {
public:
    std::vector<Strong<CSGUISpriteMaterial>> m_Materials;

    // Applies an entry of the set with this id or asset name; an empty name means the first set. Logs an error if there
    // is no such set.
    template <class Which>
    void Apply(int id, const Which& which, Graphic& graphic) {
        if (const CSGUISpriteMaterial* set = Find(id)) set->Apply(which, graphic);
    }
    template <class Which>
    void Apply(const std::string& id, const Which& which, Graphic& graphic) {
        if (const CSGUISpriteMaterial* set = Find(id)) set->Apply(which, graphic);
    }
    std::string luaTable() const;

    BOOST_DESCRIBE_CLASS(CSGUISpriteMaterialGroup, (Asset), (m_Materials), (), ())

private:
    const CSGUISpriteMaterial* Find(int id) const;
    const CSGUISpriteMaterial* Find(const std::string& id) const;
};

struct CSGUIIconMaterial {
    std::string iconName;
    Strong<Material> material;
    bool isOverrideColor = false;
    Color color = Color::white;
};
BOOST_DESCRIBE_STRUCT(CSGUIIconMaterial, (), (iconName, material, isOverrideColor, color))

class CSGUIIconMaterialConfig : public Asset {
public:
    Strong<Material> m_DefaultMaterial;
    bool m_IsOverrideDefaultColor = false;
    Color m_DefaultColor = Color::white;
    std::vector<CSGUIIconMaterial> m_Materials;

    // Returns the material for an icon, or the default if the icon isn't listed.
    const CSGUIIconMaterial& GetMaterial(const std::string& icon);
    void Refresh() { m_Lookup.clear(); }  // to be called after the list was edited

    BOOST_DESCRIBE_CLASS(CSGUIIconMaterialConfig, (Asset),
                         (m_DefaultMaterial, m_IsOverrideDefaultColor, m_DefaultColor, m_Materials), (), ())

private:
    std::unordered_map<std::string, const CSGUIIconMaterial*> m_Lookup;
    std::optional<CSGUIIconMaterial> m_DefaultIconMaterial;
};

// A named material, as an entry of CSGUIGraphicMaterial.
struct MaterialInfoData {
    std::string name = "1";
    Strong<Material> gMaterial;
};
BOOST_DESCRIBE_STRUCT(MaterialInfoData, (), (name, gMaterial))

class CSGUIGraphicMaterial : public Asset {
public:
    std::vector<MaterialInfoData> m_Materials;
    std::vector<std::string> GraphicMaterialNames() const;
    BOOST_DESCRIBE_CLASS(CSGUIGraphicMaterial, (Asset), (m_Materials), (), ())
};

}  // namespace client
