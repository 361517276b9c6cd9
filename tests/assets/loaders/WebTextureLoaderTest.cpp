/*
 * Checks where a picture is taken from, which request gets a callback and what is refused. The
 * fixture stands in for the web with a folder reached by file URLs, while local pictures lie in
 * the user folder. Tests start loads, run frames until the loader is idle, and then compare the
 * recorded widths, which tell the pictures apart.
 */
#include "client/assets/loaders/WebTextureLoader.h"

#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct WebTextureLoaderTest : testing::Test {
    AssetWorld world;
    WebTextureLoader loader;
    std::vector<int> widths;

    void SetUp() override {
        Picture("web/far.png", 8);
        Picture("user/near.png", 16);
        GamePath::streamingAssetsUrl = "file://" + (world.folder / "shipped").string();
        loader.downloadURL = "file://" + (world.folder / "web/").string();
    }
    void Picture(const std::string& name, int width) {
        std::vector<uint8_t> png = EncodePng(Image(width, 4, Color::white));
        WriteAtomically(world.folder / name, ByteView(png));
    }
    WebTextureLoader::Callback Note() {
        // Uses the texture without a null check, which fits because a failed load is logged and
        // doesn't call back.
        return [this](const Strong<Texture>& texture) { widths.push_back(texture->width()); };
    }
    void Finish() {
        ASSERT_TRUE(world.RunUntil([&] { return !loader.isLoading(); }));
    }
};

TEST_F(WebTextureLoaderTest, DownloadedPictureIsKeptForTheNextTime) {
    loader.loadFallbackType = LoadFallbackType::loadFromWeb;
    for (size_t i = 0; i < 2; ++i) {
        loader.LoadTexture(PathType::localFiles, "far.png", Note());
        EXPECT_EQ(widths.size(), i) << "must be decoded on a worker thread each time";
        Finish();
        // With the source gone, the second round can succeed only from the copy kept by the first.
        // Removing the missing file again does no harm.
        fs::remove(world.folder / "web/far.png");
    }
    EXPECT_THAT(widths, ElementsAre(8, 8));
}

TEST_F(WebTextureLoaderTest, OnlyTheLatestRequestCallsBack) {
    const std::string far = loader.downloadURL + "far.png";
    loader.LoadTexture(PathType::absoluteURL, far, [](auto&) { FAIL(); });
    loader.LoadTexture(PathType::localFiles, "near.png", [](auto&) { FAIL(); });
    loader.LoadTexture(PathType::absoluteURL, far, Note());
    // Asking for the picture that is already loading must leave the earlier callback in place,
    // unlike the two requests above, which were replaced.
    loader.LoadTexture(PathType::absoluteURL, far, [](auto&) { FAIL() << "the same picture is being loaded already"; });
    Finish();
    EXPECT_THAT(widths, ElementsAre(8));
    loader.LoadTexture(PathType::absoluteURL, far, [](auto&) { FAIL(); });
    // The request is still pending here, and the frames that follow would bring out a callback
    // that wasn't withdrawn.
    loader.Cancel();
    world.Frames(20);
}

TEST_F(WebTextureLoaderTest, FailedLoadsAreLoggedWithoutCallback) {
    loader.LoadTexture(PathType::localFiles, "gone.png", Note());
    loader.loadFallbackType = LoadFallbackType::loadFromWeb;
    // web/far.png exists, but the path leads out of the user folder and must be refused instead of
    // loaded.
    loader.LoadTexture(PathType::localFiles, "../web/far.png", Note());
    loader.LoadTexture(PathType::localFiles, "gone.png", Note());
    Finish();
    WriteAtomically(world.folder / "user/text.png", std::string_view("no picture"));
    loader.LoadTexture(PathType::localFiles, "text.png", Note());
    Finish();
    EXPECT_THAT(widths, testing::IsEmpty());
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("LoadTextureFromLocalPath path:"), HasSubstr("../web/far.png"),
                            HasSubstr("LoadTextureFromAbsoluteURL_Impl : "), HasSubstr("text.png")));
}

// A picture of a few KB that takes 16 MB when it is decoded.
TEST_F(WebTextureLoaderTest, OversizedWebPicturesAreRejected) {
    // That makes 2049 * 2048 = 4,196,352 pixels, which is 2,048 more than a square of 2048.
    const std::vector<uint8_t> bomb = EncodePng(Image(2049, 2048, Color::white));
    const std::vector<uint8_t> portrait = EncodePng(Image(256, 256, Color::white));
    sample::ContentServer server;
    server.Offer({"bomb.png", 1, 0, std::string(AsText(bomb))});
    server.Offer({"portrait.png", 1, 0, std::string(AsText(portrait))});
    loader.loadFallbackType = LoadFallbackType::loadFromWeb;
    loader.downloadURL = server.address() + "/files/1/";
    for (const char* name : {"bomb.png", "portrait.png"}) {
        loader.LoadTexture(PathType::localFiles, name, Note());
        Finish();
    }
    EXPECT_THAT(widths, ElementsAre(256));
    // The refused picture must not be stored either, or later requests would find it as a local
    // file.
    EXPECT_FALSE(fs::exists(world.folder / "user/bomb.png"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("2049 x 2048 pixels are too many")));
}

TEST_F(WebTextureLoaderTest, TextureSizeLimitCanBeIgnored) {
    // The limit is global and is set back to 0 below. It brings the 16 pixel wide picture down to
    // 8 unless the loader is told to keep the full size.
    Texture::sizeLimit = 8;
    for (bool fullSize : {false, true}) {
        loader.dontScaleTextureWithQualitySettings = fullSize;
        loader.LoadTexture(PathType::localFiles, "near.png", Note());
        Finish();
    }
    Texture::sizeLimit = 0;
    EXPECT_THAT(widths, ElementsAre(8, 16));
}

}  // namespace
}  // namespace client
