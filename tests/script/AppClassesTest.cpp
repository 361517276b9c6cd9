#include "client/frame/device/PCSDKProxy.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "engine/core/TransformClaim.h"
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

TEST(AppClasses, ScaleSetByScriptsAppliesAfterACutSceneHidTheObject) {
    ScriptWorld client;
    client.Start();
    Transform& clock = SceneObject::Create("clock").transform();
    ScaleClaim hidden;
    hidden.Set(clock, Vec3::zero);
    client.Run("local place = SceneObject.Find('clock'):transform() place:SetLocalScale(place:localScale())");
    EXPECT_EQ(clock.localScale(), Vec3::zero);
    hidden.End();
    EXPECT_EQ(clock.localScale(), Vec3::one);
}

}  // namespace client
