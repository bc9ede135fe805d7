#pragma once

#include "tests/chance/Possessions.h"

#include <atomic>
#include <cstdint>
#include <string>

namespace chance {

/// What one run of the game tells the next one about the player, in a mapped file: it survives any death.
class Ledger {
public:
    explicit Ledger(const std::string& file);
    ~Ledger();
    Ledger(const Ledger&) = delete;
    Ledger& operator=(const Ledger&) = delete;

    /// Safe on the disk, since a frame has begun after it.
    Possessions Safe() const { return FromText(_page->Texts[_page->Safe]); }
    /// After the latest frame. It may have been killed on its way to the disk.
    Possessions Latest() const { return FromText(_page->Texts[_page->Latest]); }
    void Set(const Possessions& latest);
    void AllIsSafe() { _page->Safe = _page->Latest.load(); }

    struct Clock {
        double Seconds = 0;    // steady
        std::int64_t Utc = 0;  // ticks; 0: nobody has played yet
        double Played = 0;     // seconds, in all runs
    };
    Clock& Time() { return _page->Time; }

private:
    static constexpr int Copies = 3;
    struct Page {
        Clock Time;
        std::atomic<int> Safe, Latest;
        char Texts[Copies][32 * 1024];
    };
    Page* _page;
};

}  // namespace chance
