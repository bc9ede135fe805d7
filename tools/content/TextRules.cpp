#include "core/localization/ArabicFixer.h"
#include "core/localization/Language.h"
#include "core/localization/SdfFonts.h"
#include "core/localization/TextTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/base/Utf8.h"
#include "engine/data/Keys.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/text/TextLayout.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/KeyUse.h"

#include <algorithm>
#include <map>
#include <memory>
#include <regex>
#include <set>

namespace tools {

namespace {

struct TextFile {
    std::string Name;
    core::TextTable Table;
};

/// All files with texts. Those that can't be read are left out, because another rule reports them.
std::vector<TextFile> TextFiles(bool* areWhole = nullptr) {
    std::vector<TextFile> files;
    for (const std::string& file : engine::Assets().List("", ".xml")) {
        // Texts are in the game's folder "texts", or in a package's file "texts.xml".
        if (!file.starts_with("texts")) continue;
        const auto bytes = engine::Assets().Read(file);
        auto table = core::TextTable::Read(bytes ? *bytes : "", file);
        if (areWhole && (!table || !table->LeftOut().empty())) *areWhole = false;
        if (table) files.push_back({file, *std::move(table)});
    }
    return files;
}

/// The numbers of the places for values in a text: "{0}{1:00}" has 0 and 1.
std::set<char> Placeholders(std::string_view text) {
    std::set<char> found;
    for (std::size_t at = text.find('{'); at != text.npos && at + 1 < text.size();
         at = text.find('{', at + 1)) {
        found.insert(text[at + 1]);
    }
    return found;
}

/// Names of letters that only web pages know, such as "&nbsp;". Players would read the name.
std::string FindLetterName(const std::string& text) {
    static const std::regex form("&[a-zA-Z]+;");
    std::smatch name;
    return std::regex_search(text, name, form) ? name.str() : "";
}

}  // namespace

void CheckTranslations(Findings& findings) {
    const auto languages = engine::Assets().Get<core::Languages>("languages");
    for (const TextFile& file : TextFiles()) {
        for (const std::string& fault : file.Table.LeftOut()) findings.Add(fault);
        struct Some {
            int Texts = 0, Line = 0;
            std::string Key;
            void Count(int line, const std::string& key) {
                if (Texts++ > 0 && line >= Line) return;
                Line = line;
                Key = key;
            }
            std::string Say(const std::string& one, const std::string& more) const {
                return Texts == 1 ? "'" + Key + "' " + one : std::to_string(Texts) + " texts " + more;
            }
        };
        // Faults are grouped by language, so that a missing language is one line and not hundreds.
        std::map<std::string, Some> missing, strange;
        for (const auto& [key, text] : file.Table.All()) {
            std::vector<std::string> others;
            for (const core::Language& language : languages->List) {
                const auto found = text.ByLanguage.find(language.Code);
                if (found == text.ByLanguage.end() || found->second.empty()) {
                    missing[language.Code].Count(text.Line, key);
                } else if (Placeholders(found->second) != Placeholders(text.First)) {
                    others.push_back(language.Code);
                }
            }
            if (!others.empty())
                findings.Add(file.Name,
                    text.Line,
                    "'" + key + "' has other placeholders in " + engine::Join(others, ", "));
            for (const auto& [code, translation] : text.ByLanguage) {
                if (!languages->Find(code)) strange[code].Count(text.Line, key);
                if (const std::string name = FindLetterName(translation); !name.empty())
                    findings.Add(file.Name,
                        text.Line,
                        engine::Format(
                            "'{0}' shows {1} in {2}: write the letter, or &#160; for a fixed space",
                            key,
                            name,
                            code));
            }
        }
        // These texts belong to a package for other languages. The game may speak one of them by now.
        const auto usual = missing.find(languages->Default().Code);
        if (!strange.empty() && usual != missing.end() && usual->second.Texts == std::ssize(file.Table.All()))
            continue;
        for (const auto& [code, texts] : strange) {
            const std::string what = code + ", which the game doesn't";
            findings.Add(file.Name, texts.Line, texts.Say("speaks " + what, "speak " + what));
        }
        for (const auto& [code, texts] : missing)
            findings.AddLast(file.Name, texts.Line, texts.Say("has no text in " + code, "have no " + code));
    }
}

void CheckLetters(Findings& findings) {
    const auto languages = engine::Assets().Get<core::Languages>("languages");
    std::set<std::shared_ptr<const engine::Font>> fonts;
    for (const core::SdfFont& font : engine::Assets().Get<core::SdfFontFile>("fonts/styles")->Fonts) {
        fonts.insert(font.Asset);
    }
    for (const TextFile& file : TextFiles()) {
        for (const auto& [key, text] : file.Table.All()) {
            std::string all;
            for (const auto& [code, translation] : text.ByLanguage) {
                const core::Language* language = languages->Find(code);
                all += language && language->IsArabic ? core::FixArabic(translation) : translation;
            }
            for (const auto& font : fonts) {
                const engine::TextLayout layout(all, *font, {});
                if (layout.Missing().empty()) continue;
                const bool isBroken = layout.Missing().find(U'\uFFFD') != layout.Missing().npos;
                findings.Add(file.Name,
                    text.Line,
                    isBroken ? "'" + key + "' has letters that aren't UTF-8"
                             : engine::Format("{0} has no '{1}'",
                                   engine::Assets().NameOf(font.get()),
                                   engine::ToUtf8(layout.Missing())));
                break;
            }
        }
    }
}

void CheckTextKeys(Findings& findings) {
    bool areWhole = true;
    const auto files = TextFiles(&areWhole);
    if (!areWhole) return;  // if a file with texts can't be read, that fault is enough
    const auto& literals = AllLiterals();
    const engine::Path package = engine::Paths().ShippedFirst;
    const auto literalsOfPackage = package.empty() ? std::vector<Literal>() : LiteralsIn(package);
    std::set<std::string, std::less<>> known;
    for (const TextFile& file : files) {
        for (const auto& [key, text] : file.Table.All()) {
            if (!known.insert(key).second)
                findings.Add(file.Name, text.Line, "'" + key + "' is in another file, too");
            const auto names = [&key = key](const Literal& literal) { return Names(literal.Text, key); };
            const auto shows = [&key = key](const Literal& literal) {
                return literal.Name != "key" && literal.Text == key;  // texts.xml itself has it as a key
            };
            if (std::ranges::none_of(literals, names) && std::ranges::none_of(literalsOfPackage, shows))
                findings.Add(file.Name, text.Line, "nobody shows '" + key + "'");
        }
    }
    const auto check = [&](const std::string& file, int line, const std::string& name) {
        const auto isNamed = [&](const std::string& key) { return Names(name, key); };
        if ((!package.empty() || !IsKeyOfEvents(name)) && std::ranges::none_of(known, isNamed))
            findings.Add(file, line, "no text has the key '" + name + "'");
    };
    for (const auto& key : engine::Singleton<engine::KeysRead>().Of<engine::TextKey>())
        check(key.File, key.Line, key.Name);
    for (const Literal& literal : literals) {
        if (literal.What == Literal::Kind::Text) check(literal.File, literal.Line, literal.Text);
    }
}

}  // namespace tools
