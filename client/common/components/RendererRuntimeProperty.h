// What changes on a renderer while it fades out of sight and back. The blocker that fades drives them:
//
//     property.DOIntialize();             // once; false: nothing to fade
//     property.OnBeforeFade(true);        // out; false: back in
//     property.ChangeValue(t);            // every frame, 0 to 1
//     property.OnAfterFadeIn();           // or OnAfterFadeOut
#pragma once

#include "client/Common.h"
#include "engine/render/Renderer.h"

namespace client {

class RendererRuntimeProperty {
public:
    // Where a fade starts: at the material's present value, or at the stored default.
    enum class eValueSource { Material = 0, Input = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(eValueSource, Material, Input)

    virtual ~RendererRuntimeProperty() = default;

    Ref<Renderer> m_renderer;
    Strong<Shader> m_shader;       // worn while it fades; may be none
    std::string m_nameHashString;  // the shader property
    std::string m_keyword;         // on while it fades; may be empty
    eValueSource m_valueSource = eValueSource::Material;

    virtual void GetDefaultNameHashValue() {}
    virtual bool DOIntialize();
    virtual void DODefault() { m_renderer->SetEnabled(true); }
    virtual void ChangeValue(float t) {}
    virtual void OnBeforeFade(bool change) { m_renderer->SetEnabled(false); }
    virtual void OnAfterFadeIn() { DODefault(); }
    virtual void OnAfterFadeOut() {}

    BOOST_DESCRIBE_CLASS(RendererRuntimeProperty, (),
                         (m_renderer, m_shader, m_nameHashString, m_keyword, m_valueSource), (), ())

protected:
    int m_nameHash = 0;
    Strong<Material> m_defaultMaterial;  // to put back, when there is a shader of the fade's own
};

// One number or colour. Both are four numbers to a shader.
class RendererRuntimeValue : public RendererRuntimeProperty {
public:
    void DODefault() override;
    void ChangeValue(float t) override;
    void OnBeforeFade(bool change) override;
    // Takes the default over from the material, for designers.
    void GetDefaultNameHashValue() override;

    BOOST_DESCRIBE_CLASS(RendererRuntimeValue, (RendererRuntimeProperty), (), (), ())

protected:
    virtual Vec4 hidden() const = 0;
    virtual Vec4 normal() const = 0;
    virtual void SetNormal(const Vec4& value) = 0;

private:
    Vec4 start_, end_;
};

class RendererRuntimeFloat : public RendererRuntimeValue {
public:
    float m_nameHashFloat = 0, m_nameHashDefaultSrcFloat = 0;  // faded out, and by default
    BOOST_DESCRIBE_CLASS(RendererRuntimeFloat, (RendererRuntimeValue), (m_nameHashFloat, m_nameHashDefaultSrcFloat), (),
                         ())
protected:
    Vec4 hidden() const override { return {m_nameHashFloat}; }
    Vec4 normal() const override { return {m_nameHashDefaultSrcFloat}; }
    void SetNormal(const Vec4& value) override { m_nameHashDefaultSrcFloat = value.x; }
};

class RendererRuntimeColor : public RendererRuntimeValue {
public:
    Color m_nameHashColor, m_nameHashDefaultSrcColor;
    BOOST_DESCRIBE_CLASS(RendererRuntimeColor, (RendererRuntimeValue), (m_nameHashColor, m_nameHashDefaultSrcColor), (),
                         ())
protected:
    Vec4 hidden() const override { return m_nameHashColor.vec4(); }
    Vec4 normal() const override { return m_nameHashDefaultSrcColor.vec4(); }
    void SetNormal(const Vec4& value) override { m_nameHashDefaultSrcColor = {value.x, value.y, value.z, value.w}; }
};

}  // namespace client
