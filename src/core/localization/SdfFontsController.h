#pragma once

#include "core/container/Service.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFonts.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace core {

/// Provides packages with fonts that the game downloads for some languages. A higher module implements this.
/// Without it, all languages use the fonts that ship with the game.
class IFontPackages {
public:
    virtual ~IFontPackages() = default;
    // The path of a package. None if it isn't on the device.
    virtual std::optional<engine::Path> Find(const std::string& package) = 0;
    /// Calls `done` when the package is on the device, and downloads it first if necessary. Never calls it
    /// after the owner's end.
    virtual void Fetch(
        const std::string& package, const engine::Tracked& owner, std::function<void()> done) = 0;
    /// Deletes a package that can't be read. The next `Fetch` downloads it again.
    virtual void Drop(const std::string& package) = 0;
};

/// The fonts of all text styles in the current language. Labels that use a font keep it in memory.
class SdfFontsController final : public Service<LocalizationController> {
public:
    SdfFontsController();  // reads assets/fonts/languages.xml
    explicit SdfFontsController(SdfFontsSettings settings) : _settings(std::move(settings)) {}

    /// The font of a text style, or none. Labels then keep the one they have.
    const SdfFont* GetFont(ProjectFontStyle style) const;
    engine::Event<> FontsUpdated;

private:
    void Start(LocalizationController& texts) override;
    void OnLanguageChanged();
    void Load();
    void LoadIfWanted(const std::string& package);
    std::shared_ptr<const SdfFontFile> OpenPackage(const std::string& package);

    SdfFontsSettings _settings;
    LocalizationController* _texts = nullptr;
    const SdfFontFileMeta* _current = nullptr;
    std::shared_ptr<const SdfFontFile> _fetched;  // none while the fonts that ship with the game are used
};

}  // namespace core
