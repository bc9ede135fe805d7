#pragma once

#include "tests/chance/Possessions.h"

#include <atomic>
#include <cstdint>
#include <string>

namespace chance {

/// A file in which one run of the game notes the player's things for the next run. The file is mapped into
/// memory, so the notes survive when the game is killed.
class Ledger {
public:
    explicit Ledger(const std::string& file);
    ~Ledger();
    Ledger(const Ledger&) = delete;
    Ledger& operator=(const Ledger&) = delete;

    struct Entry {
        Possessions Things;
        PlayedEvents Events;
    };
    /// The player's things as they are certainly on the disk: a new frame has begun since then, and frames
    /// wait for the disk.
    Entry Safe() const { return Read(_page->Safe); }
    /// The player's things after the latest frame. The game may have been killed before they were on the
    /// disk.
    Entry Latest() const { return Read(_page->Latest); }
    void Set(const Entry& latest);
    void AllIsSafe() { _page->Safe = _page->Latest.load(); }

    struct Clock {
        double Seconds = 0;    // by the steady clock, which nobody can set
        std::int64_t Utc = 0;  // by the device's clock, in ticks; 0: nobody has played yet
        double Played = 0;     // seconds of play in all runs
    };
    Clock& Time() { return _page->Time; }

private:
    Entry Read(int copy) const;

    static constexpr int Copies = 3;
    struct Page {
        Clock Time;
        std::atomic<int> Safe, Latest;
        char Texts[Copies][32 * 1024];
    };
    Page* _page;
};

}  // namespace chance
