#pragma once

#include "engine/base/Clock.h"
#include "engine/debug/Player.h"
#include "engine/device/Device.h"
#include "engine/run/App.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

/// The whole engine for a test, without a window. It has its own clock, data folder and random numbers. Tests
/// should play through it as players do, and call other code directly only if that is pure logic.
class TestApp : public Player {
public:
    struct Options {
        std::string Device = "phone";
        bool IsLandscape = false;
        std::string Language = "en-US";
        std::uint64_t Seed = 1;
        std::string Data;  // a folder with saved data; if empty, a new folder is made and deleted at the end
    };
    TestApp();
    explicit TestApp(const Options& options);

    /// Saves the current picture as a PNG file.
    void Shot(const std::string& file);

    DesktopDevice& Device() { return engine::Device(); }
    ManualTime& Time() { return *_time; }
    const std::string& Data() const { return _data.Path; }

private:
    /// The data folder. Declared before the app, which uses the folder until its own end.
    struct Folder {
        std::string Path;
        bool IsOwn;
        explicit Folder(std::string given);
        ~Folder();
    };
    const Folder _data;
    App _app;
    std::shared_ptr<ManualTime> _time;
};

}  // namespace engine
