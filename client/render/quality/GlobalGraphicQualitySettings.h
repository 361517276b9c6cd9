// How large pictures in the picture may become. Who makes one asks first:
//
//     GlobalGraphicQualitySettings::blur.GaculateRenderTextureSize(width, height);
#pragma once

#include "client/Common.h"

namespace client {

struct GlobalGraphicQualitySettingData {
    std::function<void(int& width, int& height)> caculateRenderTextureSize;  // may lower both
    void GaculateRenderTextureSize(int& width, int& height) const {
        if (caculateRenderTextureSize) caculateRenderTextureSize(width, height);
    }
};

struct GlobalGraphicQualitySettings {
    static inline GlobalGraphicQualitySettingData blur, water, sunRay;
};

}  // namespace client
