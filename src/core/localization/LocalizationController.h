#pragma once

#include "core/container/VInitializeBase.h"
#include "core/localization/Language.h"
#include "core/localization/TextTable.h"
#include "engine/data/Keys.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Texts that a feature brings along while it runs: those of a live event or a tournament.
struct AdditionalTexts {
    std::string Type;  // "Tournaments"; several may share one
    std::string Name;  // unlike the others of the same type
    int Priority = 0;  // the highest is asked first
    std::shared_ptr<const TextTable> Texts;
};

/// Every text of the game in the player's language. Texts come in reading order, whatever the language:
/// values go into them with engine::Format, and a LocalizedSdfTextField shows them.
class LocalizationController final : public VInitializeBase {
public:
    /// With all files of assets/texts.
    LocalizationController();
    LocalizationController(Languages languages, std::vector<std::shared_ptr<const TextTable>> texts);

    /// Empty when nobody has the key.
    std::string GetValueByKey(const engine::TextKey& key) const;
    /// Asks only the additional texts of that type, and the game's own if wanted.
    std::string GetValueByKey(
        const engine::TextKey& key, std::string_view type, bool useMainAsFallback) const;

    /// "pt", "pt-BR": the language that serves it best. One that nobody speaks gives the default.
    void SetLanguage(const std::string& code);
    engine::Event<> OnLanguageChange;

    const Language& GetLanguage() const { return *_language; }
    const std::string& GetActual() const { return _language->Code; }
    const std::string& GetDefault() const { return _languages.Default().Code; }
    bool IsArabic() const { return _language->IsArabic; }
    bool UseHindu() const { return _language->UseHindu; }
    bool UseHijriCalendar() const { return _language->UseHijriCalendar; }
    /// "1,234,567" with the language's separator.
    std::string FormatNumber(std::int64_t number) const;

    /// False when they hold no text or when that type and name are there already.
    bool TryAddAdditionalProvider(AdditionalTexts texts);
    bool TryRemoveProvider(std::string_view type);
    bool TryRemoveProvider(std::string_view type, std::string_view name);
    bool HasProvider(std::string_view type) const;

private:
    void OnInitialize() override;
    const std::string* FindOwn(std::string_view key) const;

    Languages _languages;
    const Language* _language;
    /// The game's own are read when the first text is asked for: the splash has none.
    mutable std::vector<std::shared_ptr<const TextTable>> _texts;
    std::vector<AdditionalTexts> _additional;  // by priority
};

}  // namespace core
