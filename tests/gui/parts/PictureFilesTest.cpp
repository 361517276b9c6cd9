// Pictures loaded from files and from the web, shown by RawImage and UIImage.
#include "client/assets/loaders/TextureUtils.h"
#include "client/common/VideoSettingFromLua.h"
#include "client/gui/GUITypes.h"
#include "client/gui/images/CSGUIExternalImageLoader.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/screen/GUIRoot.h"
#include "engine/core/Instantiate.h"
#include "engine/files/Files.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

struct PictureFilesTest : testing::Test {
    BundleWorld world;

    PictureFilesTest() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        world.StartBundles();
    }
    static void Put(const std::string& name, int width) {
        WriteAtomically(fs::path(GamePath::writablePath) / name, EncodePng(Image(width, 4)));
    }
    template <class Loader, class Shown>
    static Loader& Make() {
        SceneObject& object = SceneObject::Create("picture");
        object.AddComponent<Shown>();
        return object.AddComponent<Loader>();
    }
};

TEST_F(PictureFilesTest, RawImageShowsTheLatestFileAndReleasesIt) {
    Put("skin/bg.png", 7);
    Put("other.png", 9);
    CSGUIUISkinLoader& loader = Make<CSGUIUISkinLoader, RawImage>();
    auto width = [&] { return loader.rawImage->texture() ? loader.rawImage->texture()->width() : 0; };
    loader.LoadImgFromLua("bg");
    EXPECT_EQ(width(), 7);
    loader.LoadTexture(PathType::localFiles, "other.png", "", 0, 1);
    EXPECT_EQ(width(), 9);
    loader.SetEnabled(false);
    EXPECT_EQ(width(), 0);
    loader.SetEnabled(true);
    loader.LoadTexture(PathType::localFiles, "none.png", "", 0, 1);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("CSGUIRawImageLoader.error:localFiles url:none.png"));
    loader.LoadTexture(PathType::localFiles, "../../secret.png", "", 0, 1);
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(1)) << "file names must not lead out of their folder";
    loader.LoadTexture(PathType::downloadOrCache, "a.png", "", 3, 1);
    loader.LoadTexture(PathType::downloadOrCache, "a.png", "x", 0, 1);
    EXPECT_THAT(world.TakeComplaints(),
                testing::ElementsAre("downloadOrCache url == null", "downloadOrCache version == 0"));
    loader.LoadTexture(PathType::absoluteURL, "file://" + GamePath::writablePath + "/other.png", "", 0, 1);
    EXPECT_TRUE(world.RunUntil([&] { return width() == 9; }));
    loader.m_DownloadPriority = eABLoadPriority::eLow;
    EXPECT_EQ(Instantiate(loader).m_DownloadPriority, eABLoadPriority::eLow)
        << "copies must have all settings of their template";
}

// A phone may drop all textures while the game is in the background.
TEST_F(PictureFilesTest, TextureIsRestoredAfterTheDeviceLostIt) {
    Put("portrait.png", 7);
    const Strong<Texture> portrait = TextureUtils::LoadFile(GamePath::writablePath + "/portrait.png");
    NullDevice phone;
    ASSERT_TRUE(portrait->gpu());
    EXPECT_EQ(portrait->Read().width, 7);
}

TEST_F(PictureFilesTest, PictureOfATemplateReloadsWhenItsWindowReappears) {
    Put("ground.png", 7);
    Put("portrait.png", 9);
    SceneObject& object = SceneObject::Create("picture");
    RawImage& shown = object.AddComponent<RawImage>();
    auto& loader = object.AddComponent<CSGUIRawImageLoader>([](auto& made) {
        made.preloadPathType = PathType::localFiles;
        made.preloadFilename = "ground.png";
    });
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(shown.texture());
        EXPECT_EQ(shown.texture()->width(), 7);
        object.SetActive(false);
        EXPECT_FALSE(shown.texture());
        object.SetActive(true);
    }
    loader.Unload();
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(shown.texture()) << "the picture was unloaded on purpose";
    loader.LoadTexture(PathType::localFiles, "portrait.png", "", 0, 1);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(shown.texture()) << "a picture chosen by a script must be chosen again";

    SceneObject& closed = SceneObject::Create("closed");
    closed.SetActive(false);
    auto& unseen = Instantiate(loader, {.parent = &closed.transform()});
    unseen.Unload();
    closed.SetActive(true);
    EXPECT_FALSE(unseen.rawImage->texture()) << "the picture was unloaded before the loader awoke";
}

TEST_F(PictureFilesTest, ScriptsChooseTheLoginBackground) {
    Put("ground.png", 7);
    Put("spring.png", 9);
    VideoSettingFromLua::Set("needPlaySourcePath", "spring.png");
    for (const bool loaderStandsFirst : {true, false}) {
        SceneObject& login = SceneObject::Create("login");
        login.SetActive(false);
        LoginBGImage* choice = loaderStandsFirst ? nullptr : &login.AddComponent<LoginBGImage>();
        const RawImage& shown = login.AddComponent<RawImage>();
        auto& loader = login.AddComponent<CSGUIUISkinLoader>();
        loader.preloadPathType = PathType::localFiles;
        loader.preloadFilename = "ground.png";
        if (!choice) choice = &login.AddComponent<LoginBGImage>();
        choice->skinLoader = &loader;
        for (const char* visit : {"first", "second"}) {
            login.SetActive(true);
            ASSERT_TRUE(shown.texture());
            EXPECT_EQ(shown.texture()->width(), 9) << visit << " " << loaderStandsFirst;
            login.SetActive(false);
        }
    }
    VideoSettingFromLua::Clear();
}

TEST_F(PictureFilesTest, OversizedDownloadedPictureIsRejected) {
    sample::ContentServer server;
    const auto offer = [&](const char* name, int width, int height) {
        server.Offer({name, 1, 0, std::string(AsText(EncodePng(Image(width, height))))});
    };
    offer("small.png", 8, 4);
    offer("bomb.png", 4096, 1025);
    auto& loader = Make<CSGUIRawImageLoader, RawImage>();
    const auto load = [&](const std::string& name) {
        loader.LoadTexture(PathType::downloadOrCache, name, server.address() + "/files/1/" + name, 1, 1);
    };
    load("small.png");
    EXPECT_TRUE(world.RunUntil([&] { return loader.rawImage->texture(); }));
    for (int visit = 0; visit < 2; ++visit) {  // The second time, the picture comes from the disk.
        load("bomb.png");
        EXPECT_TRUE(world.RunUntil([&] { return !world.complaints.empty(); }));
        EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("too many for a web picture")));
    }
}

TEST_F(PictureFilesTest, DownloadedPictureCannotReplaceABundle) {
    sample::ContentServer server;
    server.Offer({"base.ab", 1, 0, "scripts"});
    world.Ship({"config.ab", 1, 0, "x"});
    world.StartPatching(server.address() + "/files");
    world.FetchList(server.address() + "/list");
    auto& loader = Make<CSGUIRawImageLoader, RawImage>();
    for (const char* name : {"base.ab", "config.ab"}) {
        loader.LoadTexture(PathType::downloadOrCache, name, server.address() + "/files/1/base.ab", 999999, 1);
        EXPECT_THAT(world.TakeComplaints(),
                    testing::ElementsAre(testing::HasSubstr("is one of the client's own files")));
        world.Frames(20);
        EXPECT_EQ(world.Downloaded(name), "");
    }
}

TEST_F(PictureFilesTest, LateWebPictureDoesNotReplaceANewerOne) {
    auto &reused = Make<CSGUIExternalImageLoader, UIImage>(), &other = Make<CSGUIExternalImageLoader, UIImage>();
    const Strong<Sprite> wolf = Sprite::Make(&Texture::white());
    for (const auto& [name, show] :
         {std::pair("elder.png", &UIImage::SetOverrideSprite), {"smith.png", &UIImage::SetSprite}}) {
        Put(name, 9);
        for (auto* loader : {&reused, &other}) {
            loader->image->SetOverrideSprite(nullptr);
            loader->LoadTexture(PathType::absoluteURL, "file://" + GamePath::writablePath + "/" + name);
        }
        (reused.image.get()->*show)(wolf.get());
        ASSERT_TRUE(world.RunUntil([&] { return other.image->overrideSprite(); }));
        EXPECT_EQ(reused.image->activeSprite(), wolf.get()) << name;
    }
}

TEST_F(PictureFilesTest, ImagesShareAPictureFileAndReadOptionsFromItsName) {
    Put("frame@s-1-2-1-2.png", 8);
    Put("bar@f-1.png", 5);
    auto &first = Make<CSGUIExternalImageLoader, UIImage>(), &second = Make<CSGUIExternalImageLoader, UIImage>();
    auto shown = [](const CSGUIExternalImageLoader& loader) { return loader.image->overrideSprite(); };
    first.LoadTexture(PathType::localFiles, "frame@s-1-2-1-2.png");
    second.LoadTexture(PathType::localFiles, "frame@s-1-2-1-2.png");
    ASSERT_TRUE(shown(first) && shown(second));
    EXPECT_EQ(shown(first)->texture(), shown(second)->texture());
    EXPECT_EQ(first.image->imageType(), ImageType::Sliced);
    EXPECT_EQ(shown(first)->border(), Vec4(1, 2, 1, 2));
    second.LoadTexture(PathType::localFiles, "bar@f-1.png");
    EXPECT_EQ(second.image->imageType(), ImageType::Filled);
    EXPECT_EQ(second.image->fillMethod(), FillMethod::Vertical);

    first.LoadTexture(PathType::localFiles, "late.png");
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(1));
    Put("late.png", 3);
    first.LoadTexture(PathType::localFiles, "late.png");
    EXPECT_EQ(shown(first)->texture()->width(), 3) << "a failed load must be retried";
}

TEST_F(PictureFilesTest, ImagesFadeInOnceTheirFileIsLoaded) {
    Put("moon.png", 8);
    auto& loader = Make<CSGUIExternalImageLoader, UIImage>();
    loader.image->SetColor(Color::clear);
    loader.loadFinishDuration = 1;
    loader.LoadTexture(PathType::localFiles, "moon.png");
    world.Frame(0.5f);
    EXPECT_NEAR(loader.image->color().a, 0.5f, 0.3f);
    world.Frame(0.6f);
    EXPECT_EQ(loader.image->color(), loader.loadFinishColor);
}

TEST_F(PictureFilesTest, AstcFilesMustMatchTheirHeader) {
    Bytes file(16 + 16 * 4);  // an ASTC file with a header and 2 x 2 blocks
    file[4] = 6;
    file[7] = 12;
    file[10] = 7;
    Strong<Texture> picture;
    EXPECT_TRUE(TextureUtils::LoadASTC("rose", file, picture));
    EXPECT_EQ(picture->name(), "rose_12x7_Astc6x6");
    file.pop_back();
    EXPECT_FALSE(TextureUtils::LoadASTC("rose", file, picture));
    file.push_back(0);
    file[4] = 7;
    EXPECT_FALSE(TextureUtils::LoadASTC("rose", file, picture));
    EXPECT_FALSE(picture);
}

}  // namespace
}  // namespace client
