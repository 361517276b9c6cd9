// Looks that designers prepare as data assets: a button's gold and grey, the frame of a rare thing, a badge that glows.
//
//     group->Apply(1099313834, 2, image);            // set "abc" by its number, its third look
//     group->Apply("Frames", "rare", image);         // by names
//
// CSGUIIconMaterialConfig answers with the material that an icon asks for when it arrives.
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
    std::string name;  // "-1": for names that the set doesn't know
    Strong<Sprite> sprite;
    Strong<Material> material;

    // To an image, or the material alone to a rich text. Others stay as they are.
    void Apply(Graphic& graphic) const;
};
BOOST_DESCRIBE_STRUCT(CSGUISpriteMaterialData, (), (name, sprite, material))

class CSGUISpriteMaterial : public Asset {
public:
    std::string stringID;
    std::vector<CSGUISpriteMaterialData> m_Materials;

    int id() const { return Hash(stringID); }
    // Throws OutOfRange for a number that it lacks; passes over a name that neither it nor "-1" answers.
    void Apply(int index, Graphic& graphic) const;
    void Apply(const std::string& name, Graphic& graphic) const;
    // What scripts copy into their source to name the looks.
    std::string luaTable() const;
    // The numbers that scripts hold were written with it.
    static int Hash(std::string_view text);

    BOOST_DESCRIBE_CLASS(CSGUISpriteMaterial, (Asset), (stringID, m_Materials), (), ())
};

class CSGUISpriteMaterialGroup : public Asset {
public:
    std::vector<Strong<CSGUISpriteMaterial>> m_Materials;

    // By a set's number, or by its asset's name; an empty one means the first. A missing set is logged.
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

    // The same default for every other icon.
    const CSGUIIconMaterial& GetMaterial(const std::string& icon);
    void Refresh() { m_Lookup.clear(); }  // after the list was edited

    BOOST_DESCRIBE_CLASS(CSGUIIconMaterialConfig, (Asset),
                         (m_DefaultMaterial, m_IsOverrideDefaultColor, m_DefaultColor, m_Materials), (), ())

private:
    std::unordered_map<std::string, const CSGUIIconMaterial*> m_Lookup;
    std::optional<CSGUIIconMaterial> m_DefaultIconMaterial;
};

// A plain list of materials by name.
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
