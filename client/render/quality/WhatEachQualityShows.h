// What each level of quality shows, from a weak phone to a good desktop, and what a hot phone leaves out.
#pragma once

#include "client/render/quality/R4OQualitySettings.h"

namespace client {

Strong<R4OQualitySettingsAsset> QualityTiers();
// How many bones may move a corner of a skin, as `QualitySettingsDefault` reads it.
std::string_view SkinBonesOfEachLevel();

}  // namespace client
