#include "engine/debug/TestApp.h"

#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <system_error>
#include <utility>

namespace engine {

namespace {

std::string NewFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "fletchwork_XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("can't make a folder for the test");
    return name;
}

}  // namespace

TestApp::Folder::Folder(std::string given) : Path(std::move(given)), IsOwn(Path.empty()) {
    if (IsOwn) Path = NewFolder();
}
TestApp::Folder::~Folder() {
    std::error_code ignored;
    if (IsOwn) std::filesystem::remove_all(Path, ignored);
}

TestApp::TestApp() : TestApp(Options{}) {}

TestApp::TestApp(const Options& options) : _data(options.Data), _time(std::make_shared<ManualTime>()) {
    Clock().SetSource(_time);
    Random().Seed(options.Seed);
    Paths().UseData(_data.Path);
    Singletons::Current().Add(std::make_unique<DesktopDevice>(
        DesktopDevice::Options{options.Device, options.IsLandscape, {options.Language}}));
    StartEngine();
}

void TestApp::Shot(const std::string& file) {
    if (const auto saved = SaveScreenshot(file); !saved) throw std::runtime_error(saved.Fault());
}

}  // namespace engine
