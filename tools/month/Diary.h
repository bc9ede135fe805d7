#pragma once

#include "engine/data/Files.h"
#include "gameplay/modes/GameMode.h"

#include <map>
#include <string>
#include <vector>

namespace tools {

/// Everything that the player saw, for each visit, and everything that the player was promised.
class Diary {
public:
    /// Things that can come between a player and the next level. Waiting counts if it takes more than a
    /// second. A goodbye is a popup about something that has ended without a gift. A reminder comes from the
    /// device while the game is closed.
    enum class Sort { Popup, Goodbye, Invitation, Rating, Lesson, Ad, Wait, Reminder };

    struct Visit {
        std::string When;  // day and time of the visit, in the form "day 3 08:10"
        std::vector<std::pair<Sort, std::string>> Seen;
        std::vector<std::string> Events;  // the live events that are running
        bool BeginsWithPopup = false;
        int Levels = 0;
        int MostCards = 0;  // the most cards below one won level
        // What the game takes on the device at the end of the visit. These values must not grow with the time
        // that somebody plays.
        int Files = 0;
        double MegabytesOnDisk = 0, MegabytesInMemory = 0;
    };

    void BeginVisit(std::string when) { _visits.push_back({std::move(when), {}}); }
    /// Notes something that came between the player and the next level.
    void Note(Sort sort, std::string what);
    void Complain(const std::string& fault) { Complaints.push_back(_visits.back().When + ": " + fault); }
    void NoteCards(int count);
    void NoteWin(gameplay::GameMode mode);
    void NoteEvents(std::vector<std::string> events) { _visits.back().Events = std::move(events); }
    /// Notes the size of the game's files in this folder, and of its memory.
    void NoteSize(const engine::Path& data);

    /// A line for each visit with what the player saw, and at the end the averages of all visits.
    std::string Text() const;
    const std::vector<Visit>& Visits() const { return _visits; }

    std::vector<std::string> Complaints;
    std::map<gameplay::GameMode, std::uint32_t> Wins;
    std::map<int, int> Stars;              // by month, such as 202608
    std::map<std::string, int> Points;     // by tournament
    std::map<std::string, bool> Switches;  // the settings that were changed; all others are on
    int HintsUsed = 0;
    int HintsGiven = 0;

private:
    std::vector<Visit> _visits;
};

}  // namespace tools
