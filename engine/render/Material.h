// The appearance of a surface: a shader and the values of its properties.
//
//     Strong<Material> stone = MakeAsset<Material>(Shader::Find("Scene/Lit"));
//     stone->SetTexture("_MainTex", texture.get());
//     stone->SetColor("_Color", Color::gray);
//
// A material keeps values that its current shader doesn't have: they apply again after switching back to the old
// shader.
#pragma once

#include "engine/render/Binding.h"

namespace engine {

class Material : public Asset, public PropertySheet {
public:
    explicit Material(Shader* shader);
    ~Material() override;
    Strong<Material> Copy() const;
    // Replaces all values and keywords by those of `other`. The shader stays.
    void CopyPropertiesFrom(const Material& other);

    // Returns the material's shader, or null if it was unloaded.
    Shader* shader() const { return shader_.get(); }
    void SetShader(Shader* shader);
    // Returns whether the current shader has this property.
    bool HasProperty(Property property) const { return shader_ && shader_->HasProperty(property); }

    void EnableKeyword(const std::string& keyword);
    void DisableKeyword(const std::string& keyword);
    void SetKeyword(const std::string& keyword, bool on) { on ? EnableKeyword(keyword) : DisableKeyword(keyword); }
    bool IsKeywordEnabled(const std::string& keyword) const;
    std::vector<std::string> keywords() const;

    // The render queue. Objects up to 2500 are opaque and drawn before the sky. It comes from the shader unless it is
    // set here; setting -1 returns to the shader's.
    int queue() const { return queue_ >= 0 ? queue_ : shader_ ? shader_->queue() : 2000; }
    void SetQueue(int queue);
    // Returns the value of a tag such as "RenderType": the material's own, or else the shader's.
    std::string Tag(const std::string& name) const;
    void SetTag(const std::string& name, const std::string& value);

    Vec2 textureScale(const std::string& name) const;
    Vec2 textureOffset(const std::string& name) const;
    void SetTextureScale(const std::string& name, Vec2 scale);
    void SetTextureOffset(const std::string& name, Vec2 offset);

    bool instancing = false;

    // Returns the shader to draw with: the material's own, or the error shader if that was unloaded.
    Shader& drawnShader() const { return shader_ ? *shader_ : Shader::error(); }
    Bindings& bindings() { return bindings_; }
    const std::vector<int>& keywordIds() const { return keywords_; }
    // Grows whenever the drawing order may have changed because of any material.
    static uint64_t orderChanges;

    BOOST_DESCRIBE_CLASS(Material, (Asset), (), (), ())

protected:
    const Vec4* InitialVector(int id) const override;

private:
    Strong<Shader> shader_;
    std::vector<int> keywords_;
    std::vector<std::pair<std::string, std::string>> tags_;
    int queue_ = -1;
    Bindings bindings_;
};

// Values that override those of the material for a single renderer. One block can be reused for many renderers.
using PropertyBlock = PropertySheet;

}  // namespace engine
