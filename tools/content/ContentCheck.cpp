#include "tools/content/ContentCheck.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/AllTypes.h"
#include "tools/Verbs.h"

#include <array>
#include <cstdio>

namespace tools {

void Findings::Add(std::string_view file, int line, std::string_view text) {
    _faults.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

void Findings::Note(std::string_view file, int line, std::string_view text) {
    _notes.push_back(engine::Format("{0}:{1}: {2}", file, line, text));
}

std::span<const ContentRule> ContentRules() {
    static constexpr std::array rules{
        ContentRule{"every file can be read, every template built", &CheckFiles},
        ContentRule{"every text is there in every language", &CheckTranslations},
        ContentRule{"the fonts have every letter of every text", &CheckLetters},
        ContentRule{"every text is used, and every used one is there", &CheckTextKeys},
        ContentRule{"every theme key is there, and every color in every theme", &CheckThemeKeys},
    };
    return rules;
}

Findings CheckContent(const engine::Path& assets) {
    engine::TestApp app;
    if (!assets.empty()) engine::Paths().Shipped = assets;
    engine::Log().Silent = true;  // what is logged is found as well
    shell::RegisterAllTypes();
    Findings findings;
    for (const ContentRule& rule : ContentRules()) rule.Check(findings);
    return findings;
}

int Content(Arguments arguments) {
    if (arguments.empty() || arguments[0] != "check") {
        std::printf("fletch content check [ASSETS]\n");
        for (const ContentRule& rule : ContentRules()) std::printf("  %s\n", rule.Name);
        return 2;
    }
    const Findings findings = CheckContent(arguments.size() > 1 ? arguments[1] : "");
    for (const std::string& note : findings.Notes()) std::printf("note: %s\n", note.c_str());
    for (const std::string& fault : findings.Faults()) std::printf("%s\n", fault.c_str());
    return findings.Faults().empty() ? 0 : 1;
}

}  // namespace tools
