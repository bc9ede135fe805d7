// A player's life by chance: the whole game with everything switched on, played without sense, killed in the
// middle of its work and started anew, again and again. Each time the player must have what they had, no more
// and no less, and in the end they can still win a level.
//   chance_test SEED [RUNS]     prints what went wrong, and keeps the folder of that run
//   chance_test FOLDER          that run once more
#include "core/storage/LocalStorage.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/data/Paths.h"
#include "engine/debug/Dump.h"
#include "engine/net/LocalServers.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "gameplay/records/GameProfileManager.h"
#include "servers/AllServers.h"
#include "services/overlay/InputLocker.h"
#include "tests/TempFolder.h"
#include "tests/chance/Disk.h"
#include "tests/chance/Ledger.h"
#include "tests/chance/Monkey.h"
#include "tests/shell/StartedGame.h"

#include <fcntl.h>
#include <malloc.h>
#include <spawn.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <iostream>

namespace chance {

namespace {

using engine::Format;

/// What happened in a run, and what was wrong with it.
class Diary {
public:
    explicit Diary(const std::string& folder)
        : _file(::open((folder + "/diary.txt").c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600)) {}
    ~Diary() { ::close(_file); }
    void Note(const std::string& line) {
        const std::string text = Format("{0} ", engine::Clock().Frame) + line + '\n';
        ::syscall(SYS_write, _file, text.data(), text.size());  // past the deadly disk
    }
    void Fault(const std::string& what) {
        _hasFaults = true;
        Note("FAULT: " + what);
    }
    bool HasFaults() const { return _hasFaults; }

private:
    const int _file;
    bool _hasFaults = false;
};

/// Watches the player's things from frame to frame.
class Watch {
public:
    Watch(Ledger& ledger, Diary& diary) : _ledger(ledger), _diary(diary) {
        if (ledger.Time().Utc) {
            _safe = ledger.Safe();
            _latest = ledger.Latest();
        }
        engine::Frames().AttachFirst(engine::Step::Begin, "chance", [this] { Begin(); });
        engine::Frames().Attach(engine::Step::Free, "chance", [this] { End(); });
    }

    /// From now on frames don't wait for the disk. It may take so long.
    void GiveDisk(double seconds) { _patience = seconds; }

private:
    void Begin() {
        disk::FrameBegins();
        if (!_now.empty() && engine::Clock().UnscaledTime - _changed >= _patience) _ledger.AllIsSafe();
    }
    void End() {
        const Possessions now = WhatThePlayerHas();
        if (!now.empty() && now != _now) {
            _now.empty() ? CompareWithEarlierRun(now) : CompareWithEarlierFrame(now);
            ExpectNoMore(now, "stars", "levels DailyChallenge");
            ExpectNoMore(now, "main levels", "levels Default");
            _now = now;
            _ledger.Set(now);
            _changed = engine::Clock().UnscaledTime;
        }
        const auto& time = dynamic_cast<engine::ManualTime&>(*engine::Clock().Source());
        FollowClock(time);
        WatchLock(engine::Clock().UnscaledTime);
        disk::FrameEnds();
    }
    void FollowClock(const engine::ManualTime& time) {
        const Ledger::Clock before = _ledger.Time();
        const double passed =
            static_cast<double>(time.Utc.Ticks() - before.Utc) / engine::Duration::PerSecond;
        const bool isSet = before.Utc != 0 && std::abs(passed - (time.Seconds - before.Seconds)) > 1;
        _ledger.Time() = {time.Seconds, time.Utc.Ticks(), before.WasSet || isSet};
        // A tournament may have ended meanwhile, without the points that its server hadn't got yet.
        if (passed > 600) _hasOldPoints = true;
    }
    void CompareWithEarlierRun(const Possessions& now) {
        if (!_latest.empty()) {
            for (const auto& [name, count] : now) Compare(name, count);
            for (const auto& [name, count] : _safe) {
                if (!now.contains(name) && !ComesLater(name)) Compare(name, 0);
            }
        }
        if (!core::ProjectContext::GetInstance<core::LocalStorage>()) return;
        core::ProjectContext::GetInstance<core::LocalStorage>()->UserDataRemoved.Add(
            engine::App::Current(), [this] {
                _diary.Note("all data removed");
                _isAnew = true;
            });
    }
    void Compare(const std::string& name, long count) {
        if (name.starts_with("points") && (_hasOldPoints || _ledger.Time().WasSet)) return;
        const long safe = _safe.contains(name) ? _safe.at(name) : 0;
        const long latest = _latest.contains(name) ? _latest.at(name) : 0;
        if (count >= std::min(safe, latest) && count <= std::max(safe, latest)) return;
        _diary.Fault(Format("{0} was {1}, then {2}, and is {3}", name, safe, latest, count));
    }
    void CompareWithEarlierFrame(const Possessions& now) {
        for (const auto& [name, count] : _now) {
            const long is = now.contains(name) ? now.at(name) : 0;
            if (is == count) continue;
            _diary.Note(Format("  {0}: {1} -> {2}", name, count, is));
            if (is < count && !MayShrink(name) && !_isAnew) _diary.Fault("it shrinks");
        }
        for (const auto& [name, count] : now) {
            if (_now.contains(name)) continue;
            _diary.Note(Format("  {0}: {1}", name, count));
            if (ComesLater(name) && _latest.contains(name)) Compare(name, count);
            _latest.erase(name);
        }
        _isAnew = false;
    }
    /// Each needs a win, and some wins bring none.
    void ExpectNoMore(const Possessions& now, const std::string& names, const std::string& wins) {
        long sum = 0;
        for (const auto& [name, count] : now) sum += name.starts_with(names) ? count : 0;
        if (sum > now.at(wins)) _diary.Fault(Format("{0} {1}, but {2} {3}", sum, names, now.at(wins), wins));
    }
    void WatchLock(double seconds) {
        constexpr double longest = 20;
        if (!services::InputLocker::IsLocked()) _unlocked = seconds;
        if (seconds - _unlocked < longest) return;
        _diary.Fault("input is locked");
        _unlocked = seconds;
    }

    Ledger& _ledger;
    Diary& _diary;
    Possessions _safe, _latest, _now;
    double _changed = 0, _patience = 0;
    double _unlocked = 1e18;
    bool _isAnew = false;
    bool _hasOldPoints = false;
};

struct Plan {
    explicit Plan(std::uint64_t seed) : Dice(seed) {}
    engine::RandomSource Dice;

    template <class T, std::size_t N>
    const T& OneOf(const T (&things)[N]) {
        return things[static_cast<std::size_t>(Dice.Int(0, static_cast<int>(N)))];
    }
};

/// Wins a level while the disk can't keep up, and dies a moment later.
[[noreturn]] void DieOnSlowDisk(Monkey& monkey, engine::TestApp& app, Watch& watch, Plan& plan) {
    constexpr double frame = 1.0 / 60;
    disk::BeSlow(20'000);
    const double moment = plan.Dice.Range(0, 2);
    if (monkey.TapLastArrow()) {
        watch.GiveDisk(0.5);
        for (double time = 0; time < moment; time += frame) {
            app.Time().Advance(frame);
            engine::Frames().Run(frame, false);
            ::usleep(static_cast<useconds_t>(frame * 1e6));
        }
    }
    disk::Die();
}

/// One run of the game, from its start to its end or death. 0: nothing was wrong.
int PlayOnce(const std::string& folder, std::uint64_t seed, const std::string& servers) {
    ::alarm(900);  // whoever hangs ends there
    Plan plan(seed);
    Ledger ledger(folder + "/ledger");
    const Ledger::Clock before = ledger.Time();
    constexpr const char* devices[] = {"phone", "narrow", "tablet"};
    constexpr const char* languages[] = {"en-US", "de-DE", "ar-SA", "pt-BR", "ja-JP"};
    constexpr double pauses[] = {1, 1, 1, 30, 600, 3600 * 5, 3600 * 24, 3600 * 50, -3600 * 26};
    engine::TestApp::Options device;
    device.Device = plan.OneOf(devices);
    device.IsLandscape = plan.Dice.Int(0, 4) == 0;
    device.Language = plan.OneOf(languages);
    device.Seed = seed;
    device.Data = folder + "/data";
    const double pause = plan.OneOf(pauses);

    shell::StartedGame game(device, {}, [&](engine::TestApp& app) {
        engine::UseLocalServers(servers);
        Monkey::TellAll("fine");
        engine::Log().Silent = true;
        app.Time().Utc = engine::Date::Of(2026, 8, 31, 10, 0, 0, engine::DateKind::Utc);
        if (!before.Utc) return;
        app.Time().Seconds = before.Seconds + std::abs(pause);
        app.Time().Utc = engine::Date(before.Utc, engine::DateKind::Utc) + engine::Duration::Seconds(pause);
    });
    Diary diary(folder);
    diary.Note(Format("{0} {1} after {2:0} s", device.Device, device.Language, pause));
    engine::Log().Message.Add(
        engine::App::Current(), [&](engine::LogKind kind, const std::string& text, const std::string&) {
            if (kind == engine::LogKind::Info) return;
            diary.Note((kind == engine::LogKind::Error ? "ERROR: " : "WARNING: ") + text);
        });
    engine::App::Current().Failed.Add(engine::App::Current(),
        [&](const std::string& where, const std::string& text) { diary.Fault(where + ": " + text); });
    Watch watch(ledger, diary);
    Monkey monkey(game.App, seed, [&](const std::string& deed) { diary.Note(deed); });

    if (!before.Utc) {
        constexpr int levels[] = {1, 9, 14, 30, 200};
        game.Play(Format("wait @game_window\nwait 2\nlevel {0}", plan.OneOf(levels)));
        // One level is missing for the month's cup.
        for (int day = 1; day < 31; ++day) {
            game.Get<dailychallenge::DailyChallengeFacade>().Progress().Set(
                engine::Date::Of(2026, 8, day), 1);
        }
        game.Get<gameplay::GameProfileManager>().SetLevelsCompleted(gameplay::GameMode::DailyChallenge, 30);
    }
    enum class End { OnDisk, OnSlowDisk, BetweenFrames, Quit, Proof };
    constexpr End ends[] = {
        End::OnDisk, End::OnDisk, End::OnDisk, End::OnSlowDisk, End::BetweenFrames, End::Quit, End::Proof};
    const End end = plan.OneOf(ends);
    const int deeds = plan.Dice.Int(1, 100);
    for (int i = 0; i < deeds && !game.App.Device().HasQuit(); ++i) {
        if (game.App.Device().InBackground()) game.App.Device().SetBackground(false);
        monkey.Act();
    }
    if (end == End::OnDisk) {
        diary.Note("dies on the disk");
        disk::DieAfter(plan.Dice.Int(1, 30));
        for (int i = 0; i < 200 && !game.App.Device().HasQuit(); ++i) {
            if (game.App.Device().InBackground()) game.App.Device().SetBackground(false);
            monkey.Act();
        }
    }
    if (diary.HasFaults()) return 1;
    if (end == End::OnSlowDisk && !game.App.Device().HasQuit()) DieOnSlowDisk(monkey, game.App, watch, plan);
    if (end == End::OnDisk || end == End::BetweenFrames) disk::Die();
    if (end == End::Proof && !game.App.Device().HasQuit()) {
        diary.Note("can a level be won?");
        game.App.Device().SetBackground(false);
        monkey.EndFaults();
        if (const std::string fault = monkey.WinLevel(); !fault.empty()) {
            diary.Fault("no level can be won: " + fault);
            game.App.Shot(folder + "/stuck.png");
            (void)engine::Files().Write(folder + "/stuck.txt", engine::Dump());
        }
    }
    diary.Note(Format("memory {0}", ::mallinfo2().uordblks / 1024));
    return diary.HasFaults();
}

/// Another program, since servers and a death don't suit each other. Empty: nothing was wrong.
std::string RunGame(const std::string& folder, std::uint64_t seed, const std::string& servers) {
    std::string words[] = {"/proc/self/exe", "--once", folder, std::to_string(seed), "--servers", servers};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t game = 0;
    if (::posix_spawn(&game, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ) != 0)
        return "it can't be started";
    int state = 0;
    ::waitpid(game, &state, 0);
    if (WIFSIGNALED(state))
        return WTERMSIG(state) == SIGKILL ? "" : WTERMSIG(state) == SIGALRM ? "it hangs" : "it crashed";
    return WEXITSTATUS(state) == 0 ? "" : "see its diary";
}

int PlayLife(std::uint64_t seed, int runs, int first) {
    const engine::Services services;
    const std::string keep = Format("/tmp/chance.{0}", seed);
    if (first == 1) std::filesystem::remove_all(keep);
    servers::LocalServer server;
    servers::ServeAll(server, engine::Paths().Shipped.parent_path());
    server.Start();
    int faults = 0;
    for (int run = first; run <= runs; ++run) {
        const std::string folder = Format("{0}/{1}", keep, run);
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder + "/data");
        if (run > 1) {
            const std::string last = Format("{0}/{1}", keep, run - 1);
            std::filesystem::copy(last + "/data", folder + "/data", std::filesystem::copy_options::recursive);
            std::filesystem::copy(last + "/ledger", folder + "/ledger");
        }
        std::string fault = RunGame(folder, seed * 1000 + static_cast<std::uint64_t>(run), server.Url());
        const std::string diary = engine::Files().Read(folder + "/diary.txt").ValueOr("");
        if (const auto at = diary.find("FAULT: "); at != diary.npos)
            fault += diary.substr(at, diary.find('\n', at) - at);
        if (fault.empty()) continue;
        std::cout << folder << ": " << fault << std::endl;
        ++faults;
    }
    std::cout << "seed " << seed << ": " << runs << " runs, " << faults << " faults\n";
    return faults != 0;
}

}  // namespace

}  // namespace chance

int main(int count, char** words) {
    using namespace chance;
    if (count == 6 && std::string_view(words[1]) == "--once")
        return PlayOnce(words[2], std::stoull(words[3]), words[5]);
    return PlayLife(
        std::stoull(words[1]), count > 2 ? std::stoi(words[2]) : 20, count > 3 ? std::stoi(words[3]) : 1);
}
