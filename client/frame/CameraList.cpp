#include "client/frame/CameraList.h"

#include "engine/core/Lists.h"

namespace client {

void CameraList::AddCamera(Camera* camera) {
    m_Cameras.push_back(camera);
    hasCamera = true;
}

void CameraList::AddCamera(const std::vector<Camera*>& cameras) {
    for (Camera* camera : cameras) AddCamera(camera);
}

void CameraList::Enable(bool enable) {
    for (int i = 0; i < Count(); ++i) Enable(i, enable);
}

void CameraList::Enable(int index, bool enable) {
    if (Camera* camera = GetCamera(index)) camera->SetEnabled(enable);
}

Camera& CameraList::At(int index) const {
    return *engine::At(m_Cameras, index);
}

}  // namespace client
