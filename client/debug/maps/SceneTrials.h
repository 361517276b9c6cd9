// Components for testing a single map without the rest of the game.
//
//     {"components": {"LoadKilnScene": {}}}                          only initialises bundles and network messages
//     {"components": {"SceneCreator": {"jsonScene": "scenemap/village/config.ab"}}}      a button that loads that map
#pragma once

#include "client/Common.h"
#include "client/actor/model/Actor.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Marks a scene that is opened for testing, without the rest of the game.
MARKER(EditorScene)

class LoadKilnScene : public Component {
public:
    std::string abundleName, sceneName;  // unused here; for tools that read the scene
    bool ShowUI = false;                 // true as soon as bundles can be loaded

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

// The position of an NPC, with a model as a preview.
class SceneNPC : public Component {
public:
    int posx = 0, posz = 0, modelID = 0;
    std::string modelAssetBundle, modelPrefab;
    Ref<SceneObject> showModel;

    // Shows a model as the preview. Null removes the preview.
    void FlushShowModle(SceneObject* model);

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(SceneNPC, (Component), (posx, posz, modelID, modelAssetBundle, modelPrefab, showModel), (), ())

private:
    Ref<SceneObject> _npcModel;
};

// Triggers a camera shake by the impulse source on the same object.
class CinemachineImpulseSourceTest : public Component {
public:
    Vec3 v3;
    void Generate();
    BOOST_DESCRIBE_CLASS(CinemachineImpulseSourceTest, (Component), (v3, Generate), (), ())
};

// Shows how many local triggers have been entered and not left yet.
class GridEventInfo : public Component {
public:
    Ref<Graphic> mText;
    void Update() override;
    BOOST_DESCRIBE_CLASS(GridEventInfo, (Component), (mText), (), ())
};

}  // namespace client
