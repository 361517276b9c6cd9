#include "engine/render/PropertySheet.h"

#include "engine/device/Device.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

struct Names {
    std::deque<std::string> byId{""};
    std::unordered_map<std::string_view, int> ids;
};
Names& names() {
    static Names* names = new Names;
    return *names;
}

template <class List>
auto Place(List& list, int id) {
    return std::lower_bound(list.begin(), list.end(), id,
                            [](const auto& entry, int wanted) { return entry.id < wanted; });
}
template <class List>
auto* Find(List& list, int id) {
    auto place = Place(list, id);
    return place != list.end() && place->id == id ? &*place : nullptr;
}
template <class List>
auto& FindOrAdd(List& list, int id) {
    auto place = Place(list, id);
    if (place == list.end() || place->id != id) place = list.insert(place, {id});
    return *place;
}

}  // namespace

int PropertyId(std::string_view name) {
    if (name.empty()) return 0;
    auto known = names().ids.find(name);
    if (known != names().ids.end()) return known->second;
    int id = int(names().byId.size());
    names().ids.emplace(names().byId.emplace_back(name), id);
    return id;
}

const std::string& PropertyName(int id) {
    return names().byId[id > 0 && size_t(id) < names().byId.size() ? size_t(id) : 0];
}

PropertySheet::PropertySheet() = default;
PropertySheet::PropertySheet(const PropertySheet&) = default;
PropertySheet& PropertySheet::operator=(const PropertySheet&) = default;
PropertySheet::~PropertySheet() = default;

void PropertySheet::Touch() {
    stamp_ = Constants::NextStamp();
}

void PropertySheet::SetFloat(Property property, float value) {
    SetVector(property, {value, 0, 0, 0});
}

void PropertySheet::SetInt(Property property, int value) {
    SetVector(property, {float(value), 0, 0, 0});
    if (Value* entry = Find(values_, property.id)) entry->integer = value;
}

void PropertySheet::SetVector(Property property, const Vec4& value) {
    if (property.id <= 0) return;
    Value& entry = FindOrAdd(values_, property.id);
    entry.vector = value;
    entry.integer = std::fabs(value.x) < 2e9f ? int(value.x) : 0;
    Touch();
}

void PropertySheet::SetRow(int id, std::span<const Vec4> vectors) {
    if (id <= 0) return;
    FindOrAdd(rows_, id).vectors.assign(vectors.begin(), vectors.end());
    Touch();
}

void PropertySheet::SetMatrix(Property property, const Matrix4& value) {
    SetMatrices(property, {&value, 1});
}

void PropertySheet::SetMatrices(Property property, std::span<const Matrix4> values) {
    static_assert(sizeof(Matrix4) == 4 * sizeof(Vec4));
    SetRow(property.id, {reinterpret_cast<const Vec4*>(values.data()), values.size() * 4});
}

void PropertySheet::SetVectors(Property property, std::span<const Vec4> values) {
    SetRow(property.id, values);
}

void PropertySheet::SetTexture(Property property, Texture* texture) {
    if (property.id <= 0) return;
    FindOrAdd(textures_, property.id).texture = texture;
    Touch();
}

int PropertySheet::GetInt(Property property) const {
    const Value* entry = Find(values_, property.id);
    return entry ? entry->integer : int(GetVector(property).x);
}

Vec4 PropertySheet::GetVector(Property property) const {
    const Vec4* value = FindVector(property.id);
    if (!value) value = InitialVector(property.id);
    return value ? *value : Vec4::zero;
}

Color PropertySheet::GetColor(Property property) const {
    Vec4 v = GetVector(property);
    return {v.x, v.y, v.z, v.w};
}

Matrix4 PropertySheet::GetMatrix(Property property) const {
    Matrix4 matrix;
    std::span<const Vec4> row = GetVectors(property);
    if (row.size() >= 4) std::memcpy(matrix.m.data(), row.data(), sizeof matrix);
    return matrix;
}

std::span<const Vec4> PropertySheet::GetVectors(Property property) const {
    const std::vector<Vec4>* row = FindRow(property.id);
    return row ? std::span<const Vec4>(*row) : std::span<const Vec4>();
}

Texture* PropertySheet::GetTexture(Property property) const {
    const Strong<Texture>* texture = FindTexture(property.id);
    return texture ? texture->get() : nullptr;
}

const Vec4* PropertySheet::FindVector(int id) const {
    const Value* entry = Find(values_, id);
    return entry ? &entry->vector : nullptr;
}
const std::vector<Vec4>* PropertySheet::FindRow(int id) const {
    const Row* entry = Find(rows_, id);
    return entry ? &entry->vectors : nullptr;
}
const Strong<Texture>* PropertySheet::FindTexture(int id) const {
    const Picture* entry = Find(textures_, id);
    return entry ? &entry->texture : nullptr;
}

bool PropertySheet::Has(Property property) const {
    return FindVector(property.id) || FindRow(property.id) || FindTexture(property.id);
}

void PropertySheet::Remove(Property property) {
    auto drop = [&](auto& list) { std::erase_if(list, [&](auto& entry) { return entry.id == property.id; }); };
    drop(values_);
    drop(rows_);
    drop(textures_);
    Touch();
}

void PropertySheet::Clear() {
    values_.clear();
    rows_.clear();
    textures_.clear();
    Touch();
}

}  // namespace engine
