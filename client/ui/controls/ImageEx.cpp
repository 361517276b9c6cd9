#include "client/ui/controls/ImageEx.h"

namespace client {

void ImageEx::SetGray(bool gray) {
    if (gray == _gray) return;
    _gray = gray;
    if (renderMode == RenderMode::MaterialMode) return SetGrayWithMaterialMode(gray);
    SetMaterial(grayLook_, gray ? grayMaterial() : nullptr);
}

void ImageEx::SetGrayWithMaterialMode(bool isGray) {
    Material* own = OwnMaterial();
    if (!own) return;
    _gray = isGray;
    own->SetFloat("_Gray", isGray ? 1 : 0);
}

void ImageEx::SetMaterialArg(const std::string& key, float value) {
    if (Material* own = OwnMaterial()) own->SetFloat(key, value);
}

void ImageEx::SetTextureOffset(const std::string& name, const Vec2& offset) {
    Material* worn = material();
    if (worn && worn->HasProperty(name)) worn->SetTextureOffset(name, offset);
}

void ImageEx::SetMaterial(Material* material) {
    UIImage::SetMaterial(material);
    m_GaryMatInstantiateAsset = nullptr;
    SetMaterial(grayLook_, nullptr);
    _gray = false;
}

Material* ImageEx::OwnMaterial() {
    if (m_GaryMatInstantiateAsset || !ownMaterial()) return m_GaryMatInstantiateAsset.get();
    m_GaryMatInstantiateAsset = ownMaterial()->Copy();  // also copies the frames if the material is an animation
    UIImage::SetMaterial(m_GaryMatInstantiateAsset.get());
    return m_GaryMatInstantiateAsset.get();
}

}  // namespace client
