#include "tools/content/ContentCheck.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Keys.h"
#include "engine/data/ValueText.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/AllTypes.h"
#include "tools/content/EventMaker.h"
#include "tools/levels/LevelFolder.h"

#include <algorithm>
#include <exception>
#include <regex>
#include <set>

namespace tools {

void Findings::Add(std::string_view file, int line, std::string_view text) {
    Add(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::Add(std::string_view text) {
    // If a fault names several places, only the last one is kept. "tutorial.xml:3: tutorial_1.xml:2: no asset
    // …" is a fault of tutorial_1.xml.
    static const std::regex outerPlaces(R"(^((\S+|[a-z ]+): )+(?=\S+\.\w+(:\d+)?: ))");
    const std::string fault = std::regex_replace(std::string(text), outerPlaces, "");
    if (std::ranges::find(_faults, fault) == _faults.end()) _faults.push_back(fault);
}

void Findings::AddLast(std::string_view file, int line, std::string_view text) {
    _last.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::AddNew(const Findings& second) {
    // The place and the name in a fault: "card.xml:2" and "art/lost.svg" in "card.xml:2: no asset
    // 'art/lost.svg'".
    const auto what = [](const std::string& fault) {
        static const std::regex form(R"(^(\S+:\d+): [^']*'([^']+?)(\.xml)?'.*)");
        std::smatch parts;
        if (std::regex_match(fault, parts, form)) return parts.str(1) + parts.str(2);
        return fault.substr(0, fault.find(": "));
    };
    std::set<std::string> known;
    for (const std::string& fault : Faults()) {
        known.insert(what(fault));
        known.insert(fault.substr(0, fault.find(": ")));
    }
    for (const std::string& fault : second._faults) {
        if (!known.contains(what(fault))) Add(fault);
    }
    _last.insert(_last.end(), second._last.begin(), second._last.end());
}

namespace {

constexpr void (*Rules[])(Findings& findings) = {&CheckFiles,
    &CheckNames,
    &CheckRecords,
    &CheckScreens,
    &CheckTranslations,
    &CheckLetters,
    &CheckTextKeys,
    &CheckThemeKeys,
    &CheckSounds,
    &CheckUse};

Findings CheckAll() {
    engine::Log().Silent = true;  // messages in the log are findings, too
    shell::RegisterAllTypes();
    // `KeysRead` notes all keys that files name, so it must exist before the first rule reads the files.
    (void)engine::Singleton<engine::KeysRead>();
    Findings findings;
    for (const auto rule : Rules) {
        try {
            rule(findings);
        } catch (const std::exception& error) {  // a file that the rule needs can't be read
            findings.Add(error.what());
        }
    }
    return findings;
}

}  // namespace

int LineOf(const engine::Path& file, std::initializer_list<std::string> words) {
    const std::string text = engine::Files().Read(file).ValueOr("");
    std::size_t at = text.npos;
    for (const std::string& word : words) at = std::min(at, text.find(word));
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(at == text.npos ? 0 : at);
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

std::string WithLine(const engine::Path& folder, const std::string& fault) {
    std::smatch parts;
    static const std::regex form(R"(^([\w/]+\.xml): ((\w+).*))");
    if (!std::regex_match(fault, parts, form)) return fault;
    const std::string file = parts.str(1), thing = parts.str(3);
    const int line = LineOf(folder / file, {"<" + thing, " " + thing + "=", "\"" + thing + "\""});
    return engine::Format("{0}:{1}: {2}", file, line, parts.str(2));
}

Findings CheckContent(const engine::Path& assets) {
    engine::TestApp app;
    if (!assets.empty()) engine::Paths().Shipped = assets;
    Findings findings = CheckAll();
    const engine::Path events = engine::Paths().Shipped.parent_path() / "content/events";
    Findings calendar;
    CheckCalendar(events, calendar);
    if (calendar.Faults().empty()) CheckOffers(events, calendar);
    for (const std::string& fault : calendar.Faults()) findings.Add((events / fault).string());
    const engine::Path shipped = engine::Paths().Shipped;
    for (const LevelFolder& folder :
        {LevelFolder{shipped / "levels"}, LevelFolder{shipped / "dailychallenge/levels", true}}) {
        const auto levels = folder.Read();
        const std::string faults = levels ? "" : levels.Fault();
        for (std::string_view left = faults; !left.empty();) findings.Add(engine::TakeUntil('\n', left));
    }
    return findings;
}

Findings CheckPackage(const engine::Path& folder) {
    engine::TestApp app;
    engine::Paths().ShippedFirst = folder;
    Findings findings = CheckAll();
    findings.Drop([&](const std::string& fault) {
        const engine::Path file = fault.substr(0, fault.find(':'));
        // Faults in the game's own files aren't faults of the package. A fault in code has a full path.
        return file.is_absolute() || !engine::Files().Exists(folder / file);
    });
    return findings;
}

}  // namespace tools
