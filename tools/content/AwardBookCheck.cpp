#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/data/Files.h"
#include "engine/data/XmlReader.h"
#include "servers/AwardBook.h"
#include "tools/content/ContentCheck.h"

#include <set>

namespace tools {

Findings CheckAwardBook(const engine::Path& folder) {
    const std::string file = "catalog.xml";
    const std::string text = engine::Files().Read(folder / file).ValueOr("");
    Findings findings;
    const auto book = servers::AwardBook::Read(text, file);
    if (!book) {
        findings.Add(book.Fault());
        return findings;
    }
    const auto hasPicture = [&](int line, const std::string& name) {
        const bool isThere = engine::Files().Exists(folder / (name + ".svg"));
        if (!isThere) findings.Add(file, line, "there is no " + name + ".svg");
        return isThere;
    };
    // Cups and medals come on fixed days. With a wrong date, no player would get them.
    const auto root = engine::ParseXml(text, file);
    constexpr int oldest = 2000;
    const int newest = engine::FrameClock().UtcNow().Year();
    if (book->FirstYear < oldest || book->FirstYear > newest)
        findings.Add(file, root->Line, "firstYear is no year of the game, such as 2024");
    if (engine::Format(book->Cups, 1) == engine::Format(book->Cups, 2))
        findings.Add(file, root->Line, "all months have the same cup; \"cup-{0:00}\" has the month's number");
    for (int month = 1; month <= 12; ++month) {
        if (!hasPicture(root->Line, engine::Format(book->Cups, month))) break;
    }
    std::set<int> days;
    for (std::size_t i = 0; i < book->Tournaments.size(); ++i) {
        const auto& [day, medals] = book->Tournaments[i];
        const int line = root->Child("tournaments")->Children[i].Line;
        if (day < 0 || day > 6) findings.Add(file, line, "lastDay is 0 for Sunday to 6 for Saturday");
        if (!days.insert(day).second)
            findings.Add(file, line, "an earlier tournament ends on that day, too, and a day has one medal");
        for (const std::string& medal : medals) (void)hasPicture(line, medal);
    }
    return findings;
}

}  // namespace tools
