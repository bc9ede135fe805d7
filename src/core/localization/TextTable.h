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

    /// The text for a key, or none. If the language is missing, its nearest relative is used: a package that
    /// was made for another game may have only <zhhant> for "zh", or only <pt> for "pt-br". Without any, it
    /// is the first translation in the file.
    const std::string* Find(std::string_view key, std::string_view language) const;
    bool IsEmpty() const { return _texts.empty(); }

    struct Text {
        int Line = 0;
        std::map<std::string, std::string, std::less<>> ByLanguage;
        std::string First;
    };
    using Texts = std::map<std::string, Text, std::less<>>;
    const Texts& All() const { return _texts; }
    /// Adds texts. A new one replaces the one with the same key.
    void Put(Texts texts);
    /// The faults of texts that were too long to lay out. Only these are missing; the game goes on without
    /// them.
    const std::vector<std::string>& LeftOut() const { return _leftOut; }

private:
    static engine::Result<TextTable> ReadXml(std::string_view text, std::string_view file);
    static engine::Result<TextTable> ReadJson(std::string_view text);
    static engine::Result<TextTable> ReadBinary(std::string_view bytes);
    static engine::Result<TextTable> FromList(const struct LocalizationData& data);

    engine::Result<void> Add(const std::string& key, Text text, const std::string& place);

    Texts _texts;
    std::vector<std::string> _leftOut;
};

/// Adds the loader for text tables.
void StartTextTables();

}  // namespace core
