#include "client/assets/bundles/AssetRef.h"

#include "engine/core/MainThread.h"

namespace client {

AssetRefHolder::~AssetRefHolder() {
    if (m_IAssetRef && !IsMainThread()) MainThread::Post([last = m_IAssetRef.detach()] { last->Release(); });
}

}  // namespace client
