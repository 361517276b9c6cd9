// What an editor notes of the content's atlases. Content may have it; nobody needs it here.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class SpriteAtlasManifest : public Asset {
    BOOST_DESCRIBE_CLASS(SpriteAtlasManifest, (Asset), (), (), ())
};

}  // namespace client
