/*
 * Loads bundles through the whole chain of cache, loader queue, downloader and update records, and
 * checks what is opened, shared, retried and released. Most tests add bundles, start the world,
 * fetch a list from a local content server if they need one, and run frames until a request is
 * done. Faults are set on the server or written into the files on disk. After every test the
 * fixture demands that no bundle is left open, so each test must drop its references before it
 * ends. DamagedDownloadTest adds a downloaded bundle that can be spoiled between two starts of the
 * client.
 */
#include "client/assets/loaders/AssetLoader.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/math/Random.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

struct LoadTest : testing::Test {
    BundleWorld world;

    static AssetBundleCacheManager& cache() { return AssetBundleCacheManager::Instance(); }
    // Runs when the test's local references are gone but the world still exists. Emptying the
    // cache and running a few frames lets delayed releases happen; whatever is left then is a
    // leak. The switch for manual error handling is static and would otherwise carry over into the
    // next test.
    void TearDown() override {
        AssetCacheManager::Instance()->Clear(true);
        world.Frames(3, 0.1f);
        EXPECT_EQ(AssetBundleRef::count(), 0u);
        EXPECT_THAT(cache().loadedAssetBundles(), IsEmpty());
        EXPECT_THAT(Bundle::All(), IsEmpty());
        AssetBundleWWWLoader::enableManualErrorLoadHandling = false;
    }
};

TEST_F(LoadTest, DependenciesLoadWithABundleAndAreReleasedWithIt) {
    world.Add("ui.ab", {{"hello", "text", "hi"}, {"second", "text", "2"}}, {"common.ab"});
    world.Add("common.ab", {{"font", "text", "f"}}, {"base.ab"});
    world.Add("base.ab", {{"b", "text", "b"}});
    world.StartBundles();
    AssetBundleLoadRequestPtr first = cache().LoadAssetBundleAsync("ui.ab", eABLoadPriority::eNormal);
    // A different priority must not lead to a second request either: the same object comes back.
    EXPECT_EQ(cache().LoadAssetBundleAsync("ui.ab", eABLoadPriority::eHigh), first)
        << "simultaneous requests must be shared";
    ASSERT_TRUE(world.RunUntil([&] { return first->isDone(); }));
    AssetBundleRefPtr ui = first->MainAssetBundle();
    // Drops the request so that `ui` holds the sole reference, which the count of 1 below relies
    // on.
    first = nullptr;
    EXPECT_EQ(ui->LoadAsset<TextAsset>("")->text(), "hi");
    EXPECT_THAT(ui->GetAllAssetNames(), ElementsAre("hello", "second"));
    // The manifest lists just common.ab for ui.ab. The second dependency is base.ab, which is
    // reached through common.ab.
    EXPECT_EQ(ui->dependencyCount(), 2u);
    EXPECT_EQ(cache().loadedAssetBundles().size(), 3u);
    EXPECT_EQ(ui->ReferencedCount(), 1);

    // A bundle that was loaded as a dependency loads its own dependencies when it is requested itself.
    AssetBundleRefPtr common = world.Load("common.ab")->MainAssetBundle();
    EXPECT_TRUE(common->isDependencyLoadedComplete);
    // common.ab survives this because the test holds it, and base.ab because common.ab needs it.
    // Of the three loaded bundles two remain, until `common` is released as well.
    ui = nullptr;
    EXPECT_EQ(cache().GetAssetBundle("ui.ab"), nullptr);
    EXPECT_EQ(cache().loadedAssetBundles().size(), 2u);
    EXPECT_TRUE(Bundle::Find("base.ab"));
    common = nullptr;
    EXPECT_FALSE(Bundle::Find("base.ab"));
}

// Each of the three bundles needs the two others, so plain reference counts would keep them alive
// forever. user.ab stands outside the circle and needs one of its members.
TEST_F(LoadTest, CyclicDependenciesAreUnloadedTogether) {
    const std::vector<std::string> circle{"a.ab", "b.ab", "c.ab"};
    for (const std::string& name : circle) {
        std::vector<std::string> others = circle;
        std::erase(others, name);
        world.Add(name, {{"x", "text", "1"}}, others);
    }
    world.Add("user.ab", {{"x", "text", "1"}}, {"a.ab"});
    world.StartBundles();
    auto areLoaded = [&] {
        return std::count_if(circle.begin(), circle.end(), [](auto& name) { return bool(Bundle::Find(name)); });
    };
    // The second round also puts each bundle into the cache, which must not keep the circle alive
    // either.
    for (bool isCached : {false, true}) {
        SCOPED_TRACE(isCached);
        std::vector<AssetBundleRefPtr> held;
        for (const char* name : {"a.ab", "b.ab", "c.ab", "user.ab"}) {
            held.push_back(world.Load(name)->MainAssetBundle());
            if (isCached) AssetCacheManager::Instance()->CachingAsset(held.back());
        }
        // Releases a.ab, b.ab, c.ab and user.ab in this order. As long as one of them is held, all
        // three members must stay open: after the third step just user.ab is left, and it still
        // needs a.ab, which needs the others. The count may fall to 0 only after the last step.
        while (!held.empty()) {
            held.erase(held.begin());
            world.Frames(8, 0.11f);
            EXPECT_EQ(areLoaded(), held.empty() ? 0 : 3)
                << held.size() << " bundles still held: wrong number of loaded ones";
        }
        EXPECT_EQ(AssetBundleRef::count(), 0u);
    }
}

// `x` and `y` are strong references, yet they turn false when the bundle takes its assets along.
// This holds for `y` too, whose bundle b.ab is loaded merely as a dependency.
TEST_F(LoadTest, AssetsAreDestroyedWithTheirBundleUnlessMarkedToStay) {
    world.Add("a.ab", {{"x", "text", "1"}}, {"b.ab"});
    world.Add("b.ab", {{"y", "text", "2"}});
    world.StartBundles();
    for (bool stays : {false, true}) {
        AssetBundleRefPtr a = world.Load("a.ab")->MainAssetBundle();
        Strong<TextAsset> x = a->LoadAsset<TextAsset>("x"),
                          y = cache().GetAssetBundle("b.ab")->LoadAsset<TextAsset>("y");
        AssetRefHolder holder;
        holder.SetAssetRef(a);
        // Setting the same bundle again must not count twice: the variable `a` and the holder make
        // 2.
        holder.SetAssetRef(a);
        EXPECT_EQ(a->ReferencedCount(), 2);
        // From here on the holder alone keeps the bundle, so Unload below really ends its use.
        a = nullptr;
        if (stays) holder.MarkUnloadFalse();
        holder.Unload();
        EXPECT_EQ(bool(x), stays);
        EXPECT_EQ(bool(y), stays);
    }
}

TEST_F(LoadTest, BundleHoldersCanBeDestroyedOnOtherThreads) {
    world.Add("a.ab", {{"x", "text", "1"}});
    world.StartBundles();
    auto holder = std::make_unique<AssetRefHolder>();
    holder->SetAssetRef(world.Load("a.ab")->MainAssetBundle());
    // The last reference goes away on a worker thread. The bundle must stay open until the next
    // frame of the main thread, which does the unloading.
    ThreadPool::Shared().Start([&](const Job&) { holder.reset(); })->Wait();
    EXPECT_TRUE(Bundle::Find("a.ab"));
    world.Frame(0.01f);
    EXPECT_FALSE(Bundle::Find("a.ab"));
}

// 150 bundles need three frames: 64, 64 and 22 loads. Since 149.ab is requested twice but loaded
// once, there are 151 callbacks, 65 of them in the first frame.
TEST_F(LoadTest, AtMost64LoadsStartPerFrameByPriority) {
    std::vector<std::string> names;
    for (int i = 0; i < 150; ++i) {
        names.push_back(fmt::format("{}.ab", i));
        world.Add(names.back(), {{"x", "text", "1"}});
    }
    world.StartBundles();
    std::vector<std::string> order;
    auto note = [&](const std::string& name, const AssetBundleRefPtr&, const std::string&) { order.push_back(name); };
    for (const std::string& name : names)
        AssetBundleWWWLoader::Instance().LoadWWW(name, eABLoadPriority::eNormal, LoadFromFileMode::eAuto, note);
    // The second request moves the waiting first one forward with it, so both callbacks for 149.ab
    // come before that of 0.ab. Requests of equal priority keep their order.
    AssetBundleWWWLoader::Instance().LoadWWW("149.ab", eABLoadPriority::eHigh, LoadFromFileMode::eAuto, note);
    // Even a load that could start at once must not call back from within LoadWWW.
    EXPECT_THAT(order, IsEmpty());
    world.Frame(0.01f);
    EXPECT_THAT(order, SizeIs(65)) << "one bundle was requested twice";
    EXPECT_THAT(std::vector(order.begin(), order.begin() + 3), ElementsAre("149.ab", "149.ab", "0.ab"));
    world.Frames(2);
    EXPECT_THAT(order, SizeIs(151));
    // `note` receives the bundle but doesn't store the reference, so nothing holds it after the
    // callback.
    EXPECT_THAT(Bundle::All(), IsEmpty()) << "bundles without a holder must be unloaded";
}

TEST_F(LoadTest, MissingAndOutdatedBundlesAreDownloaded) {
    sample::ContentServer server;
    server.Offer({"new.ab", 2, 0, BundleWorld::Pack("new.ab", {{"x", "text", "new"}})});
    server.Offer({"old.ab", 2, 0, BundleWorld::Pack("old.ab", {{"x", "text", "new"}})});
    world.Add("old.ab", {{"x", "text", "old"}}, {"new.ab"});
    // new.ab is in the manifest but not shipped, so it has to be downloaded, while old.ab is
    // shipped in version 1 and outdated by the server's version 2.
    world.Know("new.ab");
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    // The first round downloads both files. The second must find them on the disk, which is why
    // the number of requests stays at 3.
    for (LoadFromFileMode mode : {LoadFromFileMode::eSync, LoadFromFileMode::eAsync}) {
        WWWAssetCallbackGroup::forceAssetBundleLoadFromFileSync = mode == LoadFromFileMode::eSync;
        AssetBundleLoadRequestPtr request = world.Load("old.ab", eABLoadPriority::eNormal, mode);
        EXPECT_EQ(request->MainAssetBundle()->LoadAsset<TextAsset>("x")->text(), "new");
        EXPECT_EQ(cache().GetAssetBundle("new.ab")->LoadAsset<TextAsset>("x")->text(), "new");
    }
    WWWAssetCallbackGroup::forceAssetBundleLoadFromFileSync = true;
    EXPECT_EQ(server.requests().size(), 3u) << "expected one request for the list and one per file";
}

TEST_F(LoadTest, DownloadOfAnOlderVersionIsNotUsedForTheNewOne) {
    world.Know("ui.ab");
    world.StartBundles("file://" + (world.folder / "files").string());
    // Publishes a version through file addresses, without a server. Each version has its own
    // folder, so the file of version 2 remains available after version 3 is out. A download that
    // went on with the old version could therefore succeed, and the text would reveal it.
    auto publish = [&](int version, const std::string& text) {
        const sample::ContentServer::File file{"ui.ab", version, 0, BundleWorld::Pack("ui.ab", {{"x", "text", text}})};
        WriteAtomically(world.folder / fmt::format("files/{}/ui.ab", version), file.bytes);
        WriteAtomically(world.folder / "files/list", AssetBundleInfoList("", {AssetWorld::Describe(file)}).Write());
        ASSERT_EQ(world.FetchList("file://" + (world.folder / "files/list").string()), version);
    };
    publish(2, "old");
    WWWLoader::downloadingMax = 0;  // Keeps the download waiting while the new list arrives.
    ASSERT_TRUE(world.downloads->TryStartDownload("ui.ab"));
    // The list now asks for version 3 while the waiting download was started for version 2.
    // Raising the limit afterwards lets downloads run again.
    publish(3, "new");
    WWWLoader::downloadingMax = 4;
    EXPECT_EQ(world.Load("ui.ab")->MainAssetBundle()->LoadAsset<TextAsset>("x")->text(), "new");
    // The old download may be reported as given up, but nothing else may be logged.
    EXPECT_THAT(world.TakeComplaints(), testing::Each(HasSubstr("can't open")));
}

TEST_F(LoadTest, DamagedDownloadsAreNeverOpened) {
    sample::ContentServer server;
    std::string large(20'000, 'x');
    server.Offer({"new.ab", 2, 0, BundleWorld::Pack("new.ab", {{"x", "text", large}, {"noise", "text", Md5(large)}})});
    world.Know("new.ab");
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    // The faults are a transfer cut after 100 bytes, one cut before the first byte, an error
    // status, and a complete file with wrong content.
    for (sample::ContentServer::Faults faults : std::initializer_list<sample::ContentServer::Faults>{
             {.pace = {.cutAfter = 100}}, {.pace = {.cutAfter = 0}}, {.status = 404}, {.spoilFiles = true}}) {
        server.SetFaults(faults);
        AssetBundleLoadRequestPtr request = world.Load("new.ab");
        EXPECT_THAT(request->error(), HasSubstr("["));
        EXPECT_EQ(request->MainAssetBundle(), nullptr);
        // A rejected file must not remain at the final path, where a later load would take it for
        // a good one.
        EXPECT_FALSE(fs::exists(WritableBundlePath("new.ab")));
        server.SetFaults({});
        // The same bundle must load as soon as the server works, without a new start.
        request = world.Load("new.ab");
        EXPECT_EQ(request->MainAssetBundle()->LoadAsset<TextAsset>("x")->text(), large);
        // Removes both the file and its version record, so that the next fault meets a client that
        // has to download again. Otherwise the good copy from this round would be used and the
        // fault would go unnoticed.
        fs::remove(WritableBundlePath("new.ab"));
        world.updates->RemoveLocalVersionFileRecord("new.ab");
        for (const std::string& complaint : world.TakeComplaints()) EXPECT_THAT(complaint, HasSubstr("[FDL]"));
    }
}

TEST_F(LoadTest, LoadErrorsAreReportedOnceAndTheNextLoadSucceeds) {
    world.Add("a.ab", {{"x", "text", "1"}}, {"broken.ab"});
    world.Add("broken.ab", {{"x", "text", "1"}});
    world.Add("lost.ab", {{"x", "text", "1"}}, {"unlisted.ab"});
    world.StartBundles();
    fs::path file = world.folder / "shipped/broken.ab";
    std::string whole = ReadTextFile(file);
    // Cut off only after the start, so the list of shipped files still describes the whole file.
    WriteAtomically(file, whole.substr(0, 40));

    AssetBundleLoadRequestPtr request = world.Load("a.ab");
    // The request for a.ab fails with the error of its dependency, including the size of the
    // shortened file.
    EXPECT_THAT(request->error(), AllOf(HasSubstr("AssetBundle.LoadFromFile error"), HasSubstr("LocalFile.size = 40")));
    EXPECT_EQ(request->MainAssetBundle(), nullptr);
    // The file is tried twice: each try logs that it can't be opened, followed by one line for the
    // retry and one for the final error.
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("can't be opened"), HasSubstr("[FDL] retry broken.ab"),
                            HasSubstr("can't be opened"), HasSubstr("[FDL] assetbundle broken.ab error")));
    // lost.ab itself is intact. Its load fails because unlisted.ab, which it needs, is in the
    // manifest but in no file list.
    EXPECT_EQ(world.Load("lost.ab")->error(), "the file list has no such bundle");
    world.TakeComplaints();
    // Failed loads must not stay in the queue, or later requests for them would wait for a load
    // that has ended.
    EXPECT_THAT(AssetBundleWWWLoader::Instance().ShowLoading(), IsEmpty());

    // With this setting, the record of a file that can't be opened is removed. Here the table of records can't be
    // written.
    WWWAssetCallbackGroup::removeLocalFileRecordWhenLoadError = true;
    // A directory with content at the table's path makes writing the table fail. The load must
    // still end with its usual error.
    fs::create_directories(fs::path(UpdateManager::AbsoluteLocalABInfoFile()) / "in the way");
    EXPECT_THAT(world.Load("a.ab")->error(), HasSubstr("AssetBundle.LoadFromFile error"));
    WWWAssetCallbackGroup::removeLocalFileRecordWhenLoadError = false;
    world.TakeComplaints();

    // Once the file is back, the next load succeeds: the earlier errors must not be remembered.
    WriteAtomically(file, whole);
    EXPECT_EQ(world.Load("a.ab")->error(), "");
}

TEST_F(LoadTest, FailedLoadsCanWaitForAManualRetry) {
    world.Add("a.ab", {{"x", "text", "1"}}, {"broken.ab"});
    world.Add("broken.ab", {{"x", "text", "1"}});
    world.StartBundles();
    fs::path file = world.folder / "shipped/broken.ab";
    std::string whole = ReadTextFile(file);
    fs::remove(file);
    AssetBundleWWWLoader::enableManualErrorLoadHandling = true;
    AssetBundleWWWLoader& queue = AssetBundleWWWLoader::Instance();
    std::string parked;
    queue.m_ManualErrorLoadHandlingEvent.Add(
        [&](const std::string& name, int result, int group) { parked = fmt::format("{} {} {}", name, result, group); });

    // Calls the cache directly because world.Load waits for the end of the request, which a parked
    // load doesn't reach until it is retried or dropped.
    AssetBundleLoadRequestPtr request = cache().LoadAssetBundleAsync("a.ab", eABLoadPriority::eNormal);
    ASSERT_TRUE(world.RunUntil([&] { return !parked.empty(); }));
    // The event names the dependency that failed, not the bundle that was requested. IsErrorLoad,
    // asked for a.ab, must still find the error behind it.
    EXPECT_EQ(parked, "broken.ab 1 0");
    EXPECT_EQ(queue.IsErrorLoad("a.ab"), LoadErrorResult::LoadFromFile);
    EXPECT_EQ(queue.IsErrorLoad(3), LoadErrorResult::NoError);
    EXPECT_FALSE(request->isDone());
    // The file must be back before the retry, which then completes the request that has been
    // waiting since the failure.
    WriteAtomically(file, whole);
    queue.RetryErrorLoadList();
    ASSERT_TRUE(world.RunUntil([&] { return request->isDone(); }));
    EXPECT_EQ(request->error(), "");
    // Lets go of both bundles, so that broken.ab has to be opened from its file again and can fail
    // a second time.
    request = nullptr;

    fs::remove(file);
    parked.clear();
    request = cache().LoadAssetBundleAsync("broken.ab", eABLoadPriority::eVeryLow);
    ASSERT_TRUE(world.RunUntil([&] { return !parked.empty(); }));
    // Dropping is the other way out of the parked state: the request ends at once, without another
    // frame, and carries this text as its error.
    queue.DropErrorLoadList();
    EXPECT_EQ(request->error(), "DropErrorLoadList");
    world.TakeComplaints();
}

TEST_F(LoadTest, UnusedBundlesStayCachedForAWhile) {
    for (const char* name : {"a.ab", "b.ab", "c.ab"}) world.Add(name, {{"x", "text", "1"}});
    world.StartBundles();
    AssetCacheManager& lru = *AssetCacheManager::Instance();
    // This reference outlasts the cache, so a.ab must still be open at the end of the test, when
    // b.ab and c.ab are gone.
    AssetBundleRefPtr held = world.Load("a.ab")->MainAssetBundle();
    lru.CachingAsset(held);
    for (const char* name : {"b.ab", "c.ab"}) lru.CachingAsset(world.Load(name)->MainAssetBundle());
    // The lookup itself counts as a use. It moves b.ab behind c.ab, although b.ab was put into the
    // cache first.
    EXPECT_TRUE(lru.GetCachedAsset("b.ab")) << "recently used, so it must be released after c.ab";
    world.Frame(1);
    EXPECT_EQ(lru.AssetCount(), 3u) << "the frame after a load must not count";
    // The long frame before this one released nothing. This short one is the first to count, and
    // it takes c.ab, the one unused for longest.
    world.Frame(0.11f);
    EXPECT_FALSE(Bundle::Find("c.ab"));
    // With `false`, entries that were used recently are spared; they leave the cache during the
    // following frames.
    lru.Clear(false);
    EXPECT_TRUE(Bundle::Find("b.ab")) << "must be kept for a second after its last use";
    world.Frames(3, 0.11f);
    EXPECT_FALSE(Bundle::Find("b.ab"));
    EXPECT_TRUE(Bundle::Find("a.ab"));
}

TEST_F(LoadTest, NoBundleIsLeakedAfterRandomLoads) {
    std::vector<std::string> names;
    for (int i = 0; i < 40; ++i) {
        names.push_back(fmt::format("{}.ab", i));
        std::vector<std::string> needed;
        // Bundle i needs i + 1, i + 8 and i + 15 as far as they exist: 0.ab needs 1, 8 and 15, and
        // 39.ab needs none. With the line below, 5.ab also needs 4.ab, which already needs 5.ab.
        for (int other = i + 1; other < 40 && other < i + 20; other += 7) needed.push_back(fmt::format("{}.ab", other));
        if (i % 10 == 5) needed.push_back(fmt::format("{}.ab", i - 1));  // a cyclic dependency
        world.Add(names.back(), {{"x", "text", "1"}}, needed);
    }
    world.StartBundles();
    // The fixed seed makes every run take the same steps, so a failure can be repeated.
    Random random(5);
    std::vector<AssetBundleLoadRequestPtr> requests;
    std::vector<AssetBundleRefPtr> held;
    for (int step = 0; step < 3000; ++step) {
        switch (random.Range(0, 5)) {
            case 0:
            case 1:
                requests.push_back(cache().LoadAssetBundleAsync(names[size_t(random.Range(0, 40))],
                                                                eABLoadPriority(random.Range(1, 9))));
                break;
            case 2:
                // About half of the finished requests pass their bundle on to `held`; the others
                // are dropped together with their result, which must then be released.
                for (AssetBundleLoadRequestPtr& request : requests)
                    if (request->isDone() && random.Range(0, 2)) held.push_back(request->MainAssetBundle());
                std::erase_if(requests, [](auto& request) { return request->isDone(); });
                break;
            case 3:
                // Drops a random bundle and a random request. The request may still be loading, so
                // this also covers loads that are abandoned halfway.
                if (!held.empty()) held.erase(held.begin() + random.Range(0, int(held.size())));
                if (!requests.empty()) requests.erase(requests.begin() + random.Range(0, int(requests.size())));
                break;
            case 4:
                // Frames run just in this case, so several requests and releases can pile up
                // between two of them.
                if (!held.empty()) AssetCacheManager::Instance()->CachingAsset(held.back());
                world.Frame(0.02f);
                break;
        }
        // After each step, every held bundle must be open along with its dependencies, whatever
        // was released around it.
        for (const AssetBundleRefPtr& record : held) {
            ASSERT_TRUE(record->assetBundle());
            for (const std::string& needed : cache().GetDependencies(record->name()))
                ASSERT_TRUE(Bundle::Find(needed)) << record->name();
        }
    }
    // Gives up everything at once; the checks in TearDown then find any bundle that is still open.
    requests.clear();
    held.clear();
}

// A downloaded bundle that is damaged, either on the disk or already on the server.
class DamagedDownloadTest : public LoadTest {
protected:
    sample::ContentServer server;
    std::string text, whole, damaged;

    DamagedDownloadTest() {
        // Varies the letters, for example i = 5 adds 25 % 23 = 2, a 'c'. The text is long so that
        // the byte damaged below lies within it.
        for (int i = 0; i < 500; ++i) text += char('a' + i * i % 23);
        damaged = whole = BundleWorld::Pack("new.ab", {{"x", "text", text}, {"other", "text", "other"}});
        damaged[50] ^= 1;  // Damages the text: the archive can be opened, but not the asset.
        // The bundle isn't shipped, so there is no older copy to fall back on: an asset comes from
        // the downloaded file or not at all.
        world.Know("new.ab");
        world.StartBundles(server.address() + "/files");
    }
    // Loads through AssetLoader, which can react to an asset that can't be read, whereas
    // world.Load just opens the bundle. The result is "none" if the loader reports no asset, and
    // empty if it doesn't answer in time.
    std::string Find(const char* asset) {
        std::optional<std::string> found;
        AssetLoader::LoadAsset<TextAsset>("new.ab", asset, [&](TextAsset* asset, const AssetRefPtr&) {
            found = asset ? std::string(asset->text()) : "none";
        });
        EXPECT_TRUE(world.RunUntil([&] { return found.has_value(); }));
        return found.value_or("");
    }
    // AssetLoader may leave the bundle in the cache. It must be closed before the file is changed,
    // or the next load would use the open bundle instead of the file.
    void Close() {
        AssetCacheManager::Instance()->Clear(true);
        ASSERT_TRUE(world.RunUntil([] { return !Bundle::Find("new.ab"); }));
    }
    // Leaves an intact, recorded and closed file of version 2 behind, which Harm then spoils. This
    // costs the server two requests, one for the list and one for the file, and the totals in the
    // tests include them.
    void Download() {
        server.Offer({"new.ab", 2, 0, whole});
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
        ASSERT_EQ(Find("x"), text);
        Close();
    }
    // Replaces the contents of the downloaded file by `left`, or removes the file if `left` is empty. Then starts the
    // client again.
    void Harm(const std::string& left) {
        const fs::path file = WritableBundlePath("new.ab");
        left.empty() ? void(fs::remove(file)) : WriteAtomically(file, left);
        world.StartPatching(server.address() + "/files");
    }
};

TEST_F(DamagedDownloadTest, DamagedFileIsDownloadedAgainBeforeItIsOpened) {
    Download();
    // Three kinds of harm: a missing file, one cut off at 40 bytes, and one of full length with a
    // flipped bit. The last can still be opened, so success in opening is no proof that it is
    // intact.
    for (const std::string& left : {std::string(), whole.substr(0, 40), damaged}) {
        Harm(left);
        // Loads the bundle as maps do, which don't retry.
        const AssetBundleRefPtr bundle = world.Load("new.ab")->MainAssetBundle();
        EXPECT_TRUE(bundle->LoadAsset<TextAsset>("x")) << left.size();
        // The intact file must also be back on the disk, so that the next round again starts from
        // a good copy.
        EXPECT_EQ(world.Downloaded("new.ab"), whole);
    }
    EXPECT_EQ(server.requests().size(), 5u) << "expected the list, the first download, and one for each damaged file";
    Close();
    fs::remove(WritableBundlePath("new.ab"));  // removed while the game is running
    EXPECT_EQ(Find("x"), text);
    world.TakeComplaints();
}

TEST_F(DamagedDownloadTest, AllWaitingLoadsGetTheNewDownload) {
    Download();
    Harm(damaged);
    size_t asked = 0;
    std::vector<size_t> found;
    // RunUntil evaluates this before each frame, so a further load is added in every frame until
    // the first answer arrives. The callers thus join at different stages of the check and the new
    // download. The wait ends when each of them has been answered.
    EXPECT_TRUE(world.RunUntil([&] {
        if (found.empty()) {
            ++asked;
            AssetLoader::LoadAssetList<TextAsset>("new.ab", [&](auto& all, auto&) { found.push_back(all.size()); });
            EXPECT_FALSE(world.downloads->TryStartDownload("new.ab")) << "an icon of this bundle would be missing";
        }
        return found.size() == asked;
    }));
    // Both assets must be there for every caller; one that was served from the damaged file would
    // get fewer.
    EXPECT_THAT(found, testing::Each(2u));
    EXPECT_EQ(server.requests().size(), 3u)
        << "expected the list, the first download, and a single new one for all callers";
    world.TakeComplaints();
}

// Fetching the file again can't help here, so the damage must not cause a new download on each
// use. The asset "other" is intact and must remain usable.
TEST_F(DamagedDownloadTest, FileIsNotDownloadedAgainIfTheServersIsDamagedToo) {
    server.Offer({"new.ab", 2, 0, damaged});
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    // Close makes each round open the file again, yet the total stays at two requests.
    for (int evening = 0; evening < 3; ++evening) {
        EXPECT_EQ(Find("x"), "none");
        EXPECT_EQ(Find("other"), "other");
        Close();
    }
    EXPECT_EQ(server.requests().size(), 2u) << "expected requests for the list and the file only";
    world.TakeComplaints();
}

TEST_F(DamagedDownloadTest, IntactAssetsOfADamagedBundleAreUsedWhileTheServerFails) {
    Download();
    server.SetFaults({.status = 503});
    // The server already fails when the client starts again, so the damaged file is the sole
    // source of both assets.
    Harm(damaged);
    for (int evening = 0; evening < 2; ++evening) {
        world.updates->KeepRelease({});
        EXPECT_EQ(Find("x"), "none");
        EXPECT_EQ(Find("other"), "other");
        Close();
        // Another start without a working server must neither delete the damaged file nor give up
        // its intact asset.
        world.StartPatching(server.address() + "/files");
    }
    server.SetFaults({});
    // With the server back, the damaged asset is repaired by a new download, and the version
    // record must agree that nothing is left to fetch.
    EXPECT_EQ(Find("x"), text);
    EXPECT_FALSE(world.updates->IsNeedDownload("new.ab"));
    world.TakeComplaints();
}

TEST_F(DamagedDownloadTest, DamagedFileIsNotReplacedByOneOfTheNextRelease) {
    Download();
    Harm(damaged);
    server.Offer({"new.ab", 3, 0, BundleWorld::Pack("new.ab", {{"x", "text", "next"}, {"other", "text", "next"}})});
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 3);
    // At 10 bytes every 50 milliseconds the download is still running while the assets are
    // requested below.
    server.SetFaults({.pace = {.pieceSize = 10, .pauseMs = 50}});
    world.downloads->StartDownload(
        world.updates->GetAssetBundleInfo("new.ab"), eABLoadPriority::eNormal, true, [](auto&...) {}, true);
    // Makes sure that the download of version 3 is under way, not just queued, before the loads
    // begin.
    ASSERT_TRUE(world.RunUntil([&] { return world.downloads->GetDownloadingCount() == 1; }));
    world.updates->KeepRelease({});
    EXPECT_EQ(Find("x"), "none") << "the next release's file is still being downloaded";
    // Must come from the damaged file of version 2. The text "next" here would mean that assets of
    // two releases had been mixed.
    EXPECT_EQ(Find("other"), "other");
    EXPECT_NE(world.updates->GetLocalFileVersion("new.ab"), 3);
    world.TakeComplaints();
}

TEST_F(LoadTest, OlderBundleIsUsedWhileTheServerFails) {
    sample::ContentServer server;
    server.Offer({"ui.ab", 2, 0, BundleWorld::Pack("ui.ab", {{"x", "text", "new"}})});
    world.Add("ui.ab", {{"x", "text", "old"}});
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    server.SetFaults({.status = 503});
    EXPECT_EQ(world.Load("ui.ab")->MainAssetBundle()->LoadAsset<TextAsset>("x")->text(), "old");
    server.SetFaults({});
    // The first load's bundle is released at the end of its statement, so this one starts anew. It
    // must try the server again rather than stay with the older file.
    EXPECT_EQ(world.Load("ui.ab")->MainAssetBundle()->LoadAsset<TextAsset>("x")->text(), "new");
    world.TakeComplaints();
}

TEST_F(LoadTest, SilentServerCausesOneTimeoutAndIsUsedAgainLater) {
    sample::ContentServer server;
    std::vector<std::string> names;
    for (int i = 0; i < 10; ++i) {
        const std::string& name = names.emplace_back(fmt::format("{}.ab", i));
        world.Add(name, {{"x", "text", "old"}});
        server.Offer({name, 2, 0, BundleWorld::Pack(name, {{"x", "text", "new"}})});
    }
    const std::string missing = "missing.ab";
    server.Offer({missing, 2, 0, BundleWorld::Pack(missing, {{"x", "text", "new"}})});
    world.Know(missing);
    world.StartBundles(server.address() + "/files");
    // One second instead of 30 makes the time limits below meaningful. AssetWorld sets the value
    // again for each test.
    KilnWebRequestFileDownloader::stallTimeout = 1;
    auto read = [&](const std::string& name) {
        const AssetBundleRefPtr bundle = world.Load(name)->MainAssetBundle();
        return bundle ? std::string(bundle->LoadAsset<TextAsset>("x")->text()) : "none";
    };
    // The first server accepts requests but sends nothing; the second sends one byte every 20
    // milliseconds, so it is never quite silent but far too slow.
    for (const sample::Pace& pace :
         std::initializer_list<sample::Pace>{{.stallAfter = 0}, {.pieceSize = 1, .pauseMs = 20}}) {
        SCOPED_TRACE(pace.pauseMs ? "drips" : "silent");
        // The faults apply to the files alone, so that the list can still be fetched.
        server.SetFaults({.pace = pace, .only = "/files/"});
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
        // The older download is damaged, too, so the bundle shipped with the program is used.
        WriteAtomically(WritableBundlePath(names[0]), std::string_view("damaged"));
        // Records the damaged file as a downloaded version 1, so that the client finds it as its
        // local copy and has to reject it.
        world.updates->UpdateLocalFileVersion(AssetWorld::Describe({names[0], 1, 0, ""}));
        double start = Time::realTime();
        // With the silent server, the test first starts an update and waits until it times out.
        if (pace.pauseMs == 0) {
            int count;
            std::optional<std::string> failure;
            world.updates->DownloadGroup(
                0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { failure = error; },
                count);
            ASSERT_TRUE(world.RunUntil([&] { return failure.has_value(); }));
            // The ten shipped but outdated bundles and missing.ab.
            EXPECT_EQ(count, 11);
        }
        for (const std::string& name : names) EXPECT_EQ(read(name), "old");
        // With a timeout of one second each, ten separate timeouts would take at least ten
        // seconds. Staying below five shows that the loads share what is known about the server.
        EXPECT_LT(Time::realTime() - start, 5) << "expected a single timeout, not one per bundle";
        EXPECT_FALSE(world.downloads->TryStartDownload(names[0])) << "the older bundle is in use meanwhile";

        // With the silent server, "missing.ab" has no local copy to fall back on, so its first load retries the
        // download for a while. The loads after that must fail quickly.
        if (pace.pauseMs == 0) {
            EXPECT_EQ(read(missing), "none");
            start = Time::realTime();
            for (int i = 0; i < 10; ++i) EXPECT_EQ(read(missing), "none");
            EXPECT_LT(Time::realTime() - start, 5);
        }

        server.SetFaults({});
        // The client may avoid the server for a while after a timeout, so the loads are repeated
        // until the new content arrives.
        for (const std::string& name : names) EXPECT_TRUE(world.RunUntil([&] { return read(name) == "new"; })) << name;
        EXPECT_TRUE(world.RunUntil([&] { return read(missing) == "new"; }));
        // Adds missing.ab for the cleanup loop and takes it out again afterwards. Removing files
        // and records makes the second server face outdated bundles again instead of the new ones.
        names.push_back(missing);
        for (const std::string& name : names) {
            fs::remove(WritableBundlePath(name));
            world.updates->RemoveLocalVersionFileRecord(name);
        }
        names.pop_back();
    }
    world.TakeComplaints();
}

TEST_F(LoadTest, ServerThatRecoveredUnnoticedIsUsedAgain) {
    sample::ContentServer server;
    server.Offer({"new.ab", 2, 0, BundleWorld::Pack("new.ab", {{"x", "text", "new"}})});
    world.Know("new.ab");
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    KilnWebRequestFileDownloader::stallTimeout = 1;
    server.SetFaults({.pace = {.stallAfter = 0}});
    // A direct download makes the timeout happen before any bundle is requested. From then on the
    // client counts the server as failing, although it works again shortly afterwards.
    const auto silent = world.downloads->StartDownloadAssetbundle(world.updates->GetAssetBundleInfo("new.ab"),
                                                                  eABLoadPriority::eNormal, true);
    ASSERT_TRUE(world.RunUntil([&] { return silent->isDone(); }));
    server.SetFaults({});
    // Moves the clock ten minutes ahead instead of waiting. No request has succeeded in the
    // meantime, so time alone must be enough for the server to get another chance.
    Time::SetRealTime(Time::realTime() + 600);
    EXPECT_TRUE(world.Load("new.ab")->MainAssetBundle());
    // Gives the real clock back, since the following tests measure time with it.
    Time::SetRealTime({});
    world.TakeComplaints();
}

TEST_F(LoadTest, ShippedBundleReplacesADamagedDownloadWhileOffline) {
    sample::ContentServer server;
    std::string text;
    for (int i = 0; i < 500; ++i) text += char('a' + i * i % 23);
    world.Add("ui.ab", {{"x", "text", "old"}});
    server.Offer({"ui.ab", 2, 0, BundleWorld::Pack("ui.ab", {{"x", "text", text}})});
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    // The request is a temporary, so the bundle is released here, before its file is changed
    // below.
    ASSERT_EQ(world.Load("ui.ab")->error(), "");
    std::string changed = ReadTextFile(WritableBundlePath("ui.ab"));
    changed[50] ^= 1;  // Damages the text, which is only noticed once the bundle is open.
    WriteAtomically(WritableBundlePath("ui.ab"), changed);
    world.StartPatching(server.address() + "/files");
    server.SetFaults({.status = 503});
    std::optional<std::string> found;
    // Uses AssetLoader because the damage shows only when the asset is read. It must then turn to
    // the shipped version 1, as the server can't replace the download.
    AssetLoader::LoadAsset<TextAsset>("ui.ab", "x", [&](TextAsset* asset, const AssetRefPtr&) {
        found = asset ? std::string(asset->text()) : "none";
    });
    ASSERT_TRUE(world.RunUntil([&] { return found.has_value(); }));
    EXPECT_EQ(*found, "old");
    world.TakeComplaints();
}

TEST_F(LoadTest, ShippedManifestReplacesADamagedOneWhileOffline) {
    sample::ContentServer server;
    world.StartBundles(server.address() + "/files");
    // The manifest is itself a bundle, named "Windows". The record below makes this damaged file
    // count as a downloaded version 2, while the server announces version 3 but can't deliver it.
    WriteAtomically(WritableBundlePath("Windows"), std::string_view("damaged"));
    world.updates->UpdateLocalFileVersion(AssetWorld::Describe({"Windows", 2, 0, ""}));
    server.Offer({"Windows", 3, 0, "newer"});
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 3);
    server.SetFaults({.status = 503});
    // StartBundles has already loaded the shipped manifest once. Running this part again makes the
    // client choose between the damaged, the announced and the shipped one.
    const SequenceHandle start = RunSequence(AssetBundleCacheManager::StartLoading());
    ASSERT_TRUE(world.RunUntil([&] { return start.isDone(); }));
    EXPECT_THAT(world.TakeComplaints(), testing::Not(testing::Contains(HasSubstr("File Not Found"))));
}

TEST_F(LoadTest, DamagedManifestIsDownloadedAgain) {
    sample::ContentServer server;
    for (const char* name : {"a.ab", "b.ab"}) world.Add(name, {{"x", "text", "1"}});
    // In the shipped manifest a.ab needs nothing, because Add was called without dependencies. The
    // answer for a.ab therefore tells which of the two manifests is in use.
    const std::string whole(AsText(PackManifest(R"("a.ab":["b.ab"],"b.ab":[])")));
    server.Offer({"Windows", 2, 0, whole});
    world.StartBundles(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    // Downloads the server's manifest to the disk, where it is damaged below. The manifest in use
    // doesn't change through this.
    ASSERT_EQ(world.Load("Windows")->error(), "");
    std::string damaged = whole;
    damaged[60] ^= 1;  // Damages the text: the archive can still be opened.
    WriteAtomically(WritableBundlePath("Windows"), damaged);
    world.StartPatching(server.address() + "/files");
    const SequenceHandle start = RunSequence(AssetBundleCacheManager::StartLoading());
    EXPECT_THAT(cache().GetDependencies("a.ab"), IsEmpty()) << "requested before the new manifest has arrived";
    ASSERT_TRUE(world.RunUntil([&] { return start.isDone(); }));
    // The damaged file was replaced by a new download; had the client fallen back to the shipped
    // manifest, the list would be empty.
    EXPECT_THAT(cache().GetDependencies("a.ab"), ElementsAre("b.ab"));
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
