// Global shader properties and keywords that an owner sets for a limited time.
//
//     GlobalShaderValues fog_;                            // a member; its destructor releases everything
//     fog_.SetFloat("_HeightFogLow", low);
//     fog_.SetKeyword("_HEIGHT_FOG", true);
//     fog_.Release();                                     // releases everything earlier
//
// Several owners may set the same property. The latest one applies; when it is released, the previous owner's value
// applies again.
#pragma once

#include "client/Common.h"
#include "engine/render/PropertySheet.h"
#include "engine/render/Texture.h"

namespace client {

class GlobalShaderValues {
public:
    GlobalShaderValues() = default;
    GlobalShaderValues(const GlobalShaderValues&) = delete;
    ~GlobalShaderValues() { Release(); }

    void SetFloat(Property property, float value) { Set(property.id, Vec4{value, 0, 0, 0}); }
    void SetVector(Property property, const Vec4& value) { Set(property.id, value); }
    void SetColor(Property property, const Color& value) { Set(property.id, value.vec4()); }
    void SetMatrix(Property property, const Matrix4& value) { Set(property.id, value); }
    void SetTexture(Property property, Texture* texture) { Set(property.id, Strong<Texture>(texture)); }
    void Remove(Property property);
    // Enables or disables a shader keyword. Does nothing if the name is empty.
    void SetKeyword(const std::string& keyword, bool on);
    void Release();
    bool isEmpty() const { return properties_.empty() && keywords_.empty(); }

private:
    using Value = std::variant<Vec4, Matrix4, Strong<Texture>>;
    struct Claim {
        const GlobalShaderValues* owner;
        Value value;
    };
    void Set(int property, Value value);
    static void Apply(int property, const Value& value);
    static std::unordered_map<int, std::vector<Claim>>& claims();
    static std::map<std::string, std::vector<const GlobalShaderValues*>>& keywords();

    std::vector<int> properties_;
    std::vector<std::string> keywords_;
};

}  // namespace client
