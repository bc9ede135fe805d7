#include "core/localization/TextTable.h"

#include "core/localization/Language.h"
#include "core/localization/LocalizationAnalytics.h"
#include "core/localization/LocalizationData.h"
#include "core/serializer/Records.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/XmlReader.h"

#include <algorithm>
#include <utility>

namespace core {

namespace {

// The length of the longest allowed text, in bytes. Such a text fills about a screen, and longer ones would
// take too long to lay out.
constexpr std::size_t LongestText = 4000;

/// The translation for a language code, or else for one of its scripts or countries: "zhhans" for "zh". But
/// "fil" isn't a kind of "fi", because scripts and countries have more than one letter.
const std::string* TranslationFor(std::string_view code, const TextTable::Text& text) {
    const auto at = std::ranges::find_if(text.ByLanguage, [code](const auto& translation) {
        const std::string_view name = translation.first;
        return name == code || (name.starts_with(code) && name.size() > code.size() + 1);
    });
    return at == text.ByLanguage.end() ? nullptr : &at->second;
}

/// The translation for a relative of a language that the text lacks.
const std::string* NearestTranslation(std::string_view code, const TextTable::Text& text) {
    const auto language = LocalizationLanguage::Parse(code);
    const std::string* found = TranslationFor(language.TextCode(), text);
    return found ? found : TranslationFor(language.Code, text);
}

}  // namespace

engine::Result<TextTable> TextTable::Read(std::string_view bytes, std::string_view file) {
    if (file.ends_with(".json")) return ReadJson(bytes);
    if (file.ends_with(".bytes")) return ReadBinary(bytes);
    return ReadXml(bytes, file);
}

engine::Result<TextTable> TextTable::ReadXml(std::string_view text, std::string_view file) {
    auto root = engine::ParseXml(text, file);
    if (!root) return engine::Fail(root.Fault());
    TextTable table;
    for (const engine::XmlElement& element : root->Children) {
        const std::string place = engine::Format("{0}:{1}: ", file, element.Line);
        const auto fail = [&](std::string_view fault) { return engine::Fail(place + std::string(fault)); };
        const std::string* key = element.Attribute("key");
        if (element.Name != "text" || !key || key->empty()) return fail("a text needs a key");
        if (element.Children.empty()) return fail("'" + *key + "' has no text");
        Text entry{element.Line, {}, element.Children.front().Text};
        for (const engine::XmlElement& translation : element.Children) {
            if (!translation.Children.empty())
                return fail("'" + *key + "' has <" + translation.Children.front().Name +
                            "> in it, and texts are plain");
            if (!entry.ByLanguage.emplace(translation.Name, translation.Text).second) {
                return fail("'" + *key + "' has two texts in " + translation.Name);
            }
        }
        if (const auto added = table.Add(*key, std::move(entry), place); !added)
            return engine::Fail(added.Fault());
    }
    return table;
}

engine::Result<TextTable> TextTable::ReadJson(std::string_view text) {
    auto data = engine::FromJson<LocalizationData>(text);
    if (!data) return engine::Fail(data.Fault());
    std::erase_if(data->LocalizationList, [](const auto& row) { return row.Key.empty(); });  // an empty line
    return FromList(*data);
}

engine::Result<TextTable> TextTable::ReadBinary(std::string_view bytes) {
    auto data = ReadRecord<LocalizationData>(bytes);
    if (!data) return engine::Fail(data.Fault().Reason);
    if (data->LocalizationList.empty()) return engine::Fail("the table is empty");
    return FromList(*data);
}

engine::Result<TextTable> TextTable::FromList(const LocalizationData& data) {
    TextTable table;
    for (const LocalizationItem& item : data.LocalizationList) {
        if (item.Key.empty()) return engine::Fail("a text without a key");
        if (const auto added = table.Add(item.Key, {0, {}, item.Value}, ""); !added)
            return engine::Fail(added.Fault());
    }
    return table;
}

engine::Result<void> TextTable::Add(const std::string& key, Text text, const std::string& place) {
    const auto isTooLong = [](const auto& translation) { return translation.second.size() > LongestText; };
    if (text.First.size() > LongestText || std::ranges::any_of(text.ByLanguage, isTooLong)) {
        _leftOut.push_back(place + "'" + key + "' is too long a text");
        engine::Log().Warning(_leftOut.back());
        return {};
    }
    if (_texts.emplace(key, std::move(text)).second) return {};
    return engine::Fail(place + "'" + key + "' is there twice");
}

const std::string* TextTable::Find(std::string_view key, std::string_view language) const {
    const auto found = _texts.find(key);
    if (found == _texts.end()) return nullptr;
    const Text& text = found->second;
    const auto translation = text.ByLanguage.find(language);
    if (translation != text.ByLanguage.end()) return &translation->second;
    const std::string* nearest = NearestTranslation(language, text);
    return nearest ? nearest : &text.First;
}

void TextTable::Put(Texts texts) {
    texts.merge(_texts);
    _texts = std::move(texts);
}

void StartTextTables() {
    engine::Assets().AddLoader<TextTable>([](const engine::AssetRequest& request) {
        for (const char* ending : {".xml", ".json", ".bytes"}) {
            if (!request.Exists(ending)) continue;
            auto table = TextTable::Read(request.Read(ending), request.Name + ending);
            if (!table) {
                ReportUnreadable("LocalizationTextFile", request.Name, table.Fault());
                throw engine::AssetError(table.Fault());
            }
            return std::make_shared<const TextTable>(std::move(*table));
        }
        throw engine::AssetError("no texts '" + request.Name + "'");
    });
}

}  // namespace core
