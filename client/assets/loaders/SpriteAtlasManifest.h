// Editor data about sprite atlases. Content may contain it, but the client doesn't use it.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class SpriteAtlasManifest : public Asset {
    BOOST_DESCRIBE_CLASS(SpriteAtlasManifest, (Asset), (), (), ())
};

}  // namespace client
