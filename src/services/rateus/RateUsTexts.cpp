#include "services/rateus/RateUsTexts.h"

#include "core/container/ProjectContext.h"
#include "core/data/FailureReports.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Pack.h"
#include "engine/device/Device.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/delivery/ResourcesProvider.h"
#include "services/rateus/RateUsAnalytics.h"

#include <algorithm>

namespace services {

namespace {

constexpr auto TextsPackage = "rate_us_loc";
constexpr const char* Module = "com.quellmoor.rateus";

void ReportUnreadable(const std::string& source, const std::string& what) {
    const core::FailureReports failures{Module, RateUsAnalytics::ModuleVersion};
    failures.Report(
        source, core::HandledExceptionReason::read_exception, {}, "Failed to read RateUs " + what);
}

void ReportMissing(const std::string& source, const std::string& what) {
    platform::QuellMoorAnalytics::Create("download_error")
        .AddParam("module", Module)
        .AddParam("version", RateUsAnalytics::ModuleVersion)
        .AddParam("source", source)
        .AddParam("reason", core::HandledExceptionReason::download_error)
        .AddParam("message", "Failed to download RateUs " + what)
        .Send();
}

}  // namespace

RateUsTexts::RateUsTexts(platform::ResourcesProvider& resources)
    : _resources(resources), _fonts(engine::Assets().Get<core::SdfFontsSettings>("settings/rate_us_fonts")) {
    resources.GetResourceAsBytesArray(TextsPackage,
        engine::Guard(*this, [this](const std::string& bytes) { Read(bytes); }),
        [] { ReportMissing(TextsPackage, "localization file"); });
}

void RateUsTexts::Read(const std::string& package) {
    const auto pack = engine::Pack::Open(package);
    _texts = pack ? (*pack)->Get<core::TextTable>("texts") : nullptr;
    if (_texts) {
        (void)Content(engine::Device().Languages());  // the fonts are loaded before a window needs them
        return;
    }
    _resources.InvalidateResource(TextsPackage);
    ReportUnreadable(TextsPackage, std::string("localization file ") + TextsPackage);
}

bool RateUsTexts::Speaks(const std::string& language) const {
    return std::ranges::any_of(
        _texts->All(), [&](const auto& text) { return text.second.ByLanguage.contains(language); });
}

std::shared_ptr<const core::FeatureContent> RateUsTexts::Content(const std::vector<std::string>& languages) {
    if (!_texts) return nullptr;
    const std::string& ownLanguage =
        core::ProjectContext::GetInstance<core::LocalizationController>()->GetActual();
    for (const std::string& tag : languages) {
        const auto asked = core::LocalizationLanguage::Parse(tag);
        const std::string exact = asked.TextCode();
        const std::string& language = Speaks(exact) ? exact : asked.Code;
        if (!Speaks(language)) {
            if (asked.Code == ownLanguage) return nullptr;
            continue;
        }
        auto content = std::make_shared<core::FeatureContent>();
        content->Texts = _texts;
        content->Language = language;
        return AddFonts(*content) ? content : nullptr;
    }
    return nullptr;
}

bool RateUsTexts::AddFonts(core::FeatureContent& content) const {
    const auto fonts = std::ranges::find_if(
        _fonts->Fonts, [&](const core::SdfFontFileMeta& each) { return each.Serves(content.Language); });
    if (fonts == _fonts->Fonts.end()) return false;
    if (fonts->Package.empty()) return true;
    const std::string& package = fonts->Package;
    if (!_resources.IsResourceCached(package)) {
        const auto onFailed = [package] { ReportMissing(package, "font file " + package); };
        _resources.GetResourcePathAsync(package, {}, onFailed);  // so that the next question has the fonts
        return false;
    }
    const auto path = _resources.GetResourcePath(package);
    const auto pack = engine::Pack::Open(*path);
    content.Fonts = pack ? (*pack)->Get<core::SdfFontFile>("styles") : nullptr;
    if (content.Fonts) return true;
    _resources.InvalidateResource(package);
    ReportUnreadable(path->string(), "font file from " + path->string());
    return false;
}

}  // namespace services
