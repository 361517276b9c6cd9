#include "client/ui/controls/ImageEx.h"

namespace client {

void ImageEx::SetGray(bool gray) {
    if (gray == _gray) return;
    _gray = gray;
    if (renderMode == RenderMode::MaterialMode) return SetGrayWithMaterialMode(gray);
    if (gray) m_OrginalMaterial = material();
    UIImage::SetMaterial(gray ? grayMaterial() : m_OrginalMaterial.get());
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
    _gray = false;
}

Material* ImageEx::OwnMaterial() {
    if (m_GaryMatInstantiateAsset || !material()) return m_GaryMatInstantiateAsset.get();
    const Strong<Material> copy = material()->Copy();  // with the frames of an animation
    SetMaterial(copy.get());
    m_GaryMatInstantiateAsset = copy;
    return copy.get();
}

}  // namespace client
