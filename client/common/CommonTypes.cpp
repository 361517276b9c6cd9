#include "client/common/CommonTypes.h"

#include "client/common/OctreeDemo.h"

namespace client {

void RegisterCommonTypes() {
    Register<OctreeDemo>("OctreeDemo");
}

}  // namespace client
