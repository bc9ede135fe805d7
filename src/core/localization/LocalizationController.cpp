#include "core/localization/LocalizationController.h"

#include "core/localization/LocalizationAnalytics.h"
#include "core/localization/SdfFonts.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace core {

namespace {

std::vector<std::shared_ptr<const TextTable>> GameTexts() {
    constexpr std::string_view ending = ".xml";
    std::vector<std::shared_ptr<const TextTable>> texts;
    for (const std::string& file : engine::Assets().List("texts", ending)) {
        // A damaged file is left out and logged, so that players can still read all other texts.
        auto table = engine::Assets().Find<TextTable>(file.substr(0, file.size() - ending.size()));
        if (table) texts.push_back(std::move(table));
    }
    return texts;
}

/// Whether the game has fonts for a language. Without them, players couldn't read its texts.
bool HasFontForCode(const Language& language) {
    if (engine::Assets().Get<SdfFontsSettings>("fonts/languages")->Find(language.Code)) return true;
    ReportNoFont(language.Code);
    return false;
}

}  // namespace

LocalizationController::LocalizationController()
    : LocalizationController(engine::Assets().Copy<Languages>("languages"), {}) {}

LocalizationController::LocalizationController(
    Languages languages, std::vector<std::shared_ptr<const TextTable>> texts)
    : _languages(std::move(languages)),
      _language(&_languages.Choose(engine::Device().Languages(), HasFontForCode)), _texts(std::move(texts)) {}

void LocalizationController::OnInitialize() {
    SetInitialized();
    OnLanguageChange.Raise();
}

std::string LocalizationController::GetValueByKey(const engine::TextKey& key) const {
    if (const std::string* text = FindOwn(key)) return *text;
    for (const AdditionalTexts& added : _additional) {
        if (const std::string* text = added.Texts->Find(key, GetActual())) return *text;
    }
    return {};
}

std::string LocalizationController::GetValueByKey(
    const engine::TextKey& key, std::string_view type, bool useMainAsFallback) const {
    for (const AdditionalTexts& added : _additional) {
        const std::string* text = added.Type == type ? added.Texts->Find(key, GetActual()) : nullptr;
        if (text) return *text;
    }
    const std::string* own = useMainAsFallback ? FindOwn(key) : nullptr;
    return own ? *own : std::string();
}

const std::string* LocalizationController::FindOwn(std::string_view key) const {
    if (_texts.empty()) _texts = GameTexts();
    for (const auto& table : _texts) {
        if (const std::string* text = table->Find(key, GetActual())) return text;
    }
    return nullptr;
}

void LocalizationController::SetLanguage(const std::string& code) {
    if (code.empty() || code == GetActual()) return;
    const Language& chosen = _languages.ChooseByCode(code, HasFontForCode);
    if (&chosen == _language) return;
    _language = &chosen;
    UpdateTextComponents();
    OnLanguageChange.Raise();
}

std::string LocalizationController::FormatNumber(
    const engine::FormatValue& number, std::string_view pattern) const {
    int decimals = 0;
    if (pattern.starts_with('N')) {
        std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), decimals);
    }
    const std::string zeros(static_cast<std::size_t>(std::clamp(decimals, 0, 20)), '0');
    std::string text = number.Show(zeros.empty() ? "0" : "0." + zeros);
    const std::size_t point = std::min(text.find('.'), text.size());
    if (point < text.size()) text.replace(point, 1, _language->NumberDecimalSeparator);
    const std::size_t firstDigit = text.starts_with('-') ? 1 : 0;
    for (std::size_t at = point; at > firstDigit + 3;) {
        at -= 3;
        text.insert(at, _language->NumberGroupSeparator);
    }
    return text;
}

bool LocalizationController::TryAddAdditionalProvider(AdditionalTexts texts) {
    const auto isSame = [&](const AdditionalTexts& known) {
        return known.Type == texts.Type && known.Name == texts.Name;
    };
    if (!texts.Texts || texts.Texts->IsEmpty()) return false;
    if (std::ranges::any_of(_additional, isSame)) return false;
    const auto at = std::ranges::find_if(
        _additional, [&](const AdditionalTexts& known) { return known.Priority < texts.Priority; });
    _additional.insert(at, std::move(texts));
    return true;
}

bool LocalizationController::TryRemoveProvider(std::string_view type) {
    return std::erase_if(_additional, [&](const AdditionalTexts& known) { return known.Type == type; }) != 0;
}

bool LocalizationController::TryRemoveProvider(std::string_view type, std::string_view name) {
    return std::erase_if(_additional,
               [&](const AdditionalTexts& known) { return known.Type == type && known.Name == name; }) != 0;
}

bool LocalizationController::HasProvider(std::string_view type) const {
    return std::ranges::any_of(_additional, [&](const AdditionalTexts& known) { return known.Type == type; });
}

bool LocalizationController::HasProvider(std::string_view type, std::string_view name) const {
    return std::ranges::any_of(
        _additional, [&](const AdditionalTexts& known) { return known.Type == type && known.Name == name; });
}

}  // namespace core
