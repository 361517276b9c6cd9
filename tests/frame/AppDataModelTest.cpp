#include "client/frame/config/AppDataModel.h"

#include "client/files/FileTypes.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/FileMetaPropertyManager.h"
#include "client/frame/config/GamePath.h"
#include "client/net/NetTCP.h"
#include "client/net/NetTypes.h"
#include "engine/files/Files.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/web/WebRequest.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Text = PropertiesReader::Text;

struct AppDataModelTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    std::string shipped = (folder / "shipped").string(), writable = (folder / "data").string();

    AppDataModelTest() {
        AppDataModel::Reset();
        GamePath::streamingAssetsUrl = "file://" + shipped;
        GamePath::writablePath = GamePath::cachePath = writable;
    }
    ~AppDataModelTest() { AppDataModel::Reset(); }

    void Load() {
        SequenceHandle loading = RunSequence(AppDataModel::LoadAppConfig(true));
        ASSERT_TRUE(WaitUntil([&] { return loading.isDone(); }, [&] { world.Frame(0.01f); }));
    }
    std::string VersionFile() { return ReadTextFile(writable + "/version.json"); }
};

}  // namespace

TEST(PropertiesReader, PropertiesAreReadInAllHistoricFormats) {
    auto reader = PropertiesReader::Load(
        "\xEF\xBB\xBF first : 1 \r\n"
        "\"url\" : \"http://a:80/\"\r"
        "   # note: no entry\n"
        ":nothing\n"
        "no separator\n"
        "empty:\n"
        "on: TRUE\n"
        "@rawdata ignored\n"
        "a: b\r\n# c\n");
    EXPECT_EQ(reader.AllProperties().size(), 5u);
    EXPECT_EQ(reader.GetInt("first"), 1);
    EXPECT_EQ(reader.GetString(" url "), "http://a:80/");
    EXPECT_EQ(reader.GetString("@rawdata"), "a: b\r\n# c\n");
    EXPECT_TRUE(reader.GetBool("on"));
    EXPECT_TRUE(reader.IsExist("empty"));
    EXPECT_EQ(reader.GetString("empty", "default"), Text()) << "an empty value must not be replaced by the default";
    EXPECT_EQ(reader.GetInt("empty", 7), 0);
    EXPECT_EQ(reader.GetInt("missing", 7), 7);
    EXPECT_THROW(reader.GetBool("first"), FormatError) << "digits must not be accepted as a bool";
    EXPECT_THROW(reader.GetInt("url"), FormatError);
    EXPECT_THROW(PropertiesReader::Load("a:1\na:2"), DuplicateKey);
}

TEST(PropertiesReader, PropertiesAreWrittenInAFixedFormat) {
    PropertiesReader reader;
    reader.SetValue("b", 2);
    reader.SetValue(" a ", true);
    reader.SetString("ignored", "");
    reader.SetStringArray("list", {"x", "", "y"}, ',');
    EXPECT_EQ(reader.Serialize(), "b:2\r\na:True\r\nlist:x,,y\r\n");
    EXPECT_THAT(reader.GetStringArray("list", ','), ElementsAre("x", "", "y"));
}

TEST_F(AppDataModelTest, WritableConfigurationOverridesTheShippedOne) {
    WriteAtomically(fs::path(shipped) / "AppConfig.json", "entry: main\nversion: 100\nabmd5Posfix: secret\n");
    WriteAtomically(fs::path(writable) / "AppConfig.json", "version: 120\ndevelop: true\n");
    Load();
    EXPECT_EQ(AppDataModel::GetAppResourceVersion(), 120);
    EXPECT_EQ(AppDataModel::AppConfig_GetString("entry"), "main");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("[overwrite]AppConfig.version=120", "[overwrite]AppConfig.develop=true",
                            "[dump]AppConfig.entry=main", "[dump]AppConfig.version=120",
                            "[dump]AppConfig.abmd5Posfix=***", "[dump]AppConfig.develop=true"));
    EXPECT_EQ(AppDataModel::AppConfig_GetString("abmd5Posfix"), "secret");
}

TEST_F(AppDataModelTest, MissingConfigurationIsReportedAndDefaultsUsed) {
    Load();
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("unable to load AppConfig.json from"), HasSubstr("加载appconfig失败"),
                            "unable to load any AppConfig anywhere"));
    EXPECT_EQ(AppDataModel::AppConfig_GetInt("LoadShaderCount", 2), 2);
}

TEST_F(AppDataModelTest, VersionFileIsWrittenAtOnceOrAtIntervals) {
    AppDataModel::CreateVersionJson();
    EXPECT_EQ(VersionFile(), "");
    AppDataModel::SetResourceVersion(100);
    AppDataModel::SetOpenAppCount(1);
    EXPECT_EQ(VersionFile(), "g0:100\r\nAPP_OPEN_COUNT:1\r\n");

    AppDataModel::SetVersionJsonWriteFileInterval(1'000'000'000);
    AppDataModel::SetOpenAppCount(2);
    AppDataModel::WriteVersionJson2File(false);
    EXPECT_THAT(VersionFile(), HasSubstr("COUNT:1"));
    AppDataModel::WriteVersionJson2File(true);
    EXPECT_THAT(VersionFile(), HasSubstr("COUNT:2"));
    AppDataModel::Reset();
    EXPECT_EQ(AppDataModel::GetOpenAppCount(), 2) << "must be read back from the file";
}

TEST_F(AppDataModelTest, DamagedVersionFileCountsAsMissing) {
    const fs::path file = fs::path(writable) / "version.json";
    for (const char* damage : {"g0:1r\r\nAPP_OPEN_COUNT:5\r\n", "g0:1\r\ng0:1\r\n", "a folder"}) {
        AppDataModel::Reset();
        if (damage == std::string_view("a folder")) {
            fs::remove(file);
            fs::create_directories(file / "with something in it");
        } else {
            WriteAtomically(file, std::string_view(damage));
        }
        EXPECT_EQ(AppDataModel::GetResourceVersion(), 0) << damage;
        EXPECT_EQ(AppDataModel::GetOpenAppCount(), 0) << damage;
        EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("is damaged and counts as missing")));
        AppDataModel::SetResourceVersion(2);
        EXPECT_EQ(VersionFile(), "g0:2\r\n");
    }
}

TEST_F(AppDataModelTest, InvalidValuesOfTheWritableConfigurationAreIgnored) {
    const fs::path copy = fs::path(writable) / "AppConfig.json";
    WriteAtomically(fs::path(shipped) / "AppConfig.json", "version: 100\nspeed: 3\nbroken: x\n");
    WriteAtomically(copy, "version: 1r\ndevelop: tru\nentry: mine\nspeed: fast\n");
    Load();
    world.TakeComplaints();
    std::vector<int> speeds;
    AppDataModel::RegOption<int>("speed", {.setOptionCallback = [&](int value) { speeds.push_back(value); }});
    AppDataModel::RegOption<bool>("develop", {.setOptionCallback = [&](bool) {
                                      ADD_FAILURE() << "an invalid value must not change the option";
                                  }});
    AppDataModel::InitOption();
    EXPECT_THAT(speeds, ElementsAre(3));
    for (int times : {1, 2}) {
        EXPECT_EQ(AppDataModel::GetAppResourceVersion(), 100) << times;
        EXPECT_TRUE(AppDataModel::AppConfig_GetBool("develop", true)) << times;
    }
    EXPECT_EQ(AppDataModel::AppConfig_GetString("entry"), "mine");
    EXPECT_THAT(world.TakeComplaints(),
                testing::UnorderedElementsAre(HasSubstr("\"speed\" is \"fast\""), HasSubstr("\"version\" is \"1r\""),
                                              HasSubstr("\"develop\" is \"tru\"")));
    EXPECT_THROW(AppDataModel::AppConfig_GetInt("broken"), FormatError)
        << "an invalid value in the shipped configuration must throw";
    AppDataModel::SetString("version", "2x");
    EXPECT_THROW(AppDataModel::GetAppResourceVersion(), FormatError) << "an invalid value set by a script must throw";

    for (bool isFolder : {false, true}) {
        fs::remove(copy);
        isFolder ? void(fs::create_directories(copy / "x")) : WriteAtomically(copy, "version: 7\nversion: 8\n");
        Load();
        EXPECT_EQ(AppDataModel::GetAppResourceVersion(), 100);
        EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("AppConfig.json is ignored: ")));
    }
}

TEST_F(AppDataModelTest, OnlyTheShippedConfigurationCanAllowPlainHttp) {
    const std::string trust = "updateManager.trustPlainHttp: true\n";
    for (bool ships : {true, false}) {
        WriteAtomically(fs::path(shipped) / "AppConfig.json", ships ? trust : "version: 1\n");
        WriteAtomically(fs::path(writable) / "AppConfig.json", trust);
        Load();
        EXPECT_EQ(WebRequest::trustsPlainHttp, ships);
        const bool isTold = testing::Value(
            world.TakeComplaints(), testing::Contains(HasSubstr("anybody in the same network can replace scripts")));
        EXPECT_EQ(isTold, ships);
    }
}

TEST_F(AppDataModelTest, OptionsAreReadAndSetByName) {
    NetTCPSendMethodType before = NetTCP::sendMethodType;
    static int slices = 8;
    const std::string live = "option.AssetBundleSystem.WWWAssetCallbackGroup.waitForFixedRandomTimeSlicesCount";
    RegisterFileTypes();
    RegisterNetTypes();
    AppDataModel_Option::OfferLive(live, slices);
    AppDataModel_Option::RegOption();
    AppDataModel::SetOption("option.NetTCP.sendMethodType", 3);
    EXPECT_EQ(NetTCP::sendMethodType, NetTCPSendMethodType::QueueAsync);
    EXPECT_EQ(AppDataModel::GetOptionInt("option.NetTCP.sendMethodType"), 3);
    NetTCP::sendMethodType = before;

    EXPECT_FALSE(AppDataModel::GetOptionBool("option.RawFile.isCheckKeyCRC"))
        << "an option that was never set must be false, whatever the variable holds";
    EXPECT_TRUE(AppDataModel::GetOptionBool("option.Common.WebRequestLogger.sendLogWithPostRequest"));
    slices = 5;
    EXPECT_EQ(AppDataModel::GetOptionInt(live), 5) << "must follow a change of the variable itself";
    DeviceInfo::graphicsDeviceName = "Tiger 2";
    EXPECT_EQ(AppDataModel::GetOptionString("runtime.SystemInfo.graphicsDeviceName"), "Tiger 2");
    EXPECT_THROW(AppDataModel::SetOption("runtime.SystemInfo.graphicsDeviceName", "mine"), NotImplemented);
    EXPECT_THAT(world.complaints, testing::IsEmpty());

    EXPECT_FALSE(AppDataModel::GetOptionBool("option.NetTCP.sendMethodType"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Option not found option.NetTCP.sendMethodType"));
    EXPECT_EQ(AppDataModel::GetOptionString("unknown"), std::nullopt);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Option not found unknown"));
    bool own = false;
    EXPECT_THROW(AppDataModel_Option::Offer("option.unknown", own), KeyNotFound);
}

TEST_F(AppDataModelTest, ConfigurationSetsTheRegisteredOptions) {
    std::vector<int> heard;
    AppDataModel::RegOption<int>("speed", {.setOptionCallback = [&](int value) { heard.push_back(value); }});
    AppDataModel::RegOption<bool>("loud", {});
    AppDataModel::SetAppConfig(PropertiesReader::Load("later: 1\nloud: 1\nspeed: 5"));
    AppDataModel::InitOption();
    EXPECT_THAT(heard, ElementsAre(5));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("InitOption Error key = \"loud\"", HasSubstr("not true or false")));
}

TEST_F(AppDataModelTest, FilePropertiesAreStoredNextToTheFile) {
    FileMetaPropertyManager& properties = FileMetaPropertyManager::Instance();
    std::string file = (folder / "a.ab").string();
    properties.WriteFileMetaProperty(file, "size", 12);
    EXPECT_EQ(properties.GetInt(file, "size", -1), -1) << "properties must be ignored if the file doesn't exist";
    WriteAtomically(file, "x");
    EXPECT_EQ(properties.GetInt(file, "size", -1), 12);
    properties.WriteFileMetaProperty(file, "etag", "q");
    EXPECT_EQ(properties.GetString(file, "etag"), "q");
    EXPECT_EQ(ReadTextFile(file + ".fmeta"), "size:12\r\netag:q\r\n");

    for (const char* damage : {"size:-nan\r\n", "size:1\r\nsize:1\r\n"}) {
        FileMetaPropertyManager::Release();
        WriteAtomically(file + ".fmeta", std::string_view(damage));
        FileMetaPropertyManager& damaged = FileMetaPropertyManager::Instance();
        EXPECT_EQ(damaged.GetInt(file, "size", -1), -1) << damage;
        damaged.WriteFileMetaProperty(file, "size", 3);
        EXPECT_EQ(damaged.GetInt(file, "size", -1), 3) << damage;
        EXPECT_FALSE(world.TakeComplaints().empty());
    }
    FileMetaPropertyManager::Release();
}

}  // namespace client
