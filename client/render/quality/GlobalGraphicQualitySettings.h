// Limits the size of intermediate render textures (blur, water, sun rays). Call it before creating one:
//
//     GlobalGraphicQualitySettings::blur.GaculateRenderTextureSize(width, height);
#pragma once

#include "client/Common.h"

namespace client {

struct GlobalGraphicQualitySettingData {
    std::function<void(int& width, int& height)> caculateRenderTextureSize;  // may reduce the width and the height
    void GaculateRenderTextureSize(int& width, int& height) const {
        if (caculateRenderTextureSize) caculateRenderTextureSize(width, height);
    }
};

struct GlobalGraphicQualitySettings {
    static inline GlobalGraphicQualitySettingData blur, water, sunRay;
};

}  // namespace client
