#include "client/script_api/ResourceHelper.h"

#include "client/Client.h"
#include "client/app/LoadingScript.h"
#include "client/app/UpdateScriptUtils.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/files/DecompressManager.h"
#include "client/frame/config/AppDataModel.h"
#include "client/ui/UITypes.h"
#include "engine/content/Assets.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Scripts that check for updates and load bundles by ResourceHelper, which they call R here. The sample's content
// server offers the files.
struct ResourceHelperTest : testing::Test {
    BundleWorld world;
    sample::ContentServer server;
    ScriptState scripts;

    void SetUp() override {
        Register<DecompressManager>("DecompressManager");
        world.Add("a.ab", {{"lamp", "template", "{}"}}, {"b.ab"});
        world.Add("b.ab", {{"x", "text", "1"}});
        server.Offer({"a.ab", 1, 0, ReadTextFile(world.folder / "shipped/a.ab")});
        server.Offer({"b.ab", 5, 0, std::string(2000, 'b')});
        server.Offer({"map.ab", 7, 3, std::string(500, 'm')});
        world.StartBundles(server.address() + "/files");
        world.updates->sceneObject().AddComponent<UpdateCacheManager>();
        BindClass<ResourceHelper>("R");
        scripts.Run(
            "log = '' function Note(...) for i = 1, select('#', ...) do log = log .. tostring((select(i, ...))) .. ' ' "
            "end done = true end");
        scripts.Set("address", server.address());
    }
    void TearDown() override {
        ResourceHelper::UnloadAllPrefab(0);
        world.Frames(30, 0.11f);
    }
    template <class T = std::string>
    T Eval(const std::string& expression) {
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }
    // Runs the script and waits until one of its callbacks was called.
    std::string Answer(const std::string& text) {
        scripts.Run("log, done = '', false " + text);
        EXPECT_TRUE(world.RunUntil([&] { return Eval<bool>("done"); })) << text;
        return Eval("log");
    }
};

TEST_F(ResourceHelperTest, ScriptsRunThePatchCheck) {
    EXPECT_THAT(Answer("R.DownloadCDNData(address .. '/information', nil, Note)"), StartsWith("nil {"));
    Answer("R.DownloadCDNData(address .. '/information', {}, Note)");
    EXPECT_EQ(server.requests().back().method, "POST") << "a form without fields is still a form";
    EXPECT_EQ(Answer("R.DownloadFileListManifest(address .. '/list', 'wrong', Note)"), "nil -1 ");
    world.TakeComplaints();
    EXPECT_EQ(Answer("R.DownloadFileListManifest(address .. '/list', '', Note)"), "nil 7 ");
    EXPECT_EQ(Eval("table.concat({R.GetTotalNeedUpdateFileSize(0, false)}, ' ')"), "2000 5 1");
    EXPECT_EQ(Eval("table.concat({R.SetDownloadGroup(0, false, 5, function() end, Note)}, ' ')"), "2000 1");
    EXPECT_EQ(Eval("table.concat({R.SetDownloadGroup(3, false, 5, function() end, Note)}, ' ')"), "-1 0");
    scripts.Run("assert(R.StartDownloadGroup(4))");
    ASSERT_TRUE(world.RunUntil([&] { return Eval<int>("R.GetDownloading()") == 1; }));
    EXPECT_EQ(Eval<int>("(select(2, R.GetDownloading()))[1].fileSize * 0.5"), 1000);
    EXPECT_EQ(Answer(""), "nil 0 5 ");
    EXPECT_EQ(world.Downloaded("b.ab").size(), 2000u);
    EXPECT_EQ(Eval("table.concat({R.SetDownloadGroup(0, false, 5, function() end, Note)}, ' ')"), "0 0");
    EXPECT_FALSE(Eval<bool>("R.StartDownloadGroup(4)"));
    EXPECT_THROW(scripts.Run("R.SetDownloadGroupForFileCount(4)"), ScriptError);
    EXPECT_FALSE(Eval<bool>("R.IsFileDownloaded('map.ab')"));
    EXPECT_EQ(Eval("tostring(R.GetDownloading()) .. tostring(select(2, R.GetDownloading(0)))"), "0nil");
}

TEST_F(ResourceHelperTest, StoppedGroupCountsAsDownloadedWhenItsLastFileHasArrived) {
    Answer("R.DownloadFileListManifest(address .. '/list', '', Note)");
    scripts.Run("R.UpdateManager_InitGroupList({3, 7, 1, 500}) R.DownloadGroup(3, false, 4, 5, Note, Note)");
    world.RunUntil([&] { return world.downloads->GetDownloadingCount() == 1; });
    EXPECT_EQ(Eval<int>("R.UpdateManager_CheckDownloadInGroup(3)"), 500);
    scripts.Run("R.StopDownloadGroup(false)");
    world.RunUntil([&] { return world.downloads->GetDownloadingCount() == 0; });
    EXPECT_EQ(Eval<int>("R.UpdateManager_CheckDownloadInGroup(3)"), 0);
}

TEST_F(ResourceHelperTest, RuntimeGroupsIncludeDependencies) {
    Answer("R.DownloadFileListManifest(address .. '/list', '', Note)");
    Eval<double>("R.GetTotalNeedUpdateFileSize(0, false)");
    EXPECT_EQ(Eval("table.concat({R.GetRuntimeGroupDownloadCount(-1000000001, false, {'a.ab'})}, ' ')"), "1 5 2000");
    EXPECT_EQ(Eval("table.concat({R.GetRuntimeGroupDownloadCount(5, false, {'a.ab'})}, ' ')"), "0 0 0");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Runtime Download Group ID Must Be < -1000000000"));
    EXPECT_EQ(Answer("assert(R.DownloadAssetBundleAndDependencies('a.ab', 5, true, Note) == 1)"), "b.ab nil ");
    EXPECT_TRUE(Eval<bool>("R.IsAssetBundleAndDependenciesDownloaded('a.ab')"));
}

TEST_F(ResourceHelperTest, SingleFilesDownloadOnceAndOnlyIntoTheirFolder) {
    std::string file = (world.folder / "user/x.txt").string();
    scripts.Set("file", file);
    scripts.Run(
        "function Get(version) return R.DirectDownloadVersionedFile(address .. '/files/7/map.ab', 'id', file, 0, "
        "Int64(0), version, Note) end");
    EXPECT_EQ(Answer("assert(not Get(3))"), "id nil ");
    EXPECT_EQ(ReadTextFile(file).size(), 500u);
    EXPECT_TRUE(Eval<bool>("Get(3)"));
    EXPECT_EQ(Eval<int>("R.CheckFileAndReadFileMetaPropertyValue(file, 'version', 0)"), 3);
    EXPECT_THROW(scripts.Run("R.WriteFileMetaProperty(file, 'version', 0/0)"), ScriptError);
    EXPECT_TRUE(Eval<bool>("Get(3)")) << "NaN is refused, and the old version stays";
    auto files = std::distance(fs::directory_iterator(world.folder / "user"), fs::directory_iterator());
    EXPECT_THAT(Answer("R.DownloadLarge(address .. '/files/7/map.ab', file .. '2', 'file', Note, nil, 499, '')"),
                HasSubstr("1 499 "));
    EXPECT_EQ(std::distance(fs::directory_iterator(world.folder / "user"), fs::directory_iterator()), files)
        << "a failed download leaves no file behind";
    for (const char* name : {"../x", "b.ab", "ui/../B.ab", "localFileListVersion.bytes"}) {
        scripts.Set("name", name);
        EXPECT_THROW(scripts.Run("R.DirectDownloadBundle(address, name, 0, Int64(0), Note)"), ScriptError) << name;
    }
    world.TakeComplaints();
}

TEST_F(ResourceHelperTest, ReinstallStoresTheInstallFlagInTheVersionFile) {
    Answer("R.UpdateManager_ReInstall(4, Note)");
    EXPECT_EQ(AppDataModel::GetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY), 4);
}

TEST_F(ResourceHelperTest, WebRequestsReturnTextOrAnError) {
    EXPECT_THAT(Answer("id = R.HttpPostRequest(address .. '/log', {'name', 'a b'}, Note)"), HasSubstr(" nil "));
    EXPECT_EQ(server.log().back().body, "name=a%20b");
    EXPECT_THAT(Answer("R.HttpGetRequest(address .. '/nothing', Note)"), HasSubstr("nil [WREQ] url = "));
    EXPECT_EQ(Answer("assert(R.HttpGetRequest('', Note) == 0)"), " HttpGetRequest : input <URL> is empty ");
    EXPECT_THROW(scripts.Run("R.HttpPostRequest(address, {'name'}, Note)"), ScriptError);
    world.TakeComplaints();
}

TEST_F(ResourceHelperTest, LoadedTemplatesAreKeptAndCloned) {
    EXPECT_EQ(Answer("assert(not R.LoadPrefab('a.ab', Note, true))"), "a.ab ");
    EXPECT_EQ(Answer("assert(R.LoadPrefab('a.ab', Note, true))"), "a.ab ");
    Assets::UnloadUnreferenced();
    EXPECT_TRUE(Eval<bool>("R.CloneGameObject('a.ab', nil, '', false) ~= nil"));
    EXPECT_TRUE(Eval<bool>("R.CloneGameObject('c.ab', nil, '', false) == nil"));
    EXPECT_TRUE(Eval<bool>("R.CloneGameObject(R.CloneGameObject('a.ab', nil, '', false), nil, '', false) ~= nil"));
    EXPECT_EQ(Eval<int>("R.UnloadAllPrefab(0)"), 0);
    EXPECT_EQ(Answer("R.LoadAssetAsGameObjectInstantiate('a.ab', 'lamp', 'key', function(key, copy) Note(key, "
                     "copy.name) end, true)"),
              "key lamp(Clone) ");
}

// A stand-in for the GUI's windows. Child(1) returns the window's own transform.
struct PlainWindow : Component, IUIWindow {
    AssetRefPtr bundle;
    std::shared_ptr<IScriptStringKeyObject> script;
    void SetAssetRef(const AssetRefPtr& shown) override { bundle = shown; }
    void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) override { script = std::move(object); }
    Transform* Child(int index) const override { return index == 1 ? &transform() : nullptr; }
    BOOST_DESCRIBE_CLASS(PlainWindow, (Component), (), (), ())
};
struct PlainWindows : IUIManager {
    IUIWindow* CreateWindow(const Template& prefab, int, const AssetRefPtr&) override {
        SceneObject& window = Instantiate(prefab);
        window.AddComponent<Slider>();
        return &window.AddComponent<PlainWindow>();
    }
};

TEST_F(ResourceHelperTest, ScriptsShowTheUpdateScreen) {
    const std::string show = R"(
        R.UpdateScript_ShowWindow('a.ab', 'lamp', -1, {Greet = function(self, name) greeted = name end},
                                  function(name, made) window = made Note(name, made ~= nil) end))";
    EXPECT_EQ(Answer(show), "a.ab false ") << "without the GUI the script's callback is called, too";

    InstallClient();
    RegisterInterfaceTypes();
    Register<PlainWindow>("PlainWindow");
    auto before = std::exchange(IUIManager::current, std::make_shared<PlainWindows>());
    EXPECT_EQ(Answer(show), "a.ab true ");
    IUIManager::current = before;
    PlainWindow* window = SceneObject::Find("lamp(Clone)")->GetComponent<PlainWindow>();
    EXPECT_EQ(window->bundle->name(), "a.ab");
    EXPECT_TRUE(window->script->Call("Greet", "you"));
    EXPECT_EQ(Eval("greeted"), "you");

    SceneObject& screen = SceneObject::Create("screen");
    LoadingScript& loading = screen.AddComponent<LoadingScript>([](LoadingScript& made) { made.SetEnabled(false); });
    scripts.Run("R.UpdateScript_BindUILoading(window)");
    EXPECT_FALSE(loading.m_LoadingProgress) << "before there is an update screen";
    screen.AddComponent<UpdateScriptUtils>();
    scripts.Run("R.UpdateScript_BindUILoading(window) R.UpdateScript_CloseUILoading()");
    EXPECT_EQ(loading.m_LoadingProgress.get(), window->GetComponent<Slider>());
    EXPECT_EQ(Answer("R.UpdateScript_ShowWindow('c.ab', '', -1, {}, Note)"), "c.ab nil ");
    window->bundle = nullptr;
    world.TakeComplaints();
}

TEST_F(ResourceHelperTest, ArchivesAreCheckedAndUnpacked) {
    ZipWriter zip;
    zip.Add("in/a.txt", std::string_view("hello"));
    Bytes bytes = zip.Finish();
    WriteAtomically(world.folder / "x.zip", bytes);
    scripts.Set("folder", world.folder.string());
    scripts.Set("md5", Md5(bytes));
    scripts.Set("zip", std::string(AsText(bytes)));
    EXPECT_EQ(Answer("R.Unzip(folder .. '/x.zip', folder .. '/out', md5, Note)"), "0 ");
    EXPECT_EQ(ReadTextFile(world.folder / "out/in/a.txt"), "hello");
    EXPECT_EQ(Answer("R.Unzip(folder .. '/x.zip', folder .. '/out', 'other', Note)"), "11 ");
    EXPECT_EQ(Answer("R.Unzip('', zip, folder .. '/memory', md5, Note)"), "0 ");
    EXPECT_EQ(ReadTextFile(world.folder / "memory/in/a.txt"), "hello");
    EXPECT_EQ(Answer("R.FileCRC('none', '', nil, Note)"), "0 ");
    EXPECT_EQ(Answer("R.Unzip(folder .. '/none.zip', folder .. '/out', nil, Note)"), "12 ");
    world.Frame(0.02f);  // delivers log messages of other threads
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
