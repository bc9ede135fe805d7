#include "tools/month/Diary.h"

#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Memory.h"

#include <algorithm>

namespace tools {

namespace {

using Sort = Diary::Sort;

constexpr std::pair<Sort, const char*> Counted[] = {{Sort::Popup, "popups"},
    {Sort::Goodbye, "goodbyes"},
    {Sort::Invitation, "invitations"},
    {Sort::Rating, "ratings"},
    {Sort::Lesson, "lessons"},
    {Sort::Ad, "ads"},
    {Sort::Reminder, "reminders"}};

int Count(const Diary::Visit& visit, Sort sort) {
    return static_cast<int>(
        std::ranges::count(visit.Seen, sort, [](const auto& seen) { return seen.first; }));
}

}  // namespace

void Diary::Note(Sort sort, std::string what) {
    Visit& visit = _visits.back();
    visit.Seen.emplace_back(sort, std::move(what));
    const bool isPopup = sort == Sort::Popup || sort == Sort::Goodbye || sort == Sort::Invitation;
    if (isPopup && visit.Levels == 0) visit.BeginsWithPopup = true;
}

void Diary::NoteCards(int count) {
    _visits.back().MostCards = std::max(_visits.back().MostCards, count);
}

void Diary::NoteWin(gameplay::GameMode mode) {
    ++Wins[mode];
    ++_visits.back().Levels;
}

void Diary::NoteSize(const engine::Path& data) {
    Visit& visit = _visits.back();
    for (const auto& file : std::filesystem::recursive_directory_iterator(data)) {
        // Phones have no events.log, so its size doesn't count.
        if (!file.is_regular_file() || file.path().filename() == "events.log") continue;
        ++visit.Files;
        visit.MegabytesOnDisk += static_cast<double>(file.file_size()) / 1e6;
    }
    visit.MegabytesInMemory = engine::AllocatedMegabytes();
}

std::string Diary::Text() const {
    std::string text;
    std::map<Sort, int> all;
    for (const Visit& visit : _visits) {
        text += engine::Format("{0}: {1} levels", visit.When, visit.Levels);
        for (const auto& [sort, name] : Counted) {
            const int count = Count(visit, sort);
            all[sort] += count;
            if (count > 0) text += engine::Format(", {0} {1}", count, name);
        }
        text += engine::Format(", {0} cards; on: {1}; {2} files of {3:0.0} MB, {4:0} MB in memory\n",
            visit.MostCards,
            visit.Events.empty() ? "no event" : engine::Join(visit.Events, ", "),
            visit.Files,
            visit.MegabytesOnDisk,
            visit.MegabytesInMemory);
        for (const auto& [sort, what] : visit.Seen) {
            if (sort != Sort::Ad) text += "    " + what + "\n";
        }
    }
    text += engine::Format("{0} visits; in each", _visits.size());
    for (const auto& [sort, name] : Counted)
        text += engine::Format(" {0:0.0} {1}", static_cast<double>(all[sort]) / _visits.size(), name);
    return text +
           engine::Format("; {0} began with a popup, {1} found no event\n",
               std::ranges::count(_visits, true, &Visit::BeginsWithPopup),
               std::ranges::count_if(_visits, [](const Visit& visit) { return visit.Events.empty(); }));
}

}  // namespace tools
