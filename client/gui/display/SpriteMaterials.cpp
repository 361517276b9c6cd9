/*
 * Finds prepared appearances and applies them to graphics. A group picks a set by id or asset
 * name, the set picks an entry by index or name, and the entry changes the graphic according to
 * its type. The icon configuration works separately, with a lookup table that it fills on first
 * use. The luaTable() functions write the entries' names and indices as Lua code.
 */
#include "client/gui/display/SpriteMaterials.h"

#include "engine/core/Log.h"
#include "engine/text/Unicode.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

void CSGUISpriteMaterialData::Apply(Graphic& graphic) const {
    if (auto* text = dynamic_cast<TextMeshGraphic*>(&graphic)) {
        if (material) text->SetMaterial(material.get());
    } else if (auto* image = dynamic_cast<UIImage*>(&graphic)) {
        if (sprite) image->SetOverrideSprite(sprite.get());
        // Set even if null, whereas a text keeps its material when the entry has none.
        image->SetMaterial(material.get());
        image->SetEnabled(true);
    }
}

// Scripts refer to sets by this number, so the arithmetic must stay as it is. It is unsigned in
// order to wrap around on overflow, and the text ends at the first null character.
int CSGUISpriteMaterial::Hash(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    // one hash of the code units at even positions, one of those at odd positions
    std::array<uint32_t, 2> halves{5381, 5381};
    // For "abc", a and c turn the first half into 177604 and then 5860903, while b turns the
    // second into 177607.
    for (size_t i = 0; i < units.size() && units[i] != 0; ++i) halves[i % 2] = halves[i % 2] * 33 ^ units[i];
    return int(halves[0] + halves[1] * 1566083941u);
}

void CSGUISpriteMaterial::Apply(int index, Graphic& graphic) const {
    if (index < 0 || index >= int(m_Materials.size()))
        throw OutOfRange(
            fmt::format("\"{}\" has {} materials, but none with the index {}", name(), m_Materials.size(), index));
    m_Materials[size_t(index)].Apply(graphic);
}

void CSGUISpriteMaterial::Apply(const std::string& name, Graphic& graphic) const {
    const CSGUISpriteMaterialData* other = nullptr;
    // The loop continues after "-1", because an exact match further down takes precedence. Of
    // several equal names the first wins, but of several "-1" the last.
    for (const CSGUISpriteMaterialData& each : m_Materials) {
        if (each.name == name) return each.Apply(graphic);
        if (each.name == "-1") other = &each;
    }
    if (other) other->Apply(graphic);
}

// An entry with neither a name nor a sprite gets its index as key, such as "[2]=2,".
static std::string Lines(const CSGUISpriteMaterial& set, std::string_view indent) {
    std::string lines;
    for (size_t i = 0; i < set.m_Materials.size(); ++i) {
        const CSGUISpriteMaterialData& each = set.m_Materials[i];
        const std::string key = !each.name.empty() ? each.name
                                : each.sprite      ? each.sprite->name()
                                                   : fmt::format("[{}]", i);
        lines += fmt::format("{}{}={},\n", indent, key, i);
    }
    return lines;
}

std::string CSGUISpriteMaterial::luaTable() const {
    return fmt::format("{}={{\n{}}}\n", stringID, Lines(*this, "\t"));
}

std::string CSGUISpriteMaterialGroup::luaTable() const {
    std::string sets;
    for (const Strong<CSGUISpriteMaterial>& set : m_Materials)
        if (set)
            sets += fmt::format("\t{}= {{\n\t\tid = {},\n\t\tsprites = {{\n{}\t\t}},\n\t}},\n", set->name(), set->id(),
                                Lines(*set, "\t\t\t"));
    return fmt::format("{}={{\n{}}}\n", name(), sets);
}

// A linear search will do: there are few sets, and they are rarely requested.
const CSGUISpriteMaterial* CSGUISpriteMaterialGroup::Find(int id) const {
    for (const Strong<CSGUISpriteMaterial>& set : m_Materials)
        if (set && set->id() == id) return set.get();
    LogError("No CSGUISpriteMaterial {} is Found", id);
    return nullptr;
}
const CSGUISpriteMaterial* CSGUISpriteMaterialGroup::Find(const std::string& id) const {
    // Null sets are skipped, so an empty name yields the first set that exists.
    for (const Strong<CSGUISpriteMaterial>& set : m_Materials)
        if (set && (id.empty() || set->name() == id)) return set.get();
    LogError("No CSGUISpriteMaterial {} is Found", id);
    return nullptr;
}

// The table points into `m_Materials`, so Refresh() must follow any change to that list. For
// duplicate names, emplace keeps the first entry.
const CSGUIIconMaterial& CSGUIIconMaterialConfig::GetMaterial(const std::string& icon) {
    if (m_Lookup.empty())
        for (const CSGUIIconMaterial& each : m_Materials) m_Lookup.emplace(each.iconName, &each);
    if (auto found = m_Lookup.find(icon); found != m_Lookup.end()) return *found->second;
    if (!m_DefaultIconMaterial)
        m_DefaultIconMaterial = CSGUIIconMaterial{"", m_DefaultMaterial, m_IsOverrideDefaultColor, m_DefaultColor};
    return *m_DefaultIconMaterial;
}

// Keeps the order of the list, duplicates included, so a name's position is also its index in
// `m_Materials`.
std::vector<std::string> CSGUIGraphicMaterial::GraphicMaterialNames() const {
    std::vector<std::string> names;
    for (const MaterialInfoData& each : m_Materials) names.push_back(each.name);
    return names;
}

}  // namespace client
