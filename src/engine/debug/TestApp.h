#pragma once

#include "engine/base/Clock.h"
#include "engine/debug/Player.h"
#include "engine/device/Device.h"
#include "engine/run/App.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

/// The whole engine for a test: its own clock, data folder and chance, and no window.
/// Play through it as a player does; call code directly only for pure logic.
class TestApp : public Player {
public:
    struct Options {
        std::string Device = "phone";
        bool IsLandscape = false;
        std::string Language = "en-US";
        std::uint64_t Seed = 1;
        std::string Data;  // a folder to go on with; none: an empty one that is removed afterwards
    };
    TestApp();
    explicit TestApp(const Options& options);

    /// Draws this moment into a PNG file.
    void Shot(const std::string& file);

    DesktopDevice& Device() { return engine::Device(); }
    ManualTime& Time() { return *_time; }
    const std::string& Data() const { return _data.Path; }

private:
    /// The app writes there until it is gone, so it stands first.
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
