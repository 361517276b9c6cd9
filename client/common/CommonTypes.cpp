#include "client/common/CommonTypes.h"

#include "client/common/OctreeDemo.h"
#include "client/common/RefBrisk.h"

namespace client {

void RegisterCommonTypes() {
    Register<OctreeDemo>("OctreeDemo");
    Register<RefBrisk>("RefBrisk");
    Register<RefHolder>("RefHolder");
}

}  // namespace client
