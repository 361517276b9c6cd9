// What a surface looks like: a shader and the values it is given.
//
//     Strong<Material> stone = MakeAsset<Material>(Shader::Find("Scene/Lit"));
//     stone->SetTexture("_MainTex", texture.get());
//     stone->SetColor("_Color", Color::gray);
//
// It keeps every value, also one that its present shader lacks: putting the old shader back restores the look.
#pragma once

#include "engine/render/Binding.h"

namespace engine {

class Material : public Asset, public PropertySheet {
public:
    explicit Material(Shader* shader);
    ~Material() override;
    Strong<Material> Copy() const;
    // Takes over all values and keywords, and keeps none of its own. The shader stays.
    void CopyPropertiesFrom(const Material& other);

    // None when it was unloaded.
    Shader* shader() const { return shader_.get(); }
    void SetShader(Shader* shader);
    // Whether the present shader takes such a value.
    bool HasProperty(Property property) const { return shader_ && shader_->HasProperty(property); }

    void EnableKeyword(const std::string& keyword);
    void DisableKeyword(const std::string& keyword);
    void SetKeyword(const std::string& keyword, bool on) { on ? EnableKeyword(keyword) : DisableKeyword(keyword); }
    bool IsKeywordEnabled(const std::string& keyword) const;
    std::vector<std::string> keywords() const;

    // Up to 2500 is solid and drawn before the sky. The shader decides until it is set; -1 lets it decide again.
    int queue() const { return queue_ >= 0 ? queue_ : shader_ ? shader_->queue() : 2000; }
    void SetQueue(int queue);
    // "RenderType", "Queue": the material's own, else the shader's.
    std::string Tag(const std::string& name) const;
    void SetTag(const std::string& name, const std::string& value);

    Vec2 textureScale(const std::string& name) const;
    Vec2 textureOffset(const std::string& name) const;
    void SetTextureScale(const std::string& name, Vec2 scale);
    void SetTextureOffset(const std::string& name, Vec2 offset);

    bool instancing = false;

    // For who draws.
    Shader& drawnShader() const { return shader_ ? *shader_ : Shader::error(); }
    Bindings& bindings() { return bindings_; }
    const std::vector<int>& keywordIds() const { return keywords_; }
    // Grows whenever some material's place in the drawing order may have changed.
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

// What many callers share to override values for single renderers.
using PropertyBlock = PropertySheet;

}  // namespace engine
