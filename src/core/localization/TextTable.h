#pragma once

#include "engine/base/Result.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Texts by key. Files contain all languages side by side:
///   <Texts>
///     <text key="common_ok"><en>OK</en><de>OK</de><ar>حسنًا</ar></text>
///   </Texts>
/// Tables can also be JSON or stored records. Those have only one text for each key, for every language.
/// The name of such an asset has no ending: "texts/game".
class TextTable {
public:
    static engine::Result<TextTable> Read(std::string_view bytes, std::string_view file);

    /// The text for a key, or none. If the language is missing, returns the first translation in the file.
    const std::string* Find(std::string_view key, std::string_view language) const;
    bool IsEmpty() const { return _texts.empty(); }
    /// Replaces the text for `key` by the text for `other` from another table. Returns false if there is
    /// none.
    bool Swap(const std::string& key, const TextTable& there, std::string_view other);

    struct Text {
        int Line = 0;
        std::map<std::string, std::string, std::less<>> ByLanguage;
        std::string First;
    };
    const std::map<std::string, Text, std::less<>>& All() const { return _texts; }

private:
    static engine::Result<TextTable> ReadXml(std::string_view text, std::string_view file);
    static engine::Result<TextTable> ReadJson(std::string_view text);
    static engine::Result<TextTable> ReadBinary(std::string_view bytes);
    static engine::Result<TextTable> FromList(const struct LocalizationData& data);

    std::map<std::string, Text, std::less<>> _texts;
};

/// Adds the loader for text tables.
void StartTextTables();

}  // namespace core
