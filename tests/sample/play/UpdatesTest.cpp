// Players can play during and after any update. The next release here is like real ones: its scripts, texts and
// templates need each other. The content server fails, refuses or stalls at any file, and comes back.
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/RebootHelper.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "engine/files/ZipReader.h"
#include "engine/files/ZipWriter.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;
using Faults = sample::ContentServer::Faults;

constexpr const char* hero = "Traveller";

TEST(Updates, DamagedFilesAreNotInstalled) {
    ValleyGame game;
    game.files.SetFaults({.spoilFiles = true});
    EXPECT_TRUE(game.Until([] { return TellsOfTrouble("LoadingScreen/Message"); }));
    EXPECT_FALSE(Hand::Sees("Login")) << "the village's files are missing, so nobody can log in yet";
    game.files.SetFaults({});
    game.endsWithErrors = false;
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere(hero));
}

static void InstallGameOn(const ScratchFolder& device, void (*offer)(sample::ContentServer&) = nullptr) {
    ValleyGame game;
    if (offer) offer(game.files);
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
    fs::copy(game.folder / "data", device / "data", fs::copy_options::recursive);
}

TEST(Updates, SilentServerDuringAnUpdateDoesNotBlockTheGame) {
    ScratchFolder device;
    InstallGameOn(device);
    ValleyGame game(device / "data");
    const char* name = UpdateDefines::server_filename;
    const auto list = AssetBundleInfoList::Read(ReadFile(ValleyContent() / "release" / name), name);
    for (const AssetBundleInfo& info : list.entries())
        game.files.Offer(
            {info.filePath, info.version + 1, info.group, ReadTextFile(ValleyContent() / "release" / info.filePath)});
    game.files.SetFaults({.pace = {.stallAfter = 100}, .only = "/files/"});
    KilnWebRequestFileDownloader::stallTimeout = 1;
    // The frames are short because the timeout counts real time: with longer frames, the game's own time would run far
    // ahead.
    while (!Hand::Sees("Login/Panel") && game.now < 60) game.Frame(0.01f);
    game.Play(sample::Evening::Login());
    KilnWebRequestFileDownloader::stallTimeout = 30;
    EXPECT_TRUE(game.valley->IsHere(hero));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Updates, GameStartsWithItsOldFilesAfterABrokenUpdate) {
    ScratchFolder device;
    InstallGameOn(device);
    // The newer list has arrived, but none of its files, and the server is gone.
    const char* name = UpdateDefines::server_filename;
    std::vector<AssetBundleInfo> files =
        AssetBundleInfoList::Read(ReadFile(ValleyContent() / "release" / name), name).entries();
    for (AssetBundleInfo& file : files) ++file.version;
    WriteAtomically(device / "data/Windows" / name, AssetBundleInfoList("newer", files).Write());
    ValleyGame game(device / "data");
    game.files.SetFaults({.status = 503});
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere(hero));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Updates, DamagedMapIsDownloadedOnceTheServerIsBack) {
    ScratchFolder device;
    InstallGameOn(device);
    ValleyGame game(device / "data");
    game.endsWithErrors = false;
    game.files.SetFaults({.status = 503});
    game.Play(sample::Evening::Login());
    game.HarmWithin("scenemap/2/scene_data.ab");
    game.Play(sample::Evening::GoTo(4));
    ASSERT_TRUE(game.Until([&] { return !game.valley->IsHere(hero); }));
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }));
    EXPECT_EQ(Scenes::active().name(), "Village");
    game.files.SetFaults({});
    game.Play(sample::Evening::GoTo(2));  // The hero leaves the village through the gate.
    ASSERT_TRUE(game.Until([] { return UpdateManager::Instance()->hasCDNBaseURL(); }, 1000));
    game.Play(sample::Evening::GoTo(4));
    EXPECT_TRUE(game.Until([&] { return Scenes::active().name() == "Meadow" && game.valley->IsHere(hero); }));
}

// ---- the next release

using Words = std::vector<std::pair<std::string_view, std::string_view>>;  // old text, new text

std::string Rewrite(const std::string& bundle, const Words& words) {
    const ZipReader old = ZipReader::FromFile(ValleyContent() / "release" / bundle);
    ZipWriter zip;
    std::set<std::string_view> found;
    for (size_t i = 0; i < old.entries().size(); ++i) {
        std::string text(AsText(old.Read(i)));
        for (auto& [from, to] : words)
            if (text.find(from) != text.npos) {
                found.insert(from);
                text = ReplaceAll(text, from, to);
            }
        zip.Add(old.entries()[i].name, text);
    }
    EXPECT_EQ(found.size(), words.size()) << bundle;
    return std::string(AsText(zip.Finish()));
}

// The first window's title is right only if all three files are of one release: in the next release the text has
// another key, and the title and the message have changed places.
constexpr const char *title = "An evening in the valley", *nextTitle = "A new evening in the valley";
void OfferNextRelease(sample::ContentServer& files) {
    static const std::map<std::string, std::string> changed{
        {"base.ab", Rewrite("base.ab", {{"login = {title", "login = {heading"}, {title, nextTitle}})},
        {"binary.ab",
         Rewrite("binary.ab", {{"SetChildText(title, texts.title)", "SetChildText(title, texts.heading)"},
                               {"enterText, message = 0, 1, 2, 3, 4, 5", "enterText, message = 5, 1, 2, 3, 4, 0"}})},
        {"ui/windows.ab",
         Rewrite("ui/windows.ab", {{R"(["Title", "Panel/Field")", R"(["Panel/Message", "Panel/Field")"},
                                   {R"("Panel/Enter/Text", "Panel/Message"])", R"("Panel/Enter/Text", "Title"])"}})},
        // The new windows need a bundle that didn't exist before.
        {"Windows", Rewrite("Windows", {{R"("ui/windows.ab":[)", R"("ui/new.ab":[],"ui/windows.ab":["ui/new.ab",)"}})},
        {"ui/new.ab", std::string(AsText(PackBundle("ui/new.ab", {{"new", "text", "new"}})))}};
    for (auto& [path, bytes] : changed) files.Offer({path, 100, 0, bytes});
}

std::string TitleSeen() {
    const SceneObject* object = SceneObject::Find("Login/Title");
    return object ? object->GetComponent<AnyText>()->text() : "";
}

// ---- what may happen to the installed game before the update

void CutInHalf(const fs::path& file) {
    fs::resize_file(file, fs::file_size(file) / 2);
}
// Changes a byte within a bundle; the archive still opens.
template <const char* name>
void Harm(const fs::path& game) {
    const fs::path file = game / "data/Windows" / name;
    std::string bytes = ReadTextFile(file);
    bytes[bytes.size() / 3] ^= 1;
    WriteAtomically(file, bytes);
}
template <const char* line>
void Renew(const fs::path& game) {
    const fs::path config = game / "shipped/AppConfig.json";
    const std::string before = fmt::format("\n{}:", line);
    WriteAtomically(config, ReplaceAll("\n" + ReadTextFile(config), before, before + "9"));
}
constexpr char program[] = "version", engine[] = "KilnEngine.version";
// Installs a new version of the program, which ships newer bundles, too.
void InstallNewProgram(const fs::path& game) {
    Renew<program>(game);
    const fs::path list = game / "shipped/Windows" / UpdateDefines::server_filename;
    std::vector<AssetBundleInfo> files = AssetBundleInfoList::Read(ReadFile(list), "shipped").entries();
    for (AssetBundleInfo& file : files) ++file.version;
    WriteAtomically(list, AssetBundleInfoList("newer", files).Write());
}
constexpr char windows[] = "ui/windows.ab", signs[] = "ui/interface.ab", world[] = "entity/world.ab",
               sounds[] = "sound/player.ab";

struct Case {
    const char* when;
    bool isInstalled;
    Faults faults;
    const char* plays;  // the expected title; null if the game reports a problem until the server works again
    void (*harm)(const fs::path& game) = nullptr;
};
const Case cases[] = {
    {"ServerWorks", true, {}, nextTitle},
    {"NoServer", true, {.status = 503}, title},
    {"ServerFailsAfterTheList", true, {.status = 503, .after = 2}, title},
    {"EachConnectionBreaksOff", true, {.pace = {.cutAfter = 30000}, .only = "/files/"}, nextTitle},
    {"FileListBreaksOffOnce", true, {.pace = {.cutAfter = 1000}, .only = "/list", .times = 1}, nextTitle},
    {"ServerStallsOnce", true, {.pace = {.stallAfter = 100}, .only = "ui/windows.ab", .times = 1}, nextTitle},
    {"ServerFailsAfterTheFirstFile", true, {.pace = {.cutAfter = 10}, .after = 3}, title},
    {"ServerLacksTheTexts", true, {.status = 404, .only = "base.ab"}, title},
    {"ServerLacksTheScripts", true, {.status = 404, .only = "binary.ab"}, title},
    {"ServerLacksTheTemplates", true, {.status = 404, .only = "ui/windows.ab"}, title},
    {"ServerStallsAtTheTemplates", true, {.pace = {.stallAfter = 100}, .only = "ui/windows.ab"}, title},
    {"FirstDownloadBreaksOffAtOnce", false, {.pace = {.cutAfter = 0}}, nullptr},
    {"FirstDownloadBreaksOff", false, {.pace = {.cutAfter = 0}, .after = 12}, nullptr},
    {"FirstDownloadLacksAFile", false, {.status = 404, .only = "map/village.ab"}, nullptr},
    {"FirstDownloadLacksAllWindows", false, {.status = 404, .only = "ui/windows.ab"}, nullptr},
    {"FirstDownloadStalls", false, {.pace = {.stallAfter = 100}, .after = 12}, nullptr},
    {"NoServerAtTheFirstStartOfACompletePackage",
     false,
     {.status = 503},
     title,
     [](const fs::path& game) {
         fs::copy(ValleyContent() / "release", game / "shipped/Windows",
                  fs::copy_options::recursive | fs::copy_options::overwrite_existing);
     }},
    {"NoServerAndAMissingFile",
     true,
     {.status = 503},
     nullptr,
     [](const fs::path& game) { fs::remove(game / "data/Windows/ui/windows.ab"); }},
    {"NoServerAndDamagedWindows", true, {.status = 503}, nullptr, Harm<windows>},
    {"NoServerAndDamagedInterface", true, {.status = 503}, nullptr, Harm<signs>},
    {"NoServerAndADamagedWorld", true, {.status = 503}, nullptr, Harm<world>},
    {"NoServerAndDamagedSounds", true, {.status = 503}, title, Harm<sounds>},
    {"NoServerAndATruncatedLocalList",
     true,
     {.status = 503},
     title,
     [](const fs::path& game) { CutInHalf(game / "data/Windows" / UpdateDefines::local_filename); }},
    {"NoServerAndATruncatedServerList",
     true,
     {.status = 503},
     title,
     [](const fs::path& game) { CutInHalf(game / "data/Windows" / UpdateDefines::server_filename); }},
    {"NoServerAndANewerProgram", true, {.status = 503}, title, InstallNewProgram},
    // The installed files may not fit the new engine.
    {"NoServerAndANewerEngine", true, {.status = 503}, nullptr, Renew<engine>},
};
void PrintTo(const Case& c, std::ostream* out) {
    *out << c.when;
}
struct InterruptedUpdates : testing::TestWithParam<Case> {
    InterruptedUpdates() { KilnWebRequestFileDownloader::stallTimeout = 1; }
    ~InterruptedUpdates() override { KilnWebRequestFileDownloader::stallTimeout = 30; }
};

TEST_P(InterruptedUpdates, InterruptedUpdatesNeverMixTwoReleases) {
    const Case& c = GetParam();
    ScratchFolder device, after;
    if (c.isInstalled) InstallGameOn(device);
    {
        ValleyGame game(c.isInstalled ? device / "data" : fs::path());
        OfferNextRelease(game.files);
        game.files.SetFaults(c.faults);
        if (c.harm) c.harm(game.folder.path());
        if (!c.plays) {
            EXPECT_TRUE(game.Until([] { return TellsOfTrouble("LoadingScreen/Message"); }));
            EXPECT_FALSE(Hand::Sees("Login"));
            game.files.SetFaults({});
            game.errors.clear();  // The problem was also logged as an error.
        }
        // A stalled download takes a second of real time, in which the game plays for a minute or more.
        EXPECT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }, 1000));
        if (c.plays && c.harm) game.errors.clear();
        EXPECT_EQ(TitleSeen(), c.plays ? c.plays : nextTitle);
        if (c.plays == nextTitle) {
            game.Play(sample::Evening::Login());
            EXPECT_TRUE(game.valley->IsHere(hero));
        }
        EXPECT_THAT(game.errors, testing::IsEmpty());
        fs::copy(game.folder / "data", after / "data", fs::copy_options::recursive);
    }
    ValleyGame next(after / "data");
    OfferNextRelease(next.files);
    EXPECT_TRUE(next.Until([] { return Hand::Sees("Login/Panel"); }));
    EXPECT_EQ(TitleSeen(), nextTitle);
    EXPECT_THAT(next.errors, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Updates, InterruptedUpdates, testing::ValuesIn(cases),
                         [](const auto& info) { return std::string(info.param.when); });

TEST(Updates, NewerReleaseStaysWhenTheServerGoesBack) {
    ScratchFolder device;
    InstallGameOn(device, OfferNextRelease);
    ValleyGame game(device / "data");
    EXPECT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
    EXPECT_EQ(TitleSeen(), nextTitle);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A client stays open while the game server is down and a release is published.
TEST(Updates, OpenClientOnlyHasToRestartIfItNoLongerFitsTheServer) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const uint16_t port = game.valley->port();
    const auto maintain = [&] {
        game.valley.reset();
        game.Pass(5);
        OfferNextRelease(game.files);
        game.StartServer(port);
        game.Pass(5);
    };
    maintain();
    EXPECT_TRUE(game.valley->IsHere(hero));
    // Its window loads faster the second time, but still has to be in front of the login window.
    ScriptState::current().Run("require('lua.windows').Open('Goodbye')");
    game.Play(Hand::Touch("Goodbye/Panel/Stay"));
    ++sample::GameWorld::protocolVersion;
    maintain();
    EXPECT_FALSE(game.valley->IsHere(hero));
    EXPECT_THAT(TextOf("Goodbye/Panel/Question"), testing::EndsWith("start the game again"));
    game.TakePicture("Restart");
    game.Play(Hand::Touch("Goodbye/Panel/Stay"));
    EXPECT_TRUE(game.Until([&] { return game.world.quitAsked(); }, 2) && RebootHelper::restartAsked);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The next content needs a newer program than the one on the device.
TEST(Updates, ProgramThatIsTooOldAsksForTheNewOne) {
    ValleyGame game;
    game.files.Offer({"binary.ab", 100, 0, Rewrite("binary.ab", {{"oldestProgram = ", "oldestProgram = 9"}})});
    EXPECT_TRUE(game.Until([] { return Hand::Sees("Goodbye/Panel/Question"); }));
    EXPECT_THAT(TextOf("Goodbye/Panel/Question"), testing::EndsWith("install the new one"));
    game.TakePicture("OldProgram");
    EXPECT_FALSE(Hand::Sees("Login/Panel"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
