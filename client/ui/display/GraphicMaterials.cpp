#include "client/ui/display/GraphicMaterials.h"

#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/controls/ImageEx.h"
#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

namespace {
template <auto field>
void Write(const Custom_UIEffect_CommonCtrl& from, Material& to, const char* name) {
    const auto& value = from.*field;
    using Value = std::remove_cvref_t<decltype(value)>;
    if constexpr (std::is_same_v<Value, float>)
        to.SetFloat(name, value);
    else if constexpr (std::is_same_v<Value, Color>)
        to.SetColor(name, value);
    else
        to.SetTexture(name, value.get());
}
}  // namespace

const std::map<std::string, Custom_UIEffect_CommonCtrl::Setter>& Custom_UIEffect_CommonCtrl::lookup() {
#define VALUE(field)                                                    \
    {#field, [](const Custom_UIEffect_CommonCtrl& from, Material& to) { \
         Write<&Custom_UIEffect_CommonCtrl::field>(from, to, #field);   \
     }}
    static const std::map<std::string, Setter> setters{
        VALUE(_Brightness),   VALUE(_Contrast),    VALUE(_MainColor),   VALUE(_MainTex),       VALUE(_MaskTex),
        VALUE(_ColorMask),    VALUE(_MainPannerX), VALUE(_MainPannerY), VALUE(_TurbulenceTex), VALUE(_TurbulenceMask),
        VALUE(_DistortPower), VALUE(_PowerX),      VALUE(_PowerY),      VALUE(_BlendSrc),      VALUE(_BlendDst),
        VALUE(_BlendOp),      VALUE(_ZWrite),      VALUE(_Cull),        VALUE(_NoiseStrength), VALUE(_NoiseSeed),
        VALUE(_Segment),      VALUE(_BlurPowerX),  VALUE(_BlurPowerY)};
#undef VALUE
    return setters;
}

void Custom_UIEffect_CommonCtrl::Awake() {
    if (!targetMaterial)
        if (Graphic* graphic = GetComponent<Graphic>()) targetMaterial = graphic->material();
    updating.clear();
    BeginToWrite();
}
void Custom_UIEffect_CommonCtrl::AddChangeList(const std::vector<std::string>& names) {
    for (const std::string& name : names)
        if (!Contains(changedList, name)) changedList.push_back(name);
    BeginToWrite();
}
void Custom_UIEffect_CommonCtrl::BeginToWrite() {
    for (const std::string& name : changedList)
        if (const auto found = lookup().find(name); found != lookup().end() && !Contains(updating, found->second))
            updating.push_back(found->second);
}
void Custom_UIEffect_CommonCtrl::Update() {
    if (!targetMaterial) return;
    for (Setter write : updating) write(*this, *targetMaterial);
}

// ---- private materials

Graphic* SetGraphicMaterialProperty::graphic() {
    if (!graphic_) graphic_ = GetComponent<Graphic>();
    return graphic_.get();
}

void SetGraphicMaterialProperty::SetKeyword(const std::string& keyword, bool enable) {
    if (!graphic()) return;
    // others may have replaced or removed the graphic's material since the last call
    Material& worn = graphic()->usualLook();
    auto* image = dynamic_cast<ImageEx*>(graphic());
    const bool isGray = image && image->isGray();
    if (&worn != m_GaryMatInstantiateAsset.get()) InstantiateMat(&worn);
    m_GaryMatInstantiateAsset->SetKeyword(keyword, enable);
    if (isGray) image->SetGray(true);  // another material ends the grey look
}
void SetGraphicMaterialProperty::SetMaterial(const std::string& materialName) {
    InstantiateMat(GameConfigAsset::globalConfig().GetGraphicMaterial(materialName));
}

void SetGraphicMaterialProperty::InstantiateMat(const Material* source) {
    if (!graphic()) return;
    const Strong<Material> copy = source ? source->Copy() : nullptr;
    if (graphic()->ownMaterial() != m_GaryMatInstantiateAsset.get()) DestroyMatInstantiated();
    if (!std::exchange(m_GaryMatInstantiated, true)) before_ = graphic()->ownMaterial();
    m_GaryMatInstantiateAsset = copy;
    graphic()->SetMaterial(copy.get());
}
void SetGraphicMaterialProperty::DestroyMatInstantiated() {
    if (!std::exchange(m_GaryMatInstantiated, false)) return;
    const Strong<Material> mine = std::exchange(m_GaryMatInstantiateAsset, nullptr),
                           before = std::exchange(before_, nullptr);
    if (graphic_ && graphic_->ownMaterial() == mine.get()) return graphic_->SetMaterial(before.get());
    // Another component of this kind may have replaced this one's material, and must not restore it later.
    for (auto* other : sceneObject().GetComponents<SetGraphicMaterialProperty>())
        if (other->before_ == mine) other->before_ = before;
}

void ImageMaterialSetter::SetProperty(float value, bool tweenedByAnimationCurve) {
    Material* material = m_Image ? m_Image->material() : nullptr;
    if (material)
        material->SetFloat(m_PropertyKey, tweenedByAnimationCurve ? m_AnimationCurves.Evaluate(value) : value);
}

}  // namespace client
