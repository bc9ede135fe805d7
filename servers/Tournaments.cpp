#include "core/serializer/Records.h"
#include "servers/AllServers.h"
#include "tournaments/records/Messages.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <mutex>
#include <optional>
#include <sstream>

namespace servers {

namespace {

using namespace tournaments;

constexpr std::int64_t Hour = 3600, Day = 24 * Hour;
constexpr std::int64_t FirstMonday = 4 * Day;    // in 1970
constexpr std::int64_t WeekendBegins = 4 * Day;  // after Monday's midnight: on Friday

/// Tournaments follow one another: from Monday to Thursday, and from Friday to Sunday. All facts about a
/// tournament follow from its number, so there is one for every date.
struct Round {
    std::int64_t Number = 0;
    int Zone = 0;  // hours from UTC, because a tournament begins at the player's midnight

    static Round At(std::int64_t time, int zone) {
        const std::int64_t sinceMonday = time + zone * Hour - FirstMonday;
        const std::int64_t week = sinceMonday / (7 * Day);
        return {2 * week + (sinceMonday % (7 * Day) >= WeekendBegins ? 1 : 0), zone};
    }
    bool IsWeekend() const { return Number % 2 == 1; }
    std::int64_t Start() const {
        return FirstMonday + Number / 2 * 7 * Day + (IsWeekend() ? WeekendBegins : 0) - Zone * Hour;
    }
    std::int64_t End() const { return Round{Number + 1, Zone}.Start(); }
    /// The last day of the tournament, such as 20260816.
    std::uint32_t LastDay() const {
        const engine::Date last = engine::Date::FromUnix(End() + Zone * Hour - Day);
        return static_cast<std::uint32_t>((last.Year() * 100 + last.Month()) * 100 + last.Day());
    }
    /// The avatar that players can win in a weekend's tournament. It changes each weekend, and can only be
    /// won.
    std::uint32_t Avatar() const {
        constexpr std::int64_t first = 17, count = 8;
        return static_cast<std::uint32_t>(first + Number / 2 % count);
    }
    std::string Name() const { return IsWeekend() ? "weekend" : "midweek"; }
    std::string Id() const { return Name() + "-" + std::to_string(LastDay()); }
};

/// A number that looks random, but is always the same for the same arguments.
std::uint64_t Mixed(std::uint64_t number) {
    number += 0x9E3779B97F4A7C15u;
    number = (number ^ (number >> 30)) * 0xBF58476D1CE4E5B9u;
    number = (number ^ (number >> 27)) * 0x94D049BB133111EBu;
    return number ^ (number >> 31);
}
double Chance(std::uint64_t number) {
    return static_cast<double>(Mixed(number) >> 11) * 0x1p-53;
}

// ---- The player

constexpr int LevelsToPlace = 3;
constexpr int UsualPace = 7, Slowest = 3, Fastest = 200;  // points a day

/// All data about a player. The server doesn't store them: they are a text in its answers, and come back with
/// the next request.
struct Player {
    int Zone = 0;  // hours from UTC, as the game reported it last
    Round Joined;  // the player's tournament
    int LevelsLeft = LevelsToPlace;
    std::int64_t Since = 0;  // the time of the last point or level
    int Pace = UsualPace;    // the rivals' pace, which is the player's own pace in the last tournament
    int Points = 0;
    int Best = 0;  // the most points for one level
    // The time when the player joined the first tournament; reset when the next one begins.
    std::int64_t Placed = 0;
    int Group = 0;  // the group that the game has given to the player; 0: none

    static std::optional<Player> Read(const std::string& state) {
        std::istringstream in(state);
        Player player;
        char version = 0;
        in >> version >> player.Zone >> player.Joined.Number >> player.Joined.Zone >> player.LevelsLeft >>
            player.Since >> player.Pace >> player.Points;
        if (!in || (version != 'a' && version != 'b')) return std::nullopt;
        // Older versions of this server wrote no such values.
        in >> player.Best >> player.Placed >> player.Group;
        // Older versions of this server wrote the pace in fifths of a point an hour.
        if (version == 'a') player.Pace = player.LevelsLeft > 0 ? UsualPace : player.Pace * 24 / 5;
        return player;
    }
    std::string Write() const {
        std::ostringstream out;
        out << "b " << Zone << ' ' << Joined.Number << ' ' << Joined.Zone << ' ' << LevelsLeft << ' ' << Since
            << ' ' << Pace << ' ' << Points << ' ' << Best << ' ' << Placed;
        if (Group > 0) out << ' ' << Group;
        return out.str();
    }

    /// The time at which rivals begin to win points. If a player joins in the middle of a tournament, the
    /// rivals are only half a day ahead.
    std::int64_t RivalsBegin() const { return std::max(Joined.Start(), Placed - 12 * Hour); }

    /// Sets the player's time zone and group. If the game reports no change, the old ones stay.
    void Take(const TournamentsRequestData& reported) {
        constexpr auto unchanged = TournamentsRequestData::Unchanged;
        if (reported.TimeZone != unchanged) Zone = std::clamp(reported.TimeZone, -12, 12);
        if (reported.ScoreGroup != unchanged) Group = reported.ScoreGroup;
    }
    void Win(const TournamentsRequestGameData& level) {
        Since = std::max(Since, level.Time);
        if (LevelsLeft > 0) {
            if (--LevelsLeft == 0) Placed = level.Time;
            return;
        }
        Points += level.Score;
        Best = std::max(Best, level.Score);
    }
    void Join(Round round) {
        if (LevelsLeft == 0) {
            const std::int64_t played = Joined.End() - std::max(Joined.Start(), Placed);
            const std::int64_t days = std::max<std::int64_t>((played + Day - 1) / Day, 1);
            Pace = static_cast<int>(std::clamp<std::int64_t>((Points + days / 2) / days, Slowest, Fastest));
            Placed = 0;
        }
        Joined = round;
        Points = Best = 0;
    }
};

// ---- The rivals

constexpr std::array PlayerNames{"Maren",
    "Tuomas",
    "Ilse",
    "Okoro",
    "Nadia",
    "Ferran",
    "Sumi",
    "Halvard",
    "Beatriz",
    "Łukasz",
    "Zoë",
    "Ingrid",
    "Þóra",
    "João",
    "Çağla",
    "Mateo",
    "Siobhán",
    "Håkon",
    "Renée",
    "Tomás",
    "Amélie",
    "Jürgen",
    "Wanjiru",
    "Kofi",
    "Лена",
    "Миша",
    "Оксана",
    "Тимур",
    "Вера",
    "Ярослав",
    "Ελένη",
    "Νίκος",
    "Σοφία",
    "Δημήτρης",
    "Άννα",
    "ليلى",
    "يوسف",
    "مريم",
    "عمر",
    "سلمى",
    "小雨",
    "明月",
    "子涵",
    "大海",
    "思远",
    "ฝน",
    "ต้น",
    "มะลิ",
    "ภูมิ"};

/// A rival wins levels hour by hour. A player with the same pace as in the last tournament wins a medal; the
/// first place needs a fifth more. Whoever wins far more than that brings the rivals along.
TournamentsResponseTournamentLeaderboardData Rival(const Player& player, int index, std::int64_t now) {
    const Round& round = player.Joined;
    const auto seed = static_cast<std::uint64_t>(round.Number) * 1000 + static_cast<std::uint64_t>(index);
    const double strength = std::pow(Chance(seed), 1.5) * 1.15 + 0.05;
    const double anHour = strength * player.Pace / 24;
    TournamentsResponseTournamentLeaderboardData row;
    const auto number = static_cast<std::size_t>(index);
    const auto start =
        static_cast<std::size_t>(Mixed(static_cast<std::uint64_t>(round.Number)) % PlayerNames.size());
    row.Name = PlayerNames[(start + number) % PlayerNames.size()];
    if (number >= PlayerNames.size()) row.Name += " " + std::to_string(number / PlayerNames.size() + 1);
    double points = 0;
    for (std::int64_t time = player.RivalsBegin() + Hour; time <= std::min(now, round.End()); time += Hour) {
        points += anHour * 2 * Chance(seed * 1000 + static_cast<std::uint64_t>(time / Hour));
        if (static_cast<int>(points) == row.Sum) continue;
        row.Sum = static_cast<int>(points);
        row.SumSince = time;
    }
    row.Sum = static_cast<int>(std::max(points, points / 3 + strength * player.Points / 2));
    constexpr int avatars = 16;  // avatars that are free for every player; some rivals have none
    row.AvatarId = static_cast<std::uint32_t>(Mixed(seed + 7) % (avatars + 4));
    if (row.AvatarId > avatars) row.AvatarId = 0;
    row.BestLevel = std::min(row.Sum, 1 + static_cast<int>(Mixed(seed + 9) % 9));
    row.BestSince = row.SumSince;
    return row;
}

struct Trophy {
    const char* Medal;
    int LastPlace;
    std::uint32_t Number;

    /// The award's number in content/awards/catalog.xml: 202608161 is a gold medal.
    std::uint32_t AwardIn(const Round& round) const { return round.LastDay() * 10 + Number; }
};
constexpr Trophy Trophies[] = {{"gold", 1, 1}, {"silver", 2, 2}, {"bronze", 3, 3}, {"copper", 10, 4}};
constexpr const char* MainBoard = "total_score";
constexpr const char* SecondBoard = "max_score";
constexpr int AvatarPlaces = 6;  // the places that win the weekend's avatar
constexpr int PrizePlace = static_cast<int>(TournamentsAvatarGiveType::PrizePlace);

/// A package that all tournaments use instead of their own, for authors who make a new one: `server
/// /tournaments package spring`. Empty: each tournament has its own package.
class LookToTry {
public:
    explicit LookToTry(std::filesystem::path resources) : _resources(std::move(resources)) {}

    std::string NameOf(const Round& round) const {
        const std::lock_guard lock(_lock);
        return _name.empty() ? round.Name() : _name;
    }
    std::string Follow(const std::string& line) {
        std::istringstream words(line);
        std::string word, name;
        words >> word >> name;
        if (word != "package") return "no such wish: " + line;
        if (!name.empty() && !std::filesystem::is_regular_file(_resources / ("tournaments_" + name)))
            return "no package yet: ./fletch content make content/tournaments/" + name;
        const std::lock_guard lock(_lock);
        _name = name;
        return {};
    }

private:
    const std::filesystem::path _resources;
    mutable std::mutex _lock;
    std::string _name;
};

/// Commands for scripts, besides the faults that all servers have: `server /tournaments rivals 500`.
struct Wishes {
    LocalServer& Server;
    std::shared_ptr<LookToTry> Look;

    LocalServer::Number Rivals = Server.NumberFor("/tournaments rivals", 49);
    /// The number of boards: 1, or 2 with a board for the best level.
    LocalServer::Number Boards = Server.NumberFor("/tournaments boards", 1);
    /// The server refuses all requests, and tells games to come again after this many seconds. 0: it answers.
    LocalServer::Number BusySeconds = Server.NumberFor("/tournaments busy");
    /// The server's clock is ahead of the game's by this many seconds.
    LocalServer::Number ClockSeconds = Server.NumberFor("/tournaments clock");
    /// If a script sets this to 1, the server has lost all tournaments.
    LocalServer::Number Forgets = Server.NumberFor("/tournaments forgets");
    LocalServer::Number IsSilent = Server.NumberFor("/tournaments silent");
    /// If a script sets this to 1, answers have no standings.
    LocalServer::Number IsBare = Server.NumberFor("/tournaments bare");
    /// If a script sets this to 1, the next tournament has no trophies, and no game takes it. With 2, the
    /// result of the last one is missing.
    LocalServer::Number Mistake = Server.NumberFor("/tournaments mistake");
    /// If a script sets this to 1, the server sends its time in milliseconds instead of seconds.
    LocalServer::Number HasMilliseconds = Server.NumberFor("/tournaments milliseconds");

    std::string Time(std::int64_t now) const { return std::to_string(HasMilliseconds ? now * 1000 : now); }
};

TournamentsResponseTournamentInfoData InfoOf(const Round& round, const Wishes& wishes) {
    const std::string name = wishes.Look->NameOf(round);
    TournamentsResponseTournamentInfoData info{.Name = name,
        .Wharf = "tournaments_" + name,
        .IsSilent = wishes.IsSilent != 0,
        .StartTime = round.Start(),
        .EndTime = round.End(),
        .HasMaxScore = wishes.Boards > 1,
        .HasTotalScore = true};
    for (const Trophy& trophy : Trophies) {
        const std::uint32_t award = trophy.AwardIn(round);
        info.Trophies.push_back({award, MainBoard, trophy.Medal, trophy.LastPlace});
        if (info.HasMaxScore) info.Trophies.push_back({award, SecondBoard, trophy.Medal, trophy.LastPlace});
    }
    if (round.IsWeekend()) info.Avatars.push_back({round.Avatar(), MainBoard, AvatarPlaces, 0, PrizePlace});
    return info;
}

TournamentsResponseTournamentData Tell(const Player& player, std::int64_t now, const Wishes& wishes) {
    const Round& round = player.Joined;
    TournamentsResponseTournamentData told{.Uuid = round.Id(),
        .GamesLeft = player.LevelsLeft,
        .TimeZone = round.Zone,
        .ScoreGroup = player.Group,
        .Info = InfoOf(round, wishes)};
    if (player.LevelsLeft > 0) return told;
    int place = 1;
    for (int i = 0; i < wishes.Rivals; ++i) {
        told.Scores.push_back(Rival(player, i, now));
        const auto& row = told.Scores.back();
        if (row.Sum > player.Points || (row.Sum == player.Points && row.SumSince < player.Since)) ++place;
    }
    told.Scores.push_back({.Name = "You",
        .IsPlayer = true,
        .BestLevel = player.Best,
        .BestSince = player.Since,
        .Sum = player.Points,
        .SumSince = player.Since});
    if (now < round.End() || player.Points == 0) return told;

    for (const Trophy& trophy : Trophies) {
        if (place > trophy.LastPlace) continue;
        const std::string id = std::string(trophy.Medal) + "-" + std::to_string(round.LastDay());
        told.Achievements.push_back({id, trophy.AwardIn(round), MainBoard, trophy.Medal, false, round.End()});
        break;
    }
    if (round.IsWeekend() && place <= AvatarPlaces)
        told.AchievedAvatars.push_back({round.Avatar(), MainBoard, round.End(), PrizePlace});
    return told;
}

/// A level counts for the tournament in which it was won. If it arrives too late for that, it counts for the
/// next one.
TournamentsResponseData AnswerTo(
    Player& player, TournamentsRequestData request, std::int64_t now, const Wishes& wishes) {
    player.Take(request);
    TournamentsResponseData answer;
    if (now >= player.Joined.End()) {
        std::erase_if(request.Games, [&](const auto& level) {
            if (level.Time >= player.Joined.End()) return false;
            player.Win(level);
            return true;
        });
        answer.Result = Tell(player, now, wishes);
        // No tournament comes twice, though it may still be Sunday: summer time has ended, or the player flew
        // west. The next one then begins at midnight.
        Round next = Round::At(now, player.Zone);
        next.Number = std::max(next.Number, player.Joined.Number + 1);
        player.Join(next);
    }
    for (const auto& level : request.Games) player.Win(level);
    answer.Running = Tell(player, now, wishes);
    return answer;
}

void Serve(const httplib::Request& request, httplib::Response& response, const Wishes& wishes) {
    const std::int64_t now = LocalServer::Now(request) + wishes.ClockSeconds;
    response.set_header("X-Quell-Time", wishes.Time(now));
    if (wishes.BusySeconds > 0) {
        response.status = 503;
        response.set_header("X-Quell-Update-Time", std::to_string(now + wishes.BusySeconds));
        return;
    }
    const auto asked = core::ReadRecord<TournamentsRequestData>(request.body);
    if (!asked) {
        response.status = 400;
        return;
    }
    auto player = Player::Read(request.get_header_value("X-Quell-State"));
    const bool isKnown = player && !wishes.Forgets;
    if (!isKnown) {
        player.emplace();
        player->Take(*asked);
        player->Join(Round::At(now, player->Zone));
    }
    auto answer = AnswerTo(*player, *asked, now, wishes);
    // A game that sends no state is new here, or has lost its data. If it still has a tournament, that ends.
    if (!isKnown) answer.Result = TournamentsResponseTournamentData{.Uuid = "unknown", .Status = "not.found"};

    if (wishes.Mistake == 1) answer.Running->Info->Trophies.clear();
    if (wishes.Mistake == 2 && isKnown) answer.Result.reset();
    for (auto* told : {&answer.Running, &answer.Result}) {
        if (*told && wishes.IsBare) (*told)->Scores.clear();
    }

    // Rivals win levels hour by hour. Every open game asks again in exactly this second, so a server with
    // many players must tell them different ones.
    const std::int64_t next = std::min((now / Hour + 1) * Hour, player->Joined.End()) + 1;
    response.set_header("X-Quell-Update-Time", std::to_string(next));
    response.set_header("X-Quell-State", player->Write());
    Answer(response, *core::WriteRecord(answer));
}

}  // namespace

/// Tournaments with invented rivals. This server stores nothing: the player's state is in its answers.
void ServeTournaments(LocalServer& server, const std::filesystem::path& project) {
    const auto look = std::make_shared<LookToTry>(project / "servers" / "resources");
    const Wishes wishes{server, look};
    server.OnScript("/tournaments", [look](const std::string& line) { return look->Follow(line); });
    server.Post("/tournaments/2.0", [wishes](const httplib::Request& request, httplib::Response& response) {
        Serve(request, response, wishes);
    });
    server.Get(
        "/tournaments/timestamp", [wishes](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Quell-Time", wishes.Time(LocalServer::Now(request) + wishes.ClockSeconds));
        });
}

}  // namespace servers
