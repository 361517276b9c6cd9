// Pictures out of files: PNG, JPEG, and ".astc", as phones draw them.
//
//     Strong<Texture> skin = TextureUtils::LoadFile(path);       // throws FileNotFound or FormatError
//     co_await TextureUtils::Fetch(address, &skin);              // none, and a line in the log, when it fails
//
// They stay in memory, too: a phone may take all that was drawn away while the game is in the background.
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/files/Bytes.h"
#include "engine/render/Texture.h"

namespace client {

class TextureUtils {
public:
    // Named after its path. In full size, or no larger than the quality settings allow.
    static Strong<Texture> LoadFile(const std::string& path, bool fullSize = false);
    // The variable has to last as long as the sequence.
    static Sequence Fetch(std::string address, Strong<Texture>* texture);
    // `LoadFile` for what was downloaded from `address`, and so is as it pleases others.
    static Sequence LoadDownloaded(std::string path, std::string address, bool fullSize, Strong<Texture>* texture);
    // From the bytes of an ASTC file with square blocks. False for anything else.
    static bool LoadASTC(const std::string& strID, ByteView textureData, Strong<Texture>& newTexture);
};

}  // namespace client
