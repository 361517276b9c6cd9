#include "tools/packing/KnownClasses.h"

#include "engine/Engine.h"
#include "tests/engine/core/TestWorld.h"

namespace packing {
namespace {

using namespace engine;

// Otherwise the packer would refuse templates that the game accepts.
TEST(KnownClassesTest, ContainAllThatInstallingTheEngineRegisters) {
    KnowClasses();
    std::set<std::string> known;
    for (const Type& type : Type::All())
        if (type.isRegistered) known.insert(type.fullName);
    TestWorld world;
    std::unique_ptr<Device> device = Device::OffScreen(8, 8);
    InstallEngine(world, *device, AudioMixer::Output::Silence);
    for (const Type& type : Type::All())
        EXPECT_TRUE(!type.isRegistered || known.contains(type.fullName)) << type.fullName;
}

}  // namespace
}  // namespace packing
