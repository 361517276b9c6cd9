// Filters that are applied to a map's picture before it is saved.
#pragma once

#include "client/Common.h"
#include "engine/render/Texture.h"

namespace client {

class SESceneMapTextureBaker;

enum class FilterType { None = 0, Kuwahara = 1, Unlit = 2 };
BOOST_DESCRIBE_ENUM(FilterType, None, Kuwahara, Unlit)

class Filter {
public:
    FilterType filterType = FilterType::None;

    virtual ~Filter() = default;
    virtual void Apply(RenderTexture& srcTexture, SESceneMapTextureBaker& baker) { OnFilterFinish(srcTexture, baker); }
    void OnFilterFinish(RenderTexture& srcTexture, SESceneMapTextureBaker& baker);
    BOOST_DESCRIBE_CLASS(Filter, (), (), (), ())
};

// Produces flat areas with clear edges, like a painting.
class KuwaharaFilter : public Filter {
public:
    int radius = 3;  // pixels, from 1 to 6

    KuwaharaFilter() { filterType = FilterType::Kuwahara; }
    void Apply(RenderTexture& srcTexture, SESceneMapTextureBaker& baker) override;
    BOOST_DESCRIBE_CLASS(KuwaharaFilter, (Filter), (radius), (), ())
};

}  // namespace client
