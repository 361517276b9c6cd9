#include "client/debug/DebugTypes.h"
#include "client/debug/preview/ActionTestModule.h"
#include "client/debug/preview/DebugGraph.h"
#include "client/debug/preview/DebugSwitches.h"
#include "client/debug/preview/HelpItem.h"
#include "client/debug/preview/MMapViewer.h"
#include "client/debug/preview/MeshDebuggerProxyUI.h"
#include "client/debug/preview/PreviewManager.h"
#include "client/debug/preview/TestDisplayers.h"

namespace client {

void RegisterPreviewTypes() {
    Register<ActionTestModule>("ActionTestModule");
    Register<ActionTestModuleRunner>("ActionTestModuleRunner");
    Register<DebugEntityAttr>("DebugEntityAttr");
    Register<DebugGraphBase>("DebugGraphBase");
    Register<DebugNetworkGraph>("DebugNetworkGraph");
    Register<GMDebug>("GMDebug");
    Register<HelpAttribute>("HelpAttribute");
    Register<HelpItem>("HelpItem");
    Register<LevelLoadingManager>("LevelLoadingManager");
    Register<MMapViewer>("MMapViewer");
    Register<MeshDebuggerProxyUI>("MeshDebuggerProxyUI");
    Register<NetworkDisplayer>("NetworkDisplayer");
    Register<PreviewManager>("PreviewManager");
    Register<RawDataDisplayer>("GameLogic.RawDataDisplayer").Ignored("TestS", "TestE");
    Register<ReleaseDebugUICtrl>("ReleaseDebugUICtrl");
}

}  // namespace client
