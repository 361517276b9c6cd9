#include "client/frame/device/PCSDKProxy.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "tests/script/ScriptWorld.h"

namespace client {

TEST(AppClasses, ScriptsTalkToTheDeviceAndKeysRunScripts) {
    ScriptWorld client;
    client.Start();
    EXPECT_EQ(client.Eval("PhoneNativeHelperManager.Instance:GetAddress('10.0.0.1', '80')"), "10.0.0.1");
    EXPECT_EQ(client.Eval("ConfigData.AppDataModel.INSTALL_FLAG_KEY"), "INSTALL_FLAG");
    client.Run(R"(
        heard = ''
        PCSDKProxy.SetCallbacks(function(name, json) heard = heard .. name .. json end)
        PCSDKProxy.OnDeviceMessage('login', '{}')
        PCSDKProxy.Instance:Update()
        IOSSDKHelper.ExecuteCmd('pay', '{}', function(json) heard = heard .. json end)
    )");
    EXPECT_EQ(client.Eval("heard"), "login{}");
    PCKeyBoard_PCZuJian::Execute(PCKeyBoard::FunctionType::LuaFunc, "heard = 'bag'", 98);
    EXPECT_EQ(client.Eval("heard"), "bag");
    PCSDKProxy::Release();
}

}  // namespace client
