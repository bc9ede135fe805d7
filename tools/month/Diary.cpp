#include "tools/month/Diary.h"

#include "engine/base/Format.h"

#include <algorithm>

namespace tools {

void Diary::NoteCards(int count) {
    _visits.back().MostCards = std::max(_visits.back().MostCards, count);
}

void Diary::NoteWin(gameplay::GameMode mode) {
    ++Wins[mode];
    ++_visits.back().Levels;
}

std::string Diary::Text() const {
    std::string text;
    for (const Visit& visit : _visits) {
        const auto count = [&](Sort sort) {
            return std::ranges::count(visit.Seen, sort, [](const auto& seen) { return seen.first; });
        };
        text += engine::Format("{0}: {1} levels, {2} popups, {3} lessons, {4} ratings, {5} ads, {6} cards\n",
            visit.When,
            visit.Levels,
            count(Sort::Popup),
            count(Sort::Lesson),
            count(Sort::Rating),
            count(Sort::Ad),
            visit.MostCards);
        for (const auto& [sort, what] : visit.Seen) text += "    " + what + "\n";
    }
    return text;
}

}  // namespace tools
