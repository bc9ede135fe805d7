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

/// Packages of fonts that the game fetches when a language needs them. Whoever keeps downloaded resources
/// fills this in; without one, the fonts that ship with the game serve everybody.
class IFontPackages {
public:
    virtual ~IFontPackages() = default;
    virtual std::optional<engine::Path> Find(const std::string& package) = 0;  // none: not on the device
    /// Calls back when the package has come, at once or after many tries, but not after the owner's end.
    virtual void Fetch(
        const std::string& package, const engine::Tracked& owner, std::function<void()> done) = 0;
    /// It can't be read: the next fetch brings a new one.
    virtual void Drop(const std::string& package) = 0;
};

/// The font for each text style in the present language. Labels that hold a font keep it alive.
class SdfFontsController final : public Service<LocalizationController> {
public:
    SdfFontsController();  // by assets/fonts/languages.xml
    explicit SdfFontsController(SdfFontsSettings settings) : _settings(std::move(settings)) {}

    /// None when no font serves the language or the style: the label then keeps what it has.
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
    std::shared_ptr<const SdfFontFile>
        _fetched;  // none: those that ship with the game serve, once a label asks
};

}  // namespace core
