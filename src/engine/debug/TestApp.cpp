#include "engine/debug/TestApp.h"

#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/base/Services.h"
#include "engine/data/Paths.h"
#include "engine/debug/Screenshot.h"

#include <stdlib.h>

#include <stdexcept>

namespace engine {

namespace {

std::string NewFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "fletchwork_XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("can't make a folder for the test");
    return name;
}

}  // namespace

TestApp::TestApp() : TestApp(Options{}) {}

TestApp::TestApp(const Options& options)
    : _data(options.Data.empty() ? NewFolder() : options.Data), _isOwnData(options.Data.empty()),
      _time(std::make_shared<ManualTime>()) {
    Clock().SetSource(_time);
    Random().Seed(options.Seed);
    Paths().UseData(_data);
    Services::Current().Add(std::make_unique<DesktopDevice>(
        DesktopDevice::Options{options.Device, options.IsLandscape, {options.Language}}));
    StartEngine();
}

TestApp::~TestApp() {
    if (_isOwnData) {
        _app.AtEnd([data = _data] { (void)Files().Remove(data); });
    }
}

void TestApp::Shot(const std::string& file) {
    if (const auto saved = SaveScreenshot(file); !saved) throw std::runtime_error(saved.Fault());
}

}  // namespace engine
