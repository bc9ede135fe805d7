#include "ui/themes/ThemesDataController.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/FailureReports.h"
#include "engine/base/Format.h"

#include <cstdint>
#include <cstring>
#include <string>

namespace ui {

namespace {

void Report(const engine::Path& source, std::string_view reason, const std::string& message) {
    constexpr core::FailureReports failures("themes", "1.3.0", 128);
    failures.Report(source.string(), reason, {}, message, {{"module_ver", "1.3.0"}});
}

engine::Result<std::int32_t> ThemeFromBytes(std::string_view bytes) {
    std::int32_t theme = 0;  // little-endian, as every device of the game is
    if (bytes.size() < sizeof(theme)) {
        return engine::Format("bytes array is too small. len: {0}", bytes.size());
    }
    std::memcpy(&theme, bytes.data(), sizeof(theme));
    if (theme < 0) return engine::Format("from bytes have wrong value: {0}", theme);
    return theme;
}

}  // namespace

ThemesDataController::ThemesDataController()
    : _fileSavePath(core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.themes" / "themes") {}

void ThemesDataController::Load() {
    if (!engine::Files().Exists(_fileSavePath)) return;
    const auto bytes = engine::Files().Read(_fileSavePath);
    if (!bytes) {
        Report(_fileSavePath.parent_path(), "read_exception", "Load: read exception" + bytes.Fault());
        return;
    }
    const auto theme = ThemeFromBytes(*bytes);
    if (!theme) {
        Report(_fileSavePath.parent_path(),
            "converting_exception",
            "Load: parse from bytes error:" + theme.Fault());
        return;
    }
    _currentThemeId = *theme;
}

void ThemesDataController::Save() const {
    const std::int32_t theme = _currentThemeId;
    std::string bytes(sizeof(theme), '\0');
    std::memcpy(bytes.data(), &theme, sizeof(theme));
    if (const auto saved = engine::Files().Write(_fileSavePath, bytes); !saved) {
        Report(_fileSavePath, "write_exception", "Save: WriteAllBytes exception" + saved.Fault());
    }
}

}  // namespace ui
