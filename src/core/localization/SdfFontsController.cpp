#include "core/localization/SdfFontsController.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationAnalytics.h"
#include "engine/assets/Pack.h"

namespace core {

SdfFontsController::SdfFontsController()
    : SdfFontsController(engine::Assets().Copy<SdfFontsSettings>("fonts/languages")) {}

void SdfFontsController::Start(LocalizationController& texts) {
    _texts = &texts;
    _texts->OnLanguageChange.Add(*this, &SdfFontsController::OnLanguageChanged);
    OnLanguageChanged();
    SetInitialized();
}

const SdfFont* SdfFontsController::GetFont(ProjectFontStyle style) const {
    if (!_current) return nullptr;
    const auto file = _fetched ? _fetched : _current->File.Get();
    return file ? file->Find(style) : nullptr;
}

void SdfFontsController::OnLanguageChanged() {
    const SdfFontFileMeta* next = _settings.Find(_texts->GetActual());
    if (next == _current) return;
    _current = next;
    Load();
}

void SdfFontsController::Load() {
    _fetched = _current && !_current->Package.empty() ? OpenPackage(_current->Package) : nullptr;
    FontsUpdated.Raise();
}

/// Loads the fonts of a package, unless the language has changed meanwhile.
void SdfFontsController::LoadIfWanted(const std::string& package) {
    if (_current && _current->Package == package) Load();
}

std::shared_ptr<const SdfFontFile> SdfFontsController::OpenPackage(const std::string& package) {
    auto* packages = AllContexts().GetInstance<IFontPackages>();
    if (!packages) {
        // The service that provides packages starts later than this one.
        ProjectContext::AddCallback<IFontPackages>(
            *this, [this, package](IFontPackages&) { LoadIfWanted(package); }, Readiness::Bound);
        return nullptr;
    }
    const auto path = packages->Find(package);
    if (!path) {
        packages->Fetch(package, *this, [this, package] { LoadIfWanted(package); });
        return nullptr;
    }
    const auto pack = engine::Pack::Open(*path);
    if (auto file = pack ? (*pack)->Get<SdfFontFile>("styles") : nullptr) return file;
    packages->Drop(package);
    ReportUnreadable("SdfFontsProviderExternal", "Can't parse font bundle with WHARF id: " + package);
    return nullptr;
}

}  // namespace core
