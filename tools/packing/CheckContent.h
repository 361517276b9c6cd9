// Refuses what the client would pass over without a word: broken JSON, and members that their class hasn't got, such as
// "fieldOfVeiw" of a camera. Classes that aren't known yet are left alone.
#pragma once

#include "tools/packing/BundleFolder.h"

namespace packing {

// Throws FormatError with the file, line and column.
void CheckContent(const std::vector<BundleSource>& bundles);

}  // namespace packing
