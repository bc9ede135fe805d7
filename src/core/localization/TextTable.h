#pragma once

#include "engine/base/Result.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Texts by key. Files are written with all languages side by side:
///   <Texts>
///     <text key="common_ok"><en>OK</en><de>OK</de><ar>حسنًا</ar></text>
///   </Texts>
/// Tables of one language also come as JSON and as stored records; their texts serve every language.
/// As an asset it is named without its ending: "texts/game".
class TextTable {
public:
    static engine::Result<TextTable> Read(std::string_view bytes, std::string_view file);

    /// None when the table doesn't have the key. A language that lacks the text gets the first one given.
    const std::string* Find(std::string_view key, std::string_view language) const;
    bool IsEmpty() const { return _texts.empty(); }
    /// From now on it reads as the other one does there. False: there is no such text.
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

/// Teaches the asset cache text tables.
void StartTextTables();

}  // namespace core
