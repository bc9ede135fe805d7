// Plays a month in a minute, by the plan beside this file: the real game is closed, killed and started again
// with the same data. After each visit its saved data must agree with what the player has seen.
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Script.h"
#include "engine/debug/TestApp.h"
#include "engine/net/LocalServers.h"
#include "engine/plugins/Notifications.h"
#include "servers/AllServers.h"
#include "shell/startup/Start.h"
#include "tests/TempFolder.h"
#include "tools/Verbs.h"
#include "tools/month/Books.h"
#include "tools/month/Person.h"

#include <algorithm>
#include <cstdio>
#include <optional>
#include <sstream>
#include <utility>

namespace tools {

namespace {

struct Visit {
    int Day = 0;
    engine::Duration Time;
    std::string Name, Script;
};

/// Reads `day 3 08:10`, or `day 3-9 08:10` for several days, and the lines below with what the player does.
std::vector<Visit> ReadPlan(const engine::Path& file) {
    std::vector<Visit> visits;
    std::istringstream lines(OrStop(engine::Files().Read(file)));
    int first = 0, last = 0, hour = 0, minute = 0;
    std::size_t latest = 0;  // the index of the first visit to which the next line of the plan belongs
    for (std::string line; std::getline(lines, line);) {
        const bool isOne = std::sscanf(line.c_str(), "day %d %d:%d", &first, &hour, &minute) == 3;
        if (isOne) last = first;
        if (isOne || std::sscanf(line.c_str(), "day %d-%d %d:%d", &first, &last, &hour, &minute) == 4) {
            latest = visits.size();
            for (int day = first; day <= last; ++day) {
                visits.push_back({day,
                    engine::Duration::Minutes(hour * 60 + minute),
                    engine::Format("day {0} {1:00}:{2:00}", day, hour, minute),
                    ""});
            }
            continue;
        }
        for (std::size_t i = latest; i < visits.size(); ++i) visits[i].Script += line + "\n";
    }
    if (visits.empty()) throw std::runtime_error(file.string() + " has no visits");
    std::ranges::stable_sort(visits, {}, [](const Visit& visit) { return std::pair(visit.Day, visit.Time); });
    return visits;
}

/// The game of one player through all visits. The servers don't know that its time isn't real.
class Month {
public:
    /// `language` is for all days; empty: the plan chooses it.
    Month(const engine::TestApp::Options& device, const std::string& language, engine::Path pictures)
        : _device(device), _language(language), _person(_diary, std::move(pictures)) {
        servers::ServeAll(_servers, engine::Paths().Shipped.parent_path());
        _servers.Start();
    }

    void Play(const Visit& visit) {
        _diary.BeginVisit(visit.Name);
        const engine::Date now = TimeOf(visit);
        NoteReminders(now);
        if (_app) {
            ComeBack(now);
        } else {
            Start(now);
        }
        _end = End::Closed;
        _app->Run(5);
        Compare("at the start");
        if (const auto played = engine::Scripts().Play(visit.Script, visit.Name); !played) {
            _person.TakePicture("failed");
            throw std::runtime_error(played.Fault());
        }
        _app->Run(1);
        Compare("at the end");
        _person.LookAtEvents();
        _diary.NoteSize(_device.Data);
        if (_end == End::Killed) {
            KeepData();
        } else {
            _app->Device().SetBackground(true);
        }
        _reminders = engine::Notifications().Waiting();
        if (_end == End::AtHome) return;
        if (_end == End::Closed) _app->Device().Quit();
        _app.reset();
        if (_end == End::Killed) RestoreData();
    }
    const Diary& Notes() const { return _diary; }

private:
    enum class End { Closed, AtHome, Killed };

    engine::Date TimeOf(const Visit& visit) const {
        constexpr int firstDay = 3;  // a Monday in August
        return engine::Date::Of(2026, 8, firstDay, 0, 0, 0, engine::DateKind::Utc) +
               engine::Duration::Days(visit.Day - 1) + visit.Time + _clockIsAhead;
    }
    void Start(engine::Date now) {
        if (!_language.empty()) _device.Language = _language;
        _app.emplace(_device);
        _app->Time().Offset = {};  // the times in the plan are those of the player's clock
        _app->Time().Utc = now;
        engine::UseLocalServers(_servers.Url());
        engine::Log().Silent = true;
        shell::StartGame({.Open = "", .Theme = _theme});
        AddWords();
    }
    void ComeBack(engine::Date now) {
        _app->Time().Advance((now - _app->Time().Utc).TotalSeconds());
        _app->Device().SetBackground(false);
    }

    /// Notes the reminders that the device has shown since the player left.
    void NoteReminders(engine::Date now) {
        for (const auto& reminder : _reminders) {
            if (reminder.What.At.As(now.Kind()) > now) continue;  // here, local time is UTC
            _diary.Note(
                Diary::Sort::Reminder, reminder.What.At.Format("dd.MM. HH:mm") + " " + reminder.What.Title);
        }
        _reminders.clear();
    }

    // A killed game leaves exactly what is on the disk at this moment.
    engine::Path Kept() const { return _device.Data + ".kept"; }
    void KeepData() { std::filesystem::copy(_device.Data, Kept(), std::filesystem::copy_options::recursive); }
    void RestoreData() {
        std::filesystem::remove_all(_device.Data);
        std::filesystem::rename(Kept(), _device.Data);
    }

    void Compare(const char* when) {
        for (const std::string& fault : CompareBooks(_diary, engine::Path(_device.Data) / "events.log"))
            _diary.Complain(std::string(when) + ": " + fault);
    }

    void AddWords() {
        using Words = const std::vector<std::string>&;
        const auto add = [](const char* verb, const char* usage, std::function<void(Words)> act) {
            engine::Scripts().Add(
                verb, usage, "", [act](const engine::ScriptBook::Call& call) -> engine::Result<void> {
                    act(call.Words);
                    return {};
                });
        };
        add("levels", "COUNT", [this](Words words) { _person.WinLevels(std::stoi(words[0])); });
        add("lose", "[video]", [this](Words words) { _person.LoseLevel(!words.empty()); });
        add("hints", "COUNT", [this](Words words) { _person.UseHints(std::stoi(words[0])); });
        add("menu", "", [this](Words) { _person.GoToMenu(); });
        add("today", "", [this](Words) { _person.PlayToday(); });
        add("calendar", "DAYS", [this](Words words) { _person.FillCalendar(std::stoi(words[0])); });
        add("event", "NAME|any LEVELS", [this](Words words) {
            _person.PlayEvent(words[0], std::stoi(words[1]));
        });
        add("standings", "", [this](Words) { _person.LookAtStandings(); });
        add("awards", "", [this](Words) { _person.LookAtAwards(); });
        add("switch", "SETTING", [this](Words words) { _person.Switch(words[0]); });
        add("picture", "NAME", [this](Words words) { _person.TakePicture(words[0]); });
        // These words of the plan say how the visit ends.
        add("home", "", [this](Words) { _end = End::AtHome; });
        add("killed", "", [this](Words) { _end = End::Killed; });
        // These words of the plan change the device, from the game's next start on.
        add("language", "CODE", [this](Words words) { _device.Language = words[0]; });
        add("theme", "NAME", [this](Words words) { _theme = words[0]; });
        add("clock", "DAYS", [this](Words words) {
            _clockIsAhead = engine::Duration::Days(std::stoi(words[0]));
        });
    }

    engine::TestApp::Options _device;
    const std::string _language;
    std::string _theme;
    engine::Duration _clockIsAhead;
    servers::LocalServer _servers;
    Diary _diary;
    Person _person;
    End _end = End::Closed;
    // The reminders that the game had planned when the player left.
    std::vector<engine::NotificationCenter::Scheduled> _reminders;
    std::optional<engine::TestApp> _app;  // exists while the game runs or is in the background
};

}  // namespace

int PlayMonth(Arguments arguments) {
    engine::TestApp::Options device;
    std::string language;
    const engine::Path plans = engine::Paths().Shipped.parent_path() / "tools/month";
    engine::Path pictures, planned = plans / "plan.txt";
    std::vector<std::string> words(arguments.begin(), arguments.end());
    TakeOption(words, "--device", device.Device);
    TakeOption(words, "--lang", language);
    TakeOption(words, "--data", device.Data);
    TakeOption(words, "--pictures", pictures);
    TakeOption(words, "--plan", planned);
    device.IsLandscape = std::erase(words, "--landscape") > 0;
    std::int64_t days = 31;
    if (words.size() > 1 || (words.size() == 1 && !engine::ParseWhole(words[0], days))) {
        std::printf("fletch month [DAYS] [--device %s] [--landscape] [--lang CODE]\n"
                    "  [--plan FILE] [--pictures FOLDER] [--data FOLDER]: an empty one, which stays\n",
            engine::ProfileNames().data());
        return 2;
    }
    if (!engine::Files().Exists(planned)) planned = plans / planned;
    const auto plan = ReadPlan(planned);
    const TempFolder data;
    if (device.Data.empty()) device.Data = data.Path();
    Month month(device, language, pictures);
    int result = 0;
    try {
        for (const Visit& visit : plan) {
            if (visit.Day <= days) month.Play(visit);
        }
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        result = 1;
    }
    std::printf("%s", month.Notes().Text().c_str());
    if (!words.empty() && plan.back().Day < days) std::printf("the plan ends on day %d\n", plan.back().Day);
    for (const std::string& fault : month.Notes().Complaints) std::printf("%s\n", fault.c_str());
    return month.Notes().Complaints.empty() ? result : 1;
}

}  // namespace tools
