// The archive that a bundle is packed into: index.json, which lists its assets, and their files.
//
//     const BundleArchive archive(bundle);
//     if (!archive.IsIn(path)) WriteAtomically(path, archive.Write());
//
// The bundle has to stay unchanged while its archive is in use. All functions but the constructor may be called by
// worker threads.
#pragma once

#include "engine/files/Files.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

class BundleArchive {
public:
    explicit BundleArchive(const BundleSource& bundle);

    // Returns the bytes of the archive, deflated with a level from 0 (stored) to 9. Higher levels than 6 take three times as
    // long, and save only 0.2 %.
    engine::Bytes Write(int level = 6) const;
    // Returns whether the packed file's directory lists exactly this content, by names, sizes and checksums. That takes
    // much less time than compressing the content again. The caller checks that the file is intact.
    bool IsIn(const engine::fs::path& packed) const;

private:
    const BundleSource& bundle_;
    std::string index_;
};

}  // namespace packing
