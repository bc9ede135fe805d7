#include "ui/themes/ThemesDataController.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/FailureReports.h"
#include "core/data/IDataProvider.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <cstring>
#include <string>

namespace ui {

namespace {

constexpr std::string_view OlderKey = "ThemeManager.Data";

void Report(std::string_view source,
    std::string_view reason,
    const std::string& message,
    std::string_view subject = {}) {
    constexpr core::FailureReports failures("themes", "1.3.0", 128);
    failures.Report(source, reason, subject, message, {{"module_ver", "1.3.0"}});
}

engine::Result<std::int32_t> ThemeFromBytes(std::string_view bytes) {
    std::int32_t theme = 0;  // little-endian, like every device that runs the game
    if (bytes.size() < sizeof(theme)) {
        return engine::Format("bytes array is too small. len: {0}", bytes.size());
    }
    std::memcpy(&theme, bytes.data(), sizeof(theme));
    if (theme < 0) return engine::Format("from bytes have wrong value: {0}", theme);
    return theme;
}

/// Reads the number of the theme from a text that older versions of the game have saved:
/// {"ThemeName":"evening","CurrentTheme":1,"IsLocked":false}
engine::Result<std::int32_t> ThemeFromOlderRecord(const std::string& text) {
    const auto record = engine::Json::Parse(text);
    if (!record) return engine::Fail(record.Fault());
    const std::int64_t theme = (*record)["CurrentTheme"].Whole(-1);
    if (theme < 0 || !std::in_range<std::int32_t>(theme)) return "no theme in " + text;
    return static_cast<std::int32_t>(theme);
}

}  // namespace

ThemesDataController::ThemesDataController()
    : _fileSavePath(core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.themes" / "themes") {}

void ThemesDataController::TryMigrate(const core::IDataProvider& older) {
    const std::string record = older.GetValue(OlderKey, std::string());
    if (record.empty()) return;
    const auto theme = ThemeFromOlderRecord(record);
    if (!theme) {
        Report("StoredPrefsDataProvider", "converting_exception", "Migrate:" + theme.Fault(), OlderKey);
        return;
    }
    _currentThemeId = *theme;
    Save();
}

void ThemesDataController::Load(const core::IDataProvider* older) {
    if (!engine::Files().Exists(_fileSavePath)) {
        if (older) TryMigrate(*older);
        return;
    }
    const auto bytes = engine::Files().Read(_fileSavePath);
    if (!bytes) {
        Report(
            _fileSavePath.parent_path().string(), "read_exception", "Load: read exception" + bytes.Fault());
        return;
    }
    const auto theme = ThemeFromBytes(*bytes);
    if (!theme) {
        Report(_fileSavePath.parent_path().string(),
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
        Report(_fileSavePath.string(), "write_exception", "Save: WriteAllBytes exception" + saved.Fault());
    }
}

}  // namespace ui
