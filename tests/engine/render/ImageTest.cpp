#include "engine/render/Image.h"

#include "engine/content/Bundle.h"
#include "engine/math/Random.h"
#include "engine/render/Astc.h"
#include "engine/render/PictureSize.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderKinds.h"
#include "tests/WaitUntil.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

TEST(ImageTest, PngRoundTripsAndTruncatedFilesThrow) {
    Image image(5, 3);
    for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = uint8_t(i * 37);
    Image back = DecodeImage(EncodePng(image));
    EXPECT_EQ(back.width, 5);
    EXPECT_EQ(back.pixels, image.pixels);
    std::vector<uint8_t> cut = EncodePng(image);
    cut.resize(cut.size() / 2);
    EXPECT_THROW(DecodeImage(cut, "cut.png"), FormatError);
    EXPECT_THROW(DecodeImage(std::vector<uint8_t>{0xFF, 0xD8, 0xFF, 1, 2, 3}, "cut.jpg"), FormatError);
    EXPECT_THROW(DecodeImage({}, "empty"), FormatError);
}

// The decoder fills the missing part with grey.
TEST(ImageTest, CutOffJpegIsReported) {
    TestWorld world;
    for (const char* file : {"small.jpg", "progressive.jpg"}) {
        Bytes jpeg = ReadFile(fs::path("fuzz/corpus/Image") / file);
        DecodeImage(jpeg, file);
        EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
        jpeg.resize(jpeg.size() - 20);
        DecodeImage(jpeg, file);
        EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(fmt::format("{}: the picture is cut off", file)));
    }
}

TEST(ImageTest, PictureSizeIsReadFromTheHeaderAlone) {
    std::vector<uint8_t> png = EncodePng(Image(5, 3));
    png.resize(60);
    EXPECT_EQ(ReadPictureSize(png).pixels(), 15);
    EXPECT_THROW(ReadPictureSize(std::span(png).first(20), "cut.png"), FormatError);
    const Bytes jpeg = ReadFile("fuzz/corpus/Image/small.jpg");
    const Image image = DecodeImage(jpeg);
    EXPECT_EQ(ReadPictureSize(jpeg).width, image.width);
    EXPECT_EQ(ReadPictureSize(jpeg).height, image.height);
}

// Each scan of a progressive JPEG takes as long to decode as a whole picture, though it may be only a few bytes long.
TEST(ImageTest, JpegWithTooManyScansIsRefused) {
    const std::string whole(AsText(ReadFile("fuzz/corpus/Image/progressive.jpg")));
    const size_t last = whole.rfind("\xFF\xDA"), end = whole.size() - 2;
    for (int more : {50, 200}) {
        std::string repeated = whole.substr(0, end);
        for (int i = 0; i < more; ++i) repeated += whole.substr(last, end - last);
        repeated += whole.substr(end);
        if (more == 50)
            EXPECT_EQ(DecodeImage(AsBytes(repeated)).width, 24);
        else
            EXPECT_THROW(DecodeImage(AsBytes(repeated), "long.jpg"), FormatError);
    }
}

TEST(ImageTest, SixteenBitPngDecodesLikeEightBit) {
    ScratchFolder folder;
    const std::string path = (folder / "grey.png").string();
    const std::string command = "ffmpeg -v error -f lavfi -i color=0x404040:s=4x4 -frames:v 1 -pix_fmt rgb48be " + path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    EXPECT_TRUE(Near(DecodeImage(ReadFile(path)).At(1, 1), Color(0.25f, 0.25f, 0.25f, 1), 0.02f));
}

TEST(ImageTest, InterlacedSixteenBitPngIsRefused) {
    ScratchFolder folder;
    const std::string path = (folder / "grey.png").string();
    const std::string command =
        "ffmpeg -v error -f lavfi -i testsrc=s=32x32 -frames:v 1 -flags +ildct -pix_fmt rgb48be " + path;
    ASSERT_EQ(std::system(command.c_str()), 0);
    EXPECT_THROW(DecodeImage(ReadFile(path)), FormatError) << "libpng would double every other row";
}

// Cameras store a photo as it was taken, and add how it has to be turned.
TEST(ImageTest, JpegIsTurnedAsItsCameraWants) {
    enum Corner { topLeft, topRight, bottomLeft, bottomRight };
    struct Case {
        char orientation;
        Corner first, endOfRow;  // where the first pixel of the file is seen, and the last one of its first row
    };
    const std::string file(AsText(ReadFile("fuzz/corpus/Image/small.jpg")));
    const auto at = [](const Image& image, Corner corner) {
        return image.At(corner % 2 ? image.width - 1 : 0, corner < bottomLeft ? image.height - 1 : 0);
    };
    const Image plain = DecodeImage(AsBytes(file));
    ASSERT_NE(plain.width, plain.height);
    ASSERT_NE(at(plain, topLeft), at(plain, topRight));
    for (const auto& [orientation, first, endOfRow] : {Case{1, topLeft, topRight},
                                                       {2, topRight, topLeft},
                                                       {3, bottomRight, bottomLeft},
                                                       {4, bottomLeft, bottomRight},
                                                       {5, topLeft, bottomLeft},
                                                       {6, topRight, bottomRight},
                                                       {7, bottomRight, topRight},
                                                       {8, bottomLeft, topLeft}}) {
        std::string exif(
            "\xFF\xE1\0\x22"
            "Exif\0\0MM\0\x2A\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0?\0\0\0\0\0\0",
            36);
        exif[exif.find('?')] = orientation;
        const std::string photo = file.substr(0, 2) + exif + file.substr(2);
        const Image image = DecodeImage(AsBytes(photo));
        EXPECT_EQ(at(image, first), at(plain, topLeft)) << int(orientation);
        EXPECT_EQ(at(image, endOfRow), at(plain, topRight)) << int(orientation);
        EXPECT_EQ(ReadPictureSize(AsBytes(photo)).width, image.width) << int(orientation);
        EXPECT_EQ(image.width == plain.width, orientation < 5);
    }
}

// The device's own decoder is the reference. Blocks of random bits reach every mode, invalid ones included.
TEST(ImageTest, AstcDecoderMatchesTheDevice) {
    Stage stage;
    if (!stage.device->Supports(PixelFormat::Astc4x4, false)) GTEST_SKIP() << "this device can't read ASTC itself";
    Random random(5);
    for (PixelFormat format : {PixelFormat::Astc4x4, PixelFormat::Astc5x5, PixelFormat::Astc6x6, PixelFormat::Astc8x8,
                               PixelFormat::Astc10x10, PixelFormat::Astc12x12}) {
        const int side = AstcBlockSize(format), size = side * 24;
        std::vector<uint8_t> blocks(BytesOf(format, size, size));
        for (uint8_t& byte : blocks) byte = uint8_t(random.Next() >> 40);
        // Blocks of a single colour that begin like this are mostly invalid, which some devices don't notice.
        for (size_t i = 0; i < blocks.size(); i += 16)
            if (blocks[i] == 0xFC) blocks[i] = 0;
        Strong<Texture> texture = Texture::From(format, size, size, blocks);
        texture->SetFilter(TextureFilter::Point);
        Strong<RenderTexture> shown = MakeAsset<RenderTexture>(size, size);
        Render::Blit(*texture, *shown);
        const Image theirs = shown->Read(), ours = DecodeAstc(blocks, size, size, side);
        int differing = 0;
        for (size_t i = 0; i < ours.pixels.size(); ++i) differing += std::abs(ours.pixels[i] - theirs.pixels[i]) > 1;
        EXPECT_EQ(differing, 0) << "blocks of " << side;
    }
}

TEST(ImageTest, TexturesAreHalvedDownToTheSizeLimit) {
    Image image(64, 32, Color::red);
    Texture::sizeLimit = 16;
    Strong<Texture> limited = Texture::From(image);
    Strong<Texture> raw = Texture::From(PixelFormat::Rgba8, 64, 32, image.pixels);
    Texture::sizeLimit = 0;
    EXPECT_EQ(limited->width(), 16);
    EXPECT_EQ(limited->height(), 8);
    EXPECT_EQ(raw->width(), 64) << "the limit doesn't apply to raw pixels";
    EXPECT_EQ(limited->Read().At(3, 3), Color::red);
    EXPECT_TRUE(raw->Texel({1, 1}));
    EXPECT_TRUE(raw->Texel({NAN, kInfinity})) << "invalid coordinates, as of a particle that is nowhere, do no harm";
}

TEST(ImageTest, TextureOfAFileIsDrawnByEachNewDevice) {
    Stage stage;
    Image picture(8, 4, Color::red);  // with a green upper half
    for (int i = 16; i < 32; ++i) picture.Set(i % 8, i / 8, Color::green);
    Texture::sizeLimit = 4;
    const Strong<Texture> texture = Texture::From(picture, {}, [&] { return EncodePng(picture); });
    Texture::sizeLimit = 0;
    texture->SetFilter(TextureFilter::Point);
    const auto draw = [&] {
        stage.device = nullptr;
        stage.device = Device::OffScreen(160, 120);
        const Strong<RenderTexture> shown = MakeAsset<RenderTexture>(4, 2);
        Render::Blit(*texture, *shown);
        return shown->Read();
    };
    for (int devices = 0; devices < 2; ++devices) {
        EXPECT_TRUE(Near(draw().At(1, 1), Color::green));
        EXPECT_EQ(texture->Read().width, 4);
    }
    draw();
    texture->Write({0, 0, 1, 1}, std::vector<uint8_t>{0, 0, 255, 255});
    for (int devices = 0; devices < 2; ++devices) {
        const Image changed = draw();
        EXPECT_TRUE(Near(changed.At(0, 0), Color::blue)) << "the texture differs from its file now";
        EXPECT_TRUE(Near(changed.At(1, 1), Color::green));
    }
}

struct FormDevice : NullDevice {
    TextureForm last;         // of the textures that were made
    std::map<int, int> made;  // how many of each width
    GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) override {
        last = form;
        ++made[form.width];
        return NullDevice::MakeTexture(form, pixels);
    }
};

Strong<Texture> LoadTexture(const Bytes& bytes) {
    AssetFile file{.name = "flag", .kind = "texture", .bytes = bytes, .readAgain = [bytes] { return bytes; }};
    const AssetKind& kind = *AssetKinds::Find("texture");
    kind.prepare(file);
    return dynamic_cast<Texture*>(kind.make(file).get());
}

// Uploads the texture to a device that is lost right afterwards.
void UploadOnce(Texture& texture) {
    FormDevice device;
    texture.gpu();
}

// Releases for phones contain such pictures.
TEST(ImageTest, CompressedPictureStaysCompressedOnPhonesAndIsDrawnLikeAnyOther) {
    Stage stage;
    Image picture(64, 32, Color::red);  // with a green upper half, and black and white stripes to the right
    for (int i = 0; i < 64 * 32; ++i)
        if (i % 64 >= 32)
            picture.Set(i % 64, i / 64, i % 2 ? Color::black : Color::white);
        else if (i / 64 >= 16)
            picture.Set(i % 64, i / 64, Color::green);
    const bool canDrawAstc = stage.device->Supports(AstcPicture::format, false);
    for (const auto& [format, drawsAstc] :
         {std::pair(AstcPicture::format, canDrawAstc), {AstcPicture::fine, canDrawAstc}, {AstcPicture::fine, false}}) {
        const Bytes packed = AstcPicture::Encode(picture, format);
        EXPECT_THROW(DecodeImage(std::span(packed).first(packed.size() - 1)), FormatError);
        AddRenderKinds(drawsAstc);
        const Strong<Texture> texture = LoadTexture(packed);
        {
            FormDevice phone;
            texture->gpu();
            EXPECT_EQ(phone.last.format, drawsAstc ? format : PixelFormat::Rgba8);
        }
        const auto draw = [&](int width, int height) {
            const Strong<RenderTexture> shown = MakeAsset<RenderTexture>(width, height);
            Render::Blit(*texture, *shown);
            return shown->Read();
        };
        const Image whole = draw(64, 32), small = draw(8, 4);
        EXPECT_TRUE(Near(whole.At(8, 8), Color::red));
        EXPECT_TRUE(Near(whole.At(8, 24), Color::green));
        EXPECT_TRUE(Near(whole.At(41, 8), Color::black, 0.05f));
        EXPECT_TRUE(Near(small.At(1, 3), Color::green));
        EXPECT_TRUE(Near(small.At(6, 1), {0.5f, 0.5f, 0.5f, 1}, 0.05f)) << "mipmaps blend the stripes";
        EXPECT_TRUE(Near(*texture->Texel({0, 1}), Color::green));
        texture->Write({0, 0, 1, 1}, std::vector<uint8_t>{0, 0, 255, 255});
        EXPECT_TRUE(Near(draw(64, 32).At(0, 0), Color::blue));
    }
}

TEST(ImageTest, DeviceOnlyGetsTheSizesThatTheQualityLevelDraws) {
    FormDevice device;
    TestWorld world;
    InstallRender(world, device);
    const Image picture(256, 128, Color::red);
    const int before = Quality::current().textureLimit;
    for (const Bytes& file : {EncodePng(picture), AstcPicture::Encode(picture)}) {
        const Strong<Texture> texture = LoadTexture(file);
        const auto gets = [&](int width) {
            return WaitUntil([&] { return device.last.width == width; },
                             [&] {
                                 world.Frame(0);
                                 texture->gpu();
                             });
        };
        for (const int limit : {1, 0, 2}) {
            Quality::current().textureLimit = limit;
            EXPECT_TRUE(gets(256 >> limit)) << limit;
        }
        EXPECT_EQ(texture->width(), 256);
        EXPECT_EQ(texture->Read().At(255, 127), Color::red);
        texture->KeepSize();
        EXPECT_TRUE(gets(256)) << "as a sprite";
    }
    Quality::current().textureLimit = before;
}

// The player may choose a better quality during play.
TEST(ImageTest, TexturesGetTheirLargerSizesOneAfterTheOther) {
    constexpr int count = 12;
    FormDevice device;
    TestWorld world;
    InstallRender(world, device);
    const int limit = std::exchange(Quality::current().textureLimit, 1);
    world.Frame(0);
    std::atomic<int> read = 0;
    std::vector<Strong<Texture>> textures;
    for (int i = 0; i < count; ++i)
        textures.push_back(Texture::From(Image(64, 64, Color::red), {}, [&] {
            ++read;
            return EncodePng(Image(64, 64, Color::red));
        }));
    const auto draw = [&] {
        world.Frame(0);
        for (const Strong<Texture>& texture : textures) texture->gpu();
    };
    draw();
    device.made.clear();
    Quality::current().textureLimit = limit;
    int most = 0, mostInMemory = 0;
    EXPECT_TRUE(WaitUntil([&] { return device.made[64] == count; },
                          [&] {
                              const int before = device.made[64];
                              draw();
                              most = std::max(most, device.made[64] - before);
                              mostInMemory = std::max(mostInMemory, read - device.made[64]);
                          }));
    EXPECT_EQ(most, 1);
    EXPECT_LT(mostInMemory, count / 2);
}

TEST(ImageTest, LargeTexturesAreUploadedOneAfterTheOtherBeforeTheyAreDrawn) {
    NullDevice device;
    TestWorld world;
    InstallRender(world, device);
    const std::string picture(AsText(EncodePng(Image(1024, 512, Color::red))));
    Bundle* bundle = Bundle::Open(PackBundle("a.ab", {{"a", "texture", picture}, {"b", "texture", picture}}), "a.ab");
    world.Frame(0);
    const int others = device.alive;
    const auto requests = bundle->LoadAllAsync(typeid(Texture));
    const auto again = bundle->LoadAsync("b", typeid(Texture));
    int most = 0;
    EXPECT_TRUE(WaitUntil([&] { return requests[0]->isDone() && requests[1]->isDone(); },
                          [&] {
                              const int before = device.alive;
                              world.Frame(0);
                              most = std::max(most, device.alive - before);
                              EXPECT_EQ(again->isDone(), requests[1]->isDone()) << "both wait for the upload";
                          }));
    EXPECT_EQ(most, 1);
    EXPECT_EQ(device.alive, others + 2);
    bundle->Unload(UnloadAssets::Yes);
    EXPECT_EQ(device.alive, others);
}

// A map may have hundreds of textures that nobody sees yet.
TEST(ImageTest, RequestedTextureIsUploadedBeforeThoseOfAMap) {
    NullDevice device;
    TestWorld world;
    InstallRender(world, device);
    const std::string picture(AsText(EncodePng(Image(1024, 512, Color::red))));
    std::vector<PackedItem> files{{"window", "texture", picture}};
    for (int i = 0; i < 30; ++i) files.push_back({fmt::format("map{}", i), "texture", picture});
    Bundle* bundle = Bundle::Open(PackBundle("a.ab", files), "a.ab");
    const auto window = bundle->LoadAsync("window", typeid(Texture));
    for (int i = 0; i < 30; ++i) bundle->Load(fmt::format("map{}", i), typeid(Texture));
    int frames = 0;
    EXPECT_TRUE(WaitUntil([&] { return window->isDone(); }, [&] { world.Frame(0), ++frames; }));
    EXPECT_LT(frames, 15);
    bundle->Unload(UnloadAssets::Yes);
}

TEST(ImageTest, WindowsTextureIsReadBeforeThoseOfAMapEvenIfTheMapHasAskedForIt) {
    constexpr int forMap = 6, forWindow = 2, count = 100;
    TestWorld world;
    AddRenderKinds();
    const std::string picture(AsText(EncodePng(Image(1024, 512, Color::red))));
    std::vector<PackedItem> files;
    for (int i = 0; i < count; ++i) files.push_back({fmt::format("{}", i), "texture", picture});
    for (const char* source : {"map.ab", "window.ab"}) {
        Bundle* map = Bundle::Open(PackBundle("map.ab", files), "map.ab");
        Bundle* window = Bundle::Open(PackBundle("window.ab", {files.back()}), "window.ab");
        const auto others = map->LoadAllAsync(typeid(Texture), forMap);
        const auto wanted = Bundle::Find(source)->LoadAsync(files.back().name, typeid(Texture), forWindow);
        EXPECT_TRUE(WaitUntil([&] { return wanted->asset(); }, [&] { world.Frame(0); }));
        EXPECT_LT(std::ranges::count_if(others, [](auto& each) { return each->asset(); }), count / 2) << source;
        EXPECT_TRUE(WaitUntil([&] { return std::ranges::all_of(others, [](auto& each) { return each->isDone(); }); },
                              [&] { world.Frame(0); }));
        for (Bundle* each : {map, window}) each->Unload(UnloadAssets::Yes);
    }
}

// A phone may discard all textures while it shows another program. By then, an update may have replaced the bundle.
TEST(ImageTest, TextureOfAClosedAndReplacedBundleIsDrawnByTheNextDevice) {
    TestWorld world;
    AddRenderKinds();
    ScratchFolder folder;
    const auto pack = [&](const Color& color) {
        const std::string picture(AsText(EncodePng(Image(4, 2, color))));
        WriteAtomically(folder / "a.ab", PackBundle("a.ab", {{"flag", "texture", picture}}));
    };
    pack(Color::red);
    Bundle* bundle = Bundle::Open(folder / "a.ab");
    const Strong<Texture> flag = bundle->Load<Texture>("flag");
    UploadOnce(*flag);
    bundle->Unload(UnloadAssets::No);
    pack(Color::blue);
    EXPECT_EQ(flag->Read().At(1, 1), Color::red);
}

// Otherwise, the first frames after the game's return would each wait for some files.
TEST(ImageTest, NewDeviceGetsAllTexturesOfALostOneAtOnce) {
    constexpr int count = 8, width = 11;  // no other test leaves textures of this width
    TestWorld world;
    std::vector<Strong<Texture>> textures;
    for (int i = 0; i < count; ++i)
        textures.push_back(Texture::From(Image(width, 2), {}, [] { return EncodePng(Image(width, 2, Color::red)); }));
    {
        FormDevice device;
        for (const Strong<Texture>& texture : textures) texture->gpu();
    }
    textures.pop_back();
    FormDevice next;
    textures[0]->gpu();
    EXPECT_EQ(next.made[width], count - 1);
    for (const Strong<Texture>& texture : textures) texture->gpu();
    EXPECT_EQ(next.made[width], count - 1);
}

TEST(ImageTest, PictureWhoseFileIsGoneIsReportedOnce) {
    TestWorld world;
    bool isGone = false;
    const Strong<Texture> flag = Texture::From(Image(4, 2, Color::red), {}, [&] {
        return isGone ? throw FileNotFound("a.ab is gone") : EncodePng(Image(4, 2, Color::red));
    });
    UploadOnce(*flag);
    isGone = true;
    FormDevice next;
    for (int i = 0; i < 3; ++i) flag->gpu();
    EXPECT_EQ(next.last.width, 4);
    EXPECT_EQ(flag->Read().At(1, 1), Color::magenta);
    world.Frame(0);  // another thread may have read the file, whose messages are only reported now
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("a.ab is gone")));
}

TEST(ImageTest, TemporaryTexturesAreReusedOnceReleased) {
    Strong<RenderTexture> first = RenderTexture::Temporary(33, 17);
    RenderTexture* address = first.get();
    EXPECT_NE(RenderTexture::Temporary(33, 17).get(), address) << "a texture in use isn't handed out again";
    first = nullptr;
    Strong<RenderTexture> again = RenderTexture::Temporary(33, 17);
    EXPECT_EQ(again.get(), address);
    EXPECT_EQ(again->formatName(), "Rgba8");
}

TEST(ImageTest, EveryFormatWorksAsARenderTarget) {
    Stage stage;
    for (PixelFormat format : {PixelFormat::Rgb565, PixelFormat::Argb4444, PixelFormat::Rgba8, PixelFormat::RgbaHalf}) {
        Strong<RenderTexture> texture = MakeAsset<RenderTexture>(8, 8, 24, format);
        stage.eye->backgroundColor = {1, 0.5f, 0, 1};
        stage.eye->SetTargetTexture(texture.get());
        stage.Frame();
        EXPECT_TRUE(Near(texture->Read().At(4, 4), {1, 0.5f, 0, 1}, 0.04f)) << texture->formatName();
    }
}

TEST(ImageTest, DepthTextureHoldsTheDistance) {
    Stage stage;
    Strong<RenderTexture> depth = MakeAsset<RenderTexture>(16, 16, 24, PixelFormat::Depth),
                          shown = MakeAsset<RenderTexture>(16, 16);
    stage.eye->orthographic = true;
    stage.eye->orthographicSize = 1;
    stage.eye->nearPlane = 0;
    stage.eye->farPlane = 10;
    stage.eye->SetTargetTexture(depth.get());
    stage.Show(Mesh::quad(), stage.Plain(Color::white), {0, 0, 4});
    stage.Frame();
    Render::Blit(*depth, *shown);
    EXPECT_NEAR(shown->Read().At(8, 8).r, 0.4f, 0.01f);
    EXPECT_NEAR(shown->Read().At(1, 1).r, 1, 0.01f);
}

}  // namespace
}  // namespace engine
