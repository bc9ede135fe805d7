#include "core/localization/TextTable.h"
#include "engine/data/Paths.h"
#include "engine/data/XmlReader.h"
#include "events/core/levels/LevelLooks.h"
#include "events/core/ui/EventPopups.h"
#include "tools/content/EventMaker.h"
#include "tools/content/KeyUse.h"

#include <algorithm>
#include <set>
#include <vector>

namespace tools {

namespace {

/// The keys that the game asks for in events of this kind. Code and templates have them whole, or without the
/// prefix.
std::set<std::string> AskedKeys(const events::EventTypeInfo& kind, std::string_view prefix) {
    std::set<std::string> keys;
    // Only the path inside the project counts, because the project's own path may contain the folder names
    // below.
    const engine::Path project = engine::Paths().Shipped.parent_path();
    for (const Literal& literal : AllLiterals()) {
        const std::string file = engine::Path(literal.File).lexically_relative(project);
        // These files name colors that an event can leave out: the game's own colors are used then.
        const bool mayBeMissing = file.ends_with("Info.cpp") || file.find("/themes/") != file.npos;
        if (mayBeMissing || file.find("/events/") == file.npos || literal.Text.ends_with('_')) continue;
        if (literal.Text.starts_with(prefix)) keys.insert(literal.Text);
        const bool isShort = literal.Name == "Key" && file.find("/events/core/") != file.npos;
        if (isShort && prefix == kind.TextPrefix) keys.insert(std::string(prefix) + literal.Text);
    }
    return keys;
}

void AddReminders(const events::EventTypeInfo& kind, std::set<std::string>& keys) {
    const events::KindReminders& all = kind.Reminders;
    for (const auto name : {all.Start, all.SecondDay, all.FiveLeft, all.ThreeLeft, all.LastDay}) {
        if (name.empty()) continue;
        const std::string key = std::string(kind.TextPrefix).append("notiffication_").append(name);
        keys.insert({key + "_title", key + "_body"});
    }
}

}  // namespace

void CheckEventKeys(const engine::Path& folder,
    const events::EventFace& event,
    const core::FeatureContent& own,
    Findings& findings) {
    const events::EventTypeInfo& kind = *event.Kind;
    const auto hasText = [&](const std::string& key) { return own.Texts && own.Texts->All().contains(key); };

    std::set<std::string> texts = AskedKeys(kind, kind.TextPrefix);
    for (std::string& key : events::EventPopups(event).TextKeys()) texts.insert(std::move(key));
    AddReminders(kind, texts);
    for (const std::string& key : texts) {
        if (!hasText(key)) findings.Add("texts.xml", 1, "no text has the key '" + key + "'");
    }
    std::set<std::string> asked = AskedKeys(kind, kind.ColorPrefix);
    for (std::string& key : events::EventPopups(event).ColorKeys()) asked.insert(std::move(key));
    for (std::string& key : events::WinScreenColors(kind)) asked.insert(std::move(key));
    const std::vector<std::string> sheet = events::ActionSheetColors(kind);
    const auto hasColor = [&](const std::string& key) { return own.Colors.contains(key); };
    if (std::ranges::any_of(sheet, hasColor)) asked.insert(sheet.begin(), sheet.end());
    if (own.Colors.empty()) asked.clear();  // if colors.xml can't be read, that fault is enough
    for (const std::string& key : asked) {
        if (!own.Colors.contains(key)) findings.Add("colors.xml", 1, "no color has the key '" + key + "'");
    }

    const auto colors =
        engine::ParseXml(engine::Files().Read(folder / "colors.xml").ValueOr(""), "colors.xml");
    const engine::XmlElement* list = colors ? colors->Child("colors") : nullptr;
    for (const auto& color : list ? list->Children : std::vector<engine::XmlElement>()) {
        if (!color.Attribute("day") || !color.Attribute("evening"))
            findings.Add("colors.xml", color.Line, "a color needs its day and its evening");
    }
    const std::vector<Literal> literals = LiteralsIn(folder);
    for (const Literal& literal : literals) {
        if (literal.File == folder / "texts.xml") texts.insert(literal.Text);
    }
    for (const Literal& literal : literals) {
        const std::string file = engine::Path(literal.File).lexically_relative(folder);
        if (file == "swap.xml" && !texts.contains(literal.Text))
            findings.Add(file, literal.Line, "no text has the key '" + literal.Text + "'");
        const bool isOfOthers = IsKeyOfEvents(literal.Text) && !literal.Text.starts_with(kind.ColorPrefix);
        if (file == "colors.xml" && isOfOthers)
            findings.Add(file, literal.Line, "only another kind has the color '" + literal.Text + "'");
    }
}

}  // namespace tools
