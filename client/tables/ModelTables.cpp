#include "client/tables/ModelTables.h"

#include "engine/core/Attempt.h"
#include "engine/json/Records.h"
#include "engine/render/Material.h"

namespace client {
namespace {

void Replace(std::string& column, const std::string& by) {
    if (by != AttachmentJsonData::NO_REPLACE) column = by;
}

// Replaces the columns that body models and attachments have in common by the values in the row's `jsonData`. Returns
// these values, since each caller has one more column to replace.
template <class Row>
AttachmentJsonData ReplaceColumns(Row& row) {
    AttachmentJsonData json;
    if (!row.jsonData.empty())  // invalid JSON is logged and replaces nothing
        Attempt("further settings of a row", [&] {
            json = ReadJson<AttachmentJsonData>(row.jsonData, fmt::format("row {} of {}", row.id, Row::URL));
        });
    Replace(row.AssetbundleName, json.modelAssetbundleName);
    Replace(row.SkinAB, json.skinAssetBundleName);
    Replace(row.Material, json.materialAssetBundleName);
    Replace(row.AnimatorCtrl, json.animatorAssetBundleName);
    return json;
}

// In each item, replaces the name of the shader property by the property's id, and calls `finish` for the item.
template <class T, class Finish>
void ResolveNames(SharedList<T>& list, Finish finish) {
    std::vector<T> items(list.begin(), list.end());
    for (T& item : items) {
        item.hash = PropertyId(item.name);
        finish(item);
        item.name.clear();
    }
    list = std::move(items);
}

}  // namespace

bool IAttachment::IsMaterialListAsset() const {
    if (m_IsMaterialListAsset < 0)
        m_IsMaterialListAsset = std::filesystem::path(GetMatName()).stem().string().starts_with("mtlls_");
    return m_IsMaterialListAsset == 1;
}

void attachmentInfo::DoneRead(const std::string&) {
    Replace(HPName, ReplaceColumns(*this).HPName);
}

void charModelInfo::DoneRead(const std::string&) {
    Replace(FaceAssetbundleName, ReplaceColumns(*this).faceAssetbundleName);
}

void shaderconfig::DoneRead(const std::string&) {
    ResolveNames(colors, [&](shaderconfig_color& color) {
        constexpr float oneOver255 = 0.003921569f;
        const SharedList<float>& v = color.value;
        if (v.size() >= 3)
            color.color = {v[0] * oneOver255, v[1] * oneOver255, v[2] * oneOver255,
                           v.size() > 3 ? v[3] * oneOver255 : 1};
        else
            LogError("shaderconfig {}: the colour {} has {} values, it stays black", id, color.name, v.size());
        color.value = nullptr;
    });
    ResolveNames(floats, [](auto&) {});
    ResolveNames(vectors, [](auto&) {});
}

void shaderconfig::ApplyValues(PropertySheet& sheet) const {
    for (const auto& each : colors) sheet.SetColor(each.hash, each.color);
    for (const auto& each : floats) sheet.SetFloat(each.hash, each.value);
    for (const auto& each : vectors) sheet.SetVector(each.hash, {each.x, each.y, each.z, each.w});
}

void shaderconfig::Apply(Material& material) const {
    ApplyValues(material);
}

bool shaderconfig::Apply(Material& material, std::optional<std::string>& keywordEnabled) const {
    ApplyValues(material);
    keywordEnabled.reset();
    if (keyword.empty() || material.IsKeywordEnabled(keyword)) return false;
    material.EnableKeyword(keyword);
    keywordEnabled = keyword;
    return true;
}

void shaderconfig::Apply(PropertySheet& block) const {
    ApplyValues(block);
    for (const std::string& name : textures) {
        Texture* texture = nullptr;
        int property = 0;
        if (GetLocalTexture && GetLocalTexture(name, texture, property)) block.SetTexture(property, texture);
    }
}

}  // namespace client
