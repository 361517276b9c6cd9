#include "engine/render/Texture.h"

#include "engine/core/Attempt.h"
#include "engine/core/MainThread.h"
#include "engine/jobs/ParallelFor.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/render/Astc.h"

namespace engine {

int Texture::sizeLimit = 0;
uint64_t Texture::changes = 1;
static Texture::Detail detailNow;

// The textures that are on the device, but no longer in memory.
static std::unordered_set<Texture*>& onDeviceOnly() {
    static auto* textures = new std::unordered_set<Texture*>;
    return *textures;
}

Texture::Texture(int width, int height, PixelFormat format, bool mipmaps) {
    if (width <= 0 || height <= 0) throw BadArgument(fmt::format("a texture can't have {} x {} pixels", width, height));
    form_.width = width;
    form_.height = height;
    form_.format = format;
    form_.mipmaps = mipmaps;
}

Texture::~Texture() {
    Free();
}

void Texture::Dispose() {
    Free();
    Asset::Dispose();
}

void Texture::Free() {
    onDeviceOnly().erase(this);
    if (gpu_.id()) Device::current()->FreeTexture(gpu_.id());
    gpu_.Set(0);
    ++changes;
}

// Halves the image until neither side is longer than `limit`.
static void Fit(Image& image, int limit) {
    int halvings = 0;
    while (std::max(image.width, image.height) >> halvings > limit) ++halvings;
    if (halvings) image = image.Halved(halvings);
}

Strong<Texture> Texture::From(const Image& image, bool mipmaps) {
    Image fitting = image;
    if (sizeLimit > 0) Fit(fitting, sizeLimit);
    Strong<Texture> texture = MakeAsset<Texture>(fitting.width, fitting.height, PixelFormat::Rgba8, mipmaps);
    texture->pixels_ = std::move(fitting.pixels);
    return texture;
}

Strong<Texture> Texture::From(Image image, std::vector<uint8_t> file, FileReader readAgain) {
    if (sizeLimit > 0 && !image.pixels.empty()) Fit(image, sizeLimit);
    image.AddMipmaps();
    Strong<Texture> texture = MakeAsset<Texture>(image.width, image.height, PixelFormat::Rgba8, true);
    texture->pixels_ = std::move(image.pixels);
    if (texture->pixels_.empty()) texture->file_ = std::move(file);
    texture->readAgain_ = std::move(readAgain);
    constexpr int large = 512 * 512;
    if (image.width * image.height > large)
        MainThread::Spread([self = Ref<Texture>(texture.get())] {
            if (self) self->gpu();
        });
    return texture;
}

Strong<Texture> Texture::From(PixelFormat format, int width, int height, std::vector<uint8_t> pixels) {
    Strong<Texture> texture = MakeAsset<Texture>(width, height, format, format == PixelFormat::Rgba8);
    if (pixels.size() < BytesOf(format, width, height))
        throw FormatError(fmt::format("{} bytes are too few for a texture of {} x {}", pixels.size(), width, height));
    texture->pixels_ = std::move(pixels);
    return texture;
}

static Texture& Lasting(const char* name, const Image& image) {
    Strong<Texture> texture = Texture::From(image, false);
    texture->SetName(name);
    texture->SetFilter(TextureFilter::Point);
    return KeepForever(texture);
}

Texture& Texture::white() {
    static Texture& texture = Lasting("white", {4, 4, Color::white});
    return texture;
}
Texture& Texture::black() {
    static Texture& texture = Lasting("black", {4, 4, Color::black});
    return texture;
}
Texture& Texture::gray() {
    static Texture& texture = Lasting("gray", {4, 4, Color::gray});
    return texture;
}
Texture& Texture::flatNormal() {
    static Texture& texture = Lasting("normal", {4, 4, Color{0.5f, 0.5f, 1, 1}});
    return texture;
}

Texture& Texture::broken() {
    static Texture& texture = [&]() -> Texture& {
        Image checks(8, 8, Color::magenta);
        for (int i = 0; i < 64; ++i)
            if ((i / 8 / 4 + i % 8 / 4) % 2) checks.Set(i % 8, i / 8, Color::black);
        return Lasting("broken", checks);
    }();
    return texture;
}

Texture& Texture::Plain(std::string_view name) {
    static Texture& clear = Lasting("clear", {4, 4});
    return name == "black"    ? black()
           : name == "gray"   ? gray()
           : name == "normal" ? flatNormal()
           : name == "clear"  ? clear
                              : white();
}

void Texture::SetSampling(const TextureSampling& sampling) {
    if (sampling_ == sampling) return;
    sampling_ = sampling;
    if (gpu_.id()) SendSampling();
}
void Texture::SetDetail(const Detail& detail) {
    if (std::exchange(detailNow, detail) != detail) ++changes;  // makes all materials ask for their textures again
}
void Texture::KeepSize() {
    if (!std::exchange(keepsSize_, true) && gpu_.id()) SendSampling();
}
void Texture::SendSampling() {
    detailSeen_ = detailNow;
    TextureSampling sampling = sampling_;
    if (!detailNow.anisotropic || sampling.filter == TextureFilter::Point) sampling.anisotropy = 1;
    if (!keepsSize_) sampling.halvings = std::max(0, detailNow.halvings - leftOut_);
    Device::current()->SetSampling(gpu_.id(), sampling);
    if (isOutdated()) Renew();
}
void Texture::SetWrap(TextureWrap wrap) {
    TextureSampling sampling = sampling_;
    sampling.wrapU = sampling.wrapV = wrap;
    SetSampling(sampling);
}
void Texture::SetFilter(TextureFilter filter) {
    TextureSampling sampling = sampling_;
    sampling.filter = filter;
    SetSampling(sampling);
}

void Texture::Write(const PixelRect& part, std::span<const uint8_t> pixels) {
    if (part.x < 0 || part.y < 0 || part.x + part.width > width() || part.y + part.height > height() ||
        pixels.size() < BytesOf(format(), part.width, part.height))
        throw OutOfRange(
            fmt::format("\"{}\": {} x {} pixels don't fit at {}, {}", name(), part.width, part.height, part.x, part.y));
    if (readAgain_) Free();  // the device may have it compressed, or in a smaller size
    if (readable_ || !gpu_.id()) {
        Unpack();
        pixels_.resize(BytesOf(format(), width(), height()));
        if (AstcBlockSize(format())) {
            if (part != PixelRect{0, 0, width(), height()})
                throw InvalidOperation("a compressed texture can only be written as a whole");
            std::copy_n(pixels.begin(), pixels_.size(), pixels_.begin());
        } else {
            size_t row = BytesOf(format(), part.width, 1), stride = BytesOf(format(), width(), 1);
            for (int y = 0; y < part.height; ++y)
                std::copy_n(pixels.begin() + ptrdiff_t(size_t(y) * row), row,
                            pixels_.begin() + ptrdiff_t(size_t(part.y + y) * stride + BytesOf(format(), part.x, 1)));
        }
    }
    file_.clear();
    readAgain_ = nullptr;
    if (!gpu_.id()) return;
    Device::current()->WriteTexture(gpu_.id(), part, pixels);
    if (form_.mipmaps) Device::current()->RefreshMipmaps(gpu_.id());
}

// Returns the pixels of a file, with mipmaps.
static std::vector<uint8_t> Decode(std::span<const uint8_t> file, const TextureForm& form, const std::string& name) {
    Image image = DecodeImage(file, name);
    Fit(image, std::max(form.width, form.height));
    image.AddMipmaps();
    return std::move(image.pixels);
}

void Texture::Fetch() const {
    if (!pixels_.empty() || !file_.empty() || !readAgain_) return;
    if (Attempt(fmt::format("reading \"{}\" again", name()), [&] { file_ = readAgain_(); })) return;
    // An update may have replaced the file. Trying again in each frame would take long.
    readAgain_ = nullptr;
    pixels_ = Image(width(), height(), Color::magenta).pixels;
}

void Texture::Unpack() const {
    Fetch();
    if (pixels_.empty() && !file_.empty()) pixels_ = Decode(file_, form_, name());
}

Image Texture::Read() const {
    Unpack();
    if (pixels_.empty() || format() != PixelFormat::Rgba8)
        throw InvalidOperation(fmt::format("the pixels of \"{}\" can't be read", name()));
    Image image(width(), height());
    std::copy_n(pixels_.begin(), image.pixels.size(), image.pixels.begin());  // without the mipmaps
    return image;
}

std::optional<Color> Texture::Texel(Vec2 place) const {
    Unpack();
    if (pixels_.empty() || format() != PixelFormat::Rgba8) return {};
    const auto nearest = [](float share, int size) {
        // NaN results in 0, too, since the comparison is then false.
        return share > 0 ? size_t(std::min(share, 1.0f) * float(size - 1) + 0.5f) : 0;
    };
    const uint8_t* texel = &pixels_[(nearest(place.y, height()) * size_t(width()) + nearest(place.x, width())) * 4];
    return Color{float(texel[0]), float(texel[1]), float(texel[2]), float(texel[3])} * (1 / 255.0f);
}

// Uploads all textures of a lost device to the new one. The next frames need most of them, so their files are read at once,
// on several threads.
void Texture::Recover() {
    const std::vector<Texture*> lost(onDeviceOnly().begin(), onDeviceOnly().end());
    const auto read = [&](size_t i, size_t) {
        lost[i]->Fetch();
        if (!AstcPicture::Read(lost[i]->file_)) lost[i]->Unpack();
    };
    ParallelFor(lost.size(), 1, read, [&](size_t i, size_t) { lost[i]->gpu(); });
}

GpuId Texture::gpu() {
    if (GpuId id = gpu_.id()) {
        if (detailSeen_ != detailNow) SendSampling();
        return id;
    }
    Device* device = Device::current();
    if (!device || !alive()) return 0;
    static uint32_t generation = 0;
    if (std::exchange(generation, Device::generation()) != Device::generation()) {
        Recover();
        return gpu();
    }
    GpuId id = Make(*device);
    if (!id) return broken().gpu();
    gpu_.Set(id);
    ++changes;
    SendSampling();
    return id;
}

// Returns how many of the largest sizes aren't drawn at this quality level. They aren't uploaded if the file can provide
// them later.
int Texture::Unseen() const {
    return keepsSize_ || !readAgain_ ? 0 : HalvingsOf(form_, detailNow.halvings);
}

GpuId Texture::Make(Device& device) {
    TextureForm form = form_;
    std::span<const uint8_t> content;
    Fetch();
    if (const auto packed = AstcPicture::Read(file_); packed && device.Supports(packed->form.format, false)) {
        form = packed->form;
        content = packed->blocks;
    } else {
        Unpack();
        content = pixels_;
    }
    leftOut_ = Unseen();
    for (int i = 0; i < leftOut_; ++i, form = form.Halved())
        content = content.subspan(BytesOf(form.format, form.width, form.height));
    const GpuId id = MakeReadableTexture(device, form, content);
    if (!readable_ || readAgain_) std::vector<uint8_t>().swap(pixels_);
    std::vector<uint8_t>().swap(file_);
    if (readAgain_) onDeviceOnly().insert(this);
    return id;
}

// ---- uploading other sizes after a change of the quality level

// Textures are drawn as they are until a worker has read and decoded their file. Only a few are read at once: all together
// would take as much memory as the device has of them.
static std::deque<Ref<Texture>> outdated;
static int beingRead = 0;

void Texture::Renew() {
    outdated.emplace_back(this);
    RenewNext();
}

void Texture::RenewNext() {
    constexpr int mostAtOnce = 4;
    while (beingRead < mostAtOnce && !outdated.empty()) {
        const Ref<Texture> self = outdated.front();
        outdated.pop_front();
        if (!self || !self->isOutdated()) continue;
        ++beingRead;
        ThreadPool::Shared().Start(
            [self, read = self->readAgain_, form = self->form_, name = self->name()](const Job&) {
                const auto content = std::make_shared<std::vector<uint8_t>>();
                Attempt(name, [&] {
                    *content = read();
                    if (!AstcPicture::Read(*content)) *content = Decode(*content, form, name);
                });
                MainThread::Post([=] {
                    MainThread::Spread([=] {
                        --beingRead;
                        RenewNext();
                        if (content->empty() || !self || !self->isOutdated()) return;
                        (AstcPicture::Read(*content) ? self->file_ : self->pixels_) = std::move(*content);
                        self->Free();
                        self->gpu();
                    });
                });
            });
    }
}

}  // namespace engine
