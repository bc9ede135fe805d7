#pragma once

#include "engine/data/Files.h"
#include "gameplay/modes/GameMode.h"

#include <map>
#include <string>
#include <vector>

namespace tools {

/// What stood before the player, visit by visit, and what they were told they have.
class Diary {
public:
    /// What may come between a player and the next level. Waiting counts from a second on. A goodbye is a
    /// popup about something that ended without a gift, a reminder calls from the device while the game is
    /// closed.
    enum class Sort { Popup, Goodbye, Invitation, Rating, Lesson, Ad, Wait, Reminder };

    struct Visit {
        std::string When;  // "day 3 08:10"
        std::vector<std::pair<Sort, std::string>> Seen;
        std::vector<std::string> Events;  // live ones that are on
        bool BeginsWithPopup = false;
        int Levels = 0;
        int MostCards = 0;  // below one won level
        // At its end. Both stay level, however long somebody plays.
        int Files = 0;
        double MegabytesOnDisk = 0, MegabytesInMemory = 0;
    };

    void BeginVisit(std::string when) { _visits.push_back({std::move(when), {}}); }
    /// One invitation a visit is what a player bears.
    void Note(Sort sort, std::string what);
    void Complain(const std::string& fault) { Complaints.push_back(_visits.back().When + ": " + fault); }
    void NoteCards(int count);
    void NoteWin(gameplay::GameMode mode);
    void NoteEvents(std::vector<std::string> events) { _visits.back().Events = std::move(events); }
    /// What the game leaves in that folder, and has in memory.
    void NoteSize(const engine::Path& data);

    /// A line for each visit, what it brought, and all in all.
    std::string Text() const;
    const std::vector<Visit>& Visits() const { return _visits; }

    std::vector<std::string> Complaints;
    std::map<gameplay::GameMode, std::uint32_t> Wins;
    std::map<int, int> Stars;              // by month: 202608
    std::map<std::string, int> Points;     // by tournament
    std::map<std::string, bool> Switches;  // of the settings; those not touched are on
    int HintsUsed = 0;
    int HintsGiven = 0;

private:
    std::vector<Visit> _visits;
};

}  // namespace tools
