#pragma once

#include "core/container/VInitializeBase.h"
#include "core/localization/Language.h"
#include "core/localization/TextTable.h"
#include "engine/base/Format.h"
#include "engine/data/Keys.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Texts that a feature adds while it runs, such as a live event or a tournament.
struct AdditionalTexts {
    std::string Type;  // such as "Tournaments"; several tables may have the same type
    std::string Name;  // the table's own name among those of its type
    int Priority = 0;  // tables with higher numbers are asked first
    std::shared_ptr<const TextTable> Texts;
};

/// All texts of the game in the player's language. An Arabic text, too, begins with the letter that is read
/// first. Put values into the texts with `engine::Format`, and show them with `LocalizedSdfTextField`.
class LocalizationController final : public VInitializeBase {
public:
    /// Takes the game's texts from all files in assets/texts.
    LocalizationController();
    LocalizationController(Languages languages, std::vector<std::shared_ptr<const TextTable>> texts);

    /// The text for a key. Empty if there is none.
    std::string GetValueByKey(const engine::TextKey& key) const;
    /// Searches only the texts that features have added under this type, and then the game's own if
    /// `useMainAsFallback`.
    std::string GetValueByKey(
        const engine::TextKey& key, std::string_view type, bool useMainAsFallback) const;

    /// Changes to the language that suits a code such as "pt", "pt-BR" or "ptbr" best, or else to the
    /// default.
    void SetLanguage(const std::string& code);
    engine::Event<> OnLanguageChange;
    /// Lets all labels take their texts anew. For a feature whose texts come when its labels are already on
    /// the screen.
    void UpdateTextComponents() { TextComponentsUpdate.Raise(); }
    /// Labels listen to this event. It is also raised before `OnLanguageChange`.
    engine::Event<> TextComponentsUpdate;

    const Language& GetLanguage() const { return *_language; }
    const std::string& GetActual() const { return _language->Code; }
    const std::string& GetDefault() const { return _languages.Default().Code; }
    bool IsArabic() const { return _language->IsArabic; }
    bool UseHindu() const { return _language->UseHindu; }
    bool UseHijriCalendar() const { return _language->UseHijriCalendar; }
    /// Writes a number with the separators of the language, such as "1,234,567". The pattern is "N" and the
    /// number of decimals: in German, 1234.5 with "N2" is "1.234,50".
    std::string FormatNumber(const engine::FormatValue& number, std::string_view pattern = "N0") const;

    /// Adds texts of a feature. Returns false if there are none, or if texts with this type and name exist
    /// already.
    bool TryAddAdditionalProvider(AdditionalTexts texts);
    bool TryRemoveProvider(std::string_view type);
    bool TryRemoveProvider(std::string_view type, std::string_view name);
    bool HasProvider(std::string_view type) const;
    bool HasProvider(std::string_view type, std::string_view name) const;

private:
    void OnInitialize() override;
    const std::string* FindOwn(std::string_view key) const;

    Languages _languages;
    const Language* _language;
    /// The game's own texts. They are read when the first one is needed, because the splash has none.
    mutable std::vector<std::shared_ptr<const TextTable>> _texts;
    std::vector<AdditionalTexts> _additional;  // sorted by priority
};

}  // namespace core
