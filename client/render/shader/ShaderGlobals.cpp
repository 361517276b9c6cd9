#include "client/render/shader/ShaderGlobals.h"

#include "engine/core/Time.h"
#include "engine/core/Transform.h"

namespace client {

void ShaderGlobalTexture::OnEnable() {
    values_.SetKeyword(m_Keyword, true);
    values_.SetTexture(m_GlobalTextureName, m_GlobalTexture.get());
}

void GlobalTextureSequenceAnimation::Update() {
    m_TimePassed += Time::delta();
    if (m_TimePassed < m_FrameTime || m_GlobalTexture.empty()) return;
    m_TimePassed = 0;
    if (m_FrameIndex >= m_GlobalTexture.size()) m_FrameIndex = 0;
    values_.SetTexture(m_GlobalTextureName, m_GlobalTexture[m_FrameIndex++].get());
}

void SyncShaderPosition::LateUpdate() {
    const Vec3 place = transform().position();
    values_.SetVector(m_VectorName, {place.x, place.y, place.z, 0});
}

}  // namespace client
