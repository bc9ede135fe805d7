#include "tests/chance/Run.h"

#include "core/storage/SavedRecord.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyChallengeGameData.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/debug/Memory.h"
#include "engine/net/LocalServers.h"
#include "engine/run/Frame.h"
#include "events/core/api/EventsController.h"
#include "gameplay/records/GameProfileManager.h"
#include "tests/chance/Disk.h"
#include "tests/chance/Makers.h"
#include "tests/chance/Monkey.h"
#include "tests/chance/Watch.h"
#include "tests/shell/StartedGame.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/reports/TournamentReports.h"
#include "ui/windows/IWindowsManager.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>

namespace chance {

namespace {

using engine::Format;

/// How a run ends.
enum class End {
    OnDisk,  // killed while files change
    OnSlowDisk,
    BetweenFrames,
    Quit,
    Proof,  // that a level can still be won; then it quits
};
constexpr End Ends[] = {
    End::OnDisk, End::OnDisk, End::OnSlowDisk, End::BetweenFrames, End::Quit, End::Proof, End::Proof};

engine::Path MakersOf(const engine::Path& run) {
    return run.parent_path() / "makers";
}

class Run {
public:
    Run(const std::string& folder, std::uint64_t seed, const std::string& servers)
        : _dice(seed), _ledger(folder + "/ledger"), _isFirst(_ledger.Time().Utc == 0),
          _game(Monkey::AnyDevice(_dice, seed, folder + "/data"),
              {.Open = {}, .Theme = _theme},
              [&](engine::TestApp& app) {
                  engine::Paths().ShippedFirst = MakersOf(folder) / "update";
                  Prepare(app, servers);
              }),
          _diary(folder), _makers(MakersOf(folder), seed, Noting()), _watch(_ledger, _diary, _makers),
          _monkey(_game.App, _dice.Next(), Noting()) {
        engine::App& app = engine::App::Current();
        engine::Log().Message.Add(app, [this](engine::LogKind kind, const std::string& text, const auto&) {
            const bool isOurDeed =
                std::ranges::any_of(reported, [&](const char* deed) { return text.find(deed) != text.npos; });
            if (kind == engine::LogKind::Error && !isOurDeed) return _diary.Fault(text);
            if (kind != engine::LogKind::Info) _diary.Note("WARNING: " + text);
        });
        app.Failed.Add(app,
            [this](const std::string& where, const std::string& text) { _diary.Fault(where + ": " + text); });
        _makers.Begin();
    }

    bool Play() {
        if (_isFirst) {
            BeginLife();
        } else if (_dice.Happens(0.5f)) {
            WinInEvent(_dice.Int(1, 4), !_makers.HaveSpoilt());  // after whatever the makers have changed
        }
        if (_dice.Happens(0.5f)) _monkey.ChangeTournaments();
        if (_dice.Happens(0.3f)) _monkey.SpoilServer();
        const End end = _dice.OneOf(Ends);
        const bool isLong = _dice.Happens(0.02f);
        if (isLong) {
            PlayForLong();
        } else {
            Act(_dice.Int(1, 100));
        }
        if (end == End::OnDisk) {
            _diary.Note("dies on the disk");
            disk::DieAfter(_dice.Int(1, 30));
        }
        if (!Device().HasQuit() && _dice.Happens(0.2f)) _monkey.AskForVideo();
        if (end == End::OnDisk) Act(200);
        if (_diary.HasFaults()) return false;
        if (end == End::OnSlowDisk) DieOnSlowDisk();
        if (end == End::OnDisk || end == End::BetweenFrames) disk::Die();
        if (!Device().HasQuit()) ProveThatItGoesOn(end == End::Proof);
        return !_diary.HasFaults();
    }

private:
    static constexpr const char* themes[] = {"", "", "day", "evening"};
    /// Errors that the game rightly reports after a deed to its disk.
    static constexpr const char* reported[] = {"No space left on device"};

    engine::DesktopDevice& Device() { return _game.App.Device(); }
    std::function<void(const std::string&)> Noting() {
        return [this](const std::string& deed) { _diary.Note(deed); };
    }

    /// Time has gone on since the last run, or has been set back.
    void Prepare(engine::TestApp& app, const std::string& servers) {
        engine::UseLocalServers(servers);
        Monkey::TellAll("fine");
        if (_dice.Happens(0.5f)) (void)engine::TellLocalServers("/awards status 500");
        engine::Log().Silent = true;
        app.Time() = Monkey::Birth();
        if (!_isFirst) {
            constexpr double hour = 3600;
            constexpr double pauses[] = {1, 1, 1, 30, 600, 5 * hour, 24 * hour, 50 * hour, -26 * hour};
            const double pause = _dice.OneOf(pauses);
            app.Time().Seconds = _ledger.Time().Seconds + std::abs(pause);
            app.Time().Utc = engine::Date(_ledger.Time().Utc, engine::DateKind::Utc);
            app.Time().Utc = app.Time().Utc + engine::Duration::Seconds(pause);
        }
        constexpr double zones[] = {11, 11, 11, -8, 0, 5.5, 13};
        app.Time().Offset = engine::Duration::Hours(_dice.OneOf(zones));  // the player travels
        Monkey::TellTime(app.Time());
        if (_dice.Happens(0.3f)) BeUpdated();
    }

    /// The last start was one of an older game. Only the tournaments' packages ask for its version.
    static void BeUpdated() {
        core::LocalStorage storage;
        core::SavedRecord<tournaments::CachedResourcesData> cached(
            storage, tournaments::ModuleFolder, "cached_resources");
        if (!cached.IsOnDisk()) return;
        cached->CachedAppVersion = "0.9.0";
        (void)cached.Save();
    }

    /// Somewhere in the game, with a begun live event, and with one level missing for the month's cup.
    void BeginLife() {
        constexpr int levels[] = {1, 9, 14, 30, 200}, days = 30;
        _game.Play("wait @game_window\nwait 2");
        if (_dice.Happens(0.5f)) BeLateForEvent();
        _game.Play(Format("level {0}", _dice.OneOf(levels)));
        auto& progress = _game.Get<dailychallenge::DailyChallengeFacade>().Progress();
        for (int day = 1; day <= days; ++day) progress.Set(engine::Date::Of(2026, 8, day), 1);
        _game.Get<gameplay::GameProfileManager>().SetLevelsCompleted(dailychallenge::Mode, days);
        if (_dice.Happens(0.8f)) _monkey.LookAround();  // the player isn't in the standings yet
        WinInEvent(_dice.Int(1, 20));
    }

    /// The event is there, but hasn't begun. When it has, an answer comes that doesn't know of it.
    void BeLateForEvent() {
        _game.Play(Format("server /liveops only {0}", _makers.FirstEvent().Name));
        _game.App.Background(60);  // a new session, in which the game asks for events
        _game.App.Run(1);
        _game.Play("server /liveops all\nserver /liveops late 50");
        _game.App.Background(60);
        _game.App.Run(1);
        _game.Play("server /liveops fine");
    }

    void WinInEvent(int levels, bool isSound = false) {
        _game.App.Run(5);  // the game may just have been started, with a late answer about consent
        const std::string script = Format("event {0}\nwin {1}", KindOfEvent(), levels);
        _diary.Note(script);
        _game.Play(script);  // there may be none, or no way to it
        if (isSound && IsSomethingWrong()) {
            _game.App.Back();
            _game.App.Run(30);  // the popup says: try again in a moment
            _game.Play(script);
            if (IsSomethingWrong()) _diary.Fault("a sound event can't be opened");
        }
        if (!Device().HasQuit() && _dice.Happens(0.5f)) _monkey.AskForVideo();
    }

    /// The kind of an event that is on: that of the life's first event, or another one when it is over.
    std::string_view KindOfEvent() {
        const std::string_view first = _makers.FirstEvent().Kind().Target;
        std::string_view other = first;
        for (const auto& event : _game.Get<events::EventsController>().Events()) {
            if (!event || event->State() == events::GeneralState::Finished) continue;
            if (_isFirst || event->Info().Target == first) return first;
            other = event->Info().Target;
        }
        return other;
    }

    static bool IsSomethingWrong() {
        const auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
        return windows && windows->GetTop() && windows->GetTop()->ScreenId() == "smth_wrong_popup";
    }

    void Act(int deeds) {
        for (; deeds > 0 && !Device().HasQuit(); --deeds) {
            Device().SetBackground(false);
            if (_dice.Happens(0.05f)) ChangeDisk();
            if (_dice.Happens(0.03f)) _makers.Act();
            if (_dice.Happens(0.003f)) WinInEvent(_dice.Int(1, 4));
            _monkey.Act();
        }
    }

    /// Downloads may find no room. What the player wins always does.
    void ChangeDisk() {
        constexpr std::uint64_t rooms[] = {0, 0, 30'000, 100'000};
        constexpr const char* broken[] = {
            nullptr, "com.quellmoor.rateus", "com.quellmoor.events.core", "wharf_cache"};
        const char* folder = _dice.OneOf(broken);
        _diary.Note(Format("on the disk is broken: {0}", folder ? folder : "nothing"));
        disk::Refuse(folder);
        const std::uint64_t room = _dice.OneOf(rooms);
        _diary.Note(Format("the disk has room for {0} bytes", room));
        disk::HaveRoomFor(room);
    }

    /// What is loaded or kept once makes memory jump now and then. Only a leak makes it grow all the time.
    void PlayForLong() {
        constexpr int stretches = 8, deeds = 500;
        constexpr double most = 1;  // megabytes in one stretch; levels differ in size
        Act(deeds);
        double before = engine::AllocatedMegabytes();
        bool isGrowing = true;
        for (int stretch = 0; stretch < stretches && isGrowing; ++stretch) {
            Act(deeds);
            const double now = engine::AllocatedMegabytes();
            _diary.Note(Format("memory: {0:0.0} MB, then {1:0.0} MB", before, now));
            isGrowing = now - before > most;
            before = now;
        }
        if (isGrowing) _diary.Fault("memory grows");
    }

    /// Wins a level while the disk can't keep up, and dies a moment later.
    [[noreturn]] void DieOnSlowDisk() {
        constexpr double frame = 1.0 / 60;
        const double moment = _dice.Range(0, 2);
        if (!Device().HasQuit() && _monkey.TapLastArrow()) {
            disk::BeSlow(20'000);
            _watch.GiveDisk(0.5);
            for (double time = 0; time < moment; time += frame) {
                _game.App.Time().Advance(frame);
                engine::Frames().Run(frame, false);
                ::usleep(static_cast<useconds_t>(frame * 1e6));
            }
        }
        disk::Die();
    }

    /// All servers and plugins answer again. So all events must be there, and some level can be won.
    void ProveThatItGoesOn(bool byWinning) {
        _diary.Note(byWinning ? "can a level be won?" : "is all there?");
        Device().SetBackground(false);
        _monkey.EndFaults();
        _game.App.Background(60);  // a new session, in which the servers are asked again
        _game.App.Run(5);
        _watch.ExpectEvents();
        const std::string fault = byWinning ? _monkey.WinLevel() : "";
        if (!fault.empty()) _diary.Fault("no level can be won: " + fault);
        _diary.AfterFrame();
    }

    Dice _dice;
    // Not chosen beside the device: in one call, each compiler would throw for another one of them first.
    const char* const _theme = _dice.OneOf(themes);
    Ledger _ledger;
    const bool _isFirst;
    shell::StartedGame _game;
    Diary _diary;
    Makers _makers;
    Watch _watch;
    Monkey _monkey;
};

}  // namespace

bool PlayOnce(const std::string& folder, std::uint64_t seed, const std::string& servers) {
    constexpr unsigned longest = 900;  // seconds: whoever hangs ends there
    ::alarm(longest);
    return Run(folder, seed, servers).Play();
}

}  // namespace chance
