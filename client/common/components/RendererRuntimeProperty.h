// Renderer properties that change while scenery fades out and back in. The vision blocker calls their functions in this
// order:
//
//     property.DOIntialize();             // once; returns false if there is nothing to fade
//     property.OnBeforeFade(true);        // true: fade out, false: fade in
//     property.ChangeValue(t);            // in every frame, from 0 to 1
//     property.OnAfterFadeIn();           // or OnAfterFadeOut
#pragma once

#include "client/Common.h"
#include "engine/render/Renderer.h"

namespace client {

class RendererRuntimeProperty {
public:
    // The value at which a fade starts: the material's current value, or the stored default.
    enum class eValueSource { Material = 0, Input = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(eValueSource, Material, Input)

    virtual ~RendererRuntimeProperty() = default;

    Ref<Renderer> m_renderer;
    Strong<Shader> m_shader;       // replaces the material's shader during the fade; may be null
    std::string m_nameHashString;  // name of the shader property that changes during the fade
    std::string m_keyword;         // shader keyword, enabled during the fade; may be empty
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
    // the renderer's material before the fade; restored afterwards if `m_shader` is set
    Strong<Material> m_defaultMaterial;
};

// A number or a colour; shaders receive four floats for either.
class RendererRuntimeValue : public RendererRuntimeProperty {
public:
    void DODefault() override;
    void ChangeValue(float t) override;
    void OnBeforeFade(bool change) override;
    // For designers: stores the material's current value as the default.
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
    // values of the shader property: when the scenery is faded out, and normally
    float m_nameHashFloat = 0, m_nameHashDefaultSrcFloat = 0;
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
