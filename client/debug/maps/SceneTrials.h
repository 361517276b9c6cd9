// For trying one map without the game around it.
//
//     {"components": {"LoadKilnScene": {}}}                          bundles and messages, nothing else
//     {"components": {"SceneCreator": {"jsonScene": "scenemap/village/config.ab"}}}      a button that loads that map
#pragma once

#include "client/Common.h"
#include "client/actor/model/Actor.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Marks scenes that were opened by themselves.
MARKER(EditorScene)

class LoadKilnScene : public Component {
public:
    std::string abundleName, sceneName;  // for who reads the scene
    bool ShowUI = false;                 // once bundles can be loaded

    void Start() override { StartSequence(InitAssetBundleLoader()); }

    BOOST_DESCRIBE_CLASS(LoadKilnScene, (Component), (abundleName, sceneName), (), ())

private:
    Sequence InitAssetBundleLoader();
    static void CreateForTest();
};

class SceneCreator : public ImmediateDrawer {
public:
    std::string jsonScene = "testScene.json";
    int NavMask = 8;
    bool joyStick = false;
    Ref<Actor> actor;

    void OnLoadFinish(bool result);
    void JoyStickStart() { joyStick = true; }
    void JoyStickMove(Vec2) { joyStick = true; }
    void JoyStickEnd() { joyStick = false; }

    void Start() override;
    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(SceneCreator, (ImmediateDrawer), (jsonScene, NavMask), (), ())

private:
    static Sequence InitBundles();
    void OnMapLoadFinish(const Variant::List& parms);
    void LoadEntity();
    void On_SwipeStart(const Gesture& gesture);
};

// A place for an NPC, with a figure to look at.
class SceneNPC : public Component {
public:
    int posx = 0, posz = 0, modelID = 0;
    std::string modelAssetBundle, modelPrefab;
    Ref<SceneObject> showModel;

    // None takes the figure away.
    void FlushShowModle(SceneObject* model);

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(SceneNPC, (Component), (posx, posz, modelID, modelAssetBundle, modelPrefab, showModel), (), ())

private:
    Ref<SceneObject> _npcModel;
};

// Shakes whatever listens, as the source on its object does.
class CinemachineImpulseSourceTest : public Component {
public:
    Vec3 v3;
    void Generate();
    BOOST_DESCRIBE_CLASS(CinemachineImpulseSourceTest, (Component), (v3, Generate), (), ())
};

// How many small triggers have somebody near them.
class GridEventInfo : public Component {
public:
    Ref<Graphic> mText;
    void Update() override;
    BOOST_DESCRIBE_CLASS(GridEventInfo, (Component), (mText), (), ())
};

}  // namespace client
