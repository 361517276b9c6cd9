#include "client/render/quality/QualityTypes.h"

#include "client/render/quality/R4OMapSettings.h"

namespace client {

void RegisterQualityTypes() {
    Register<R4OMapSettings>("R4OMapSettings");
}

}  // namespace client
