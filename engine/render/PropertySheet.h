// Values of shader properties. Materials, the overrides of a renderer and the global values are all such sheets.
//
//     sheet.SetFloat("_Alpha", 0.5f);
//     static const int alpha = PropertyId("_Alpha");   // the same, looked up once
//     sheet.SetFloat(alpha, 0.5f);
//
// A name keeps its id until the process ends; ids are never 0 or -1. Setting a value for id 0 ("not resolved") does
// nothing.
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix4.h"

namespace engine {

class Texture;

int PropertyId(std::string_view name);
const std::string& PropertyName(int id);  // empty for an unknown id

// A property, given by its id or its name.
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
    void SetTexture(Property property, Texture* texture);  // keeps the texture alive; null is a valid value, too

    // Return the property's value. If none was set, materials return the default of their shader, and other sheets
    // return 0 or null.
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

    // Changes with every modification.
    uint64_t stamp() const { return stamp_; }

    // Return the value that is set for this property, or null if there is none.
    const Vec4* FindVector(int id) const;
    const std::vector<Vec4>* FindRow(int id) const;
    const Strong<Texture>* FindTexture(int id) const;

protected:
    // Returns the default for a property that isn't set, or null.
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

    std::vector<Value> values_;  // each list is sorted by id
    std::vector<Row> rows_;      // matrices and arrays
    std::vector<Picture> textures_;
    uint64_t stamp_ = 0;
};

}  // namespace engine
