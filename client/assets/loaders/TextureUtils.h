// Loads textures from image files: PNG, JPEG and ".astc", which phones can draw without decoding.
//
//     Strong<Texture> skin = TextureUtils::LoadFile(path);       // throws FileNotFound or FormatError
//     co_await TextureUtils::Fetch(address, &skin);              // null, and a log entry, if it fails
//
// The pixels also stay in main memory, since a phone may discard all GPU data while the game is in the background.
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/files/Bytes.h"
#include "engine/render/Texture.h"

namespace client {

class TextureUtils {
public:
    // Loads a texture and names it after its path. The quality settings limit its size, unless `fullSize` is set.
    static Strong<Texture> LoadFile(const std::string& path, bool fullSize = false);
    // Downloads a texture. `texture` must exist until the sequence ends.
    static Sequence Fetch(std::string address, Strong<Texture>* texture);
    // Like `LoadFile`, for a file that was downloaded from `address` and therefore can't be trusted.
    static Sequence LoadDownloaded(std::string path, std::string address, bool fullSize, Strong<Texture>* texture);
    // Reads an ASTC file with square blocks. Returns false for any other data.
    static bool LoadASTC(const std::string& strID, ByteView textureData, Strong<Texture>& newTexture);
};

}  // namespace client
