// Values for shaders by property: what a material, a renderer's overrides and the globals have in common.
//
//     sheet.SetFloat("_Alpha", 0.5f);
//     static const int alpha = PropertyId("_Alpha");   // the same, looked up once
//     sheet.SetFloat(alpha, 0.5f);
//
// Each name has one number for the life of the process, never 0 or -1. Setting 0 ("not resolved") does nothing.
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix4.h"

namespace engine {

class Texture;

int PropertyId(std::string_view name);
const std::string& PropertyName(int id);  // empty for an unknown one

// A property by number or by name.
struct Property {
    int id;
    Property(int id) : id(id) {}
    Property(const char* name) : id(PropertyId(name)) {}
    Property(const std::string& name) : id(PropertyId(name)) {}
};

class PropertySheet {
public:
    PropertySheet();
    PropertySheet(const PropertySheet&);
    PropertySheet& operator=(const PropertySheet&);
    virtual ~PropertySheet();

    void SetFloat(Property property, float value);
    void SetInt(Property property, int value);
    void SetVector(Property property, const Vec4& value);
    void SetColor(Property property, const Color& value) { SetVector(property, value.vec4()); }
    void SetMatrix(Property property, const Matrix4& value);
    void SetVectors(Property property, std::span<const Vec4> values);
    void SetMatrices(Property property, std::span<const Matrix4> values);
    void SetTexture(Property property, Texture* texture);  // kept alive; none is a value too

    // What was set, else zero or none.
    float GetFloat(Property property) const { return GetVector(property).x; }
    int GetInt(Property property) const;
    Vec4 GetVector(Property property) const;
    Color GetColor(Property property) const;
    Matrix4 GetMatrix(Property property) const;
    std::span<const Vec4> GetVectors(Property property) const;
    Texture* GetTexture(Property property) const;

    bool Has(Property property) const;
    void Remove(Property property);
    void Clear();
    bool empty() const { return values_.empty() && rows_.empty() && textures_.empty(); }

    // Another after each change.
    uint64_t stamp() const { return stamp_; }

    // For who gathers constants.
    const Vec4* FindVector(int id) const;
    const std::vector<Vec4>* FindRow(int id) const;
    const Strong<Texture>* FindTexture(int id) const;

protected:
    // What a getter answers when nothing was set.
    virtual const Vec4* InitialVector(int id) const { return nullptr; }
    void Touch();

private:
    struct Value {
        int id, integer;
        Vec4 vector;
    };
    struct Row {
        int id;
        std::vector<Vec4> vectors;
    };
    struct Picture {
        int id;
        Strong<Texture> texture;
    };
    void SetRow(int id, std::span<const Vec4> vectors);

    std::vector<Value> values_;  // each list sorted by id
    std::vector<Row> rows_;      // matrices and arrays
    std::vector<Picture> textures_;
    uint64_t stamp_ = 0;
};

}  // namespace engine
