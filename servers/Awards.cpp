#include "awards/state/AwardsManager.h"
#include "core/serializer/Records.h"
#include "engine/data/ValueText.h"
#include "engine/data/Zip.h"
#include "engine/draw/Pixels.h"
#include "servers/AllServers.h"
#include "servers/AwardBook.h"
#include "servers/EventRounds.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <iterator>
#include <memory>
#include <mutex>
#include <sstream>

namespace servers {

namespace {

using namespace awards;

/// Two services of the makers. One has the list of all awards, the other one has the awards of each player.
/// The awards that players have won are forgotten when the program ends.
class AwardsService {
public:
    explicit AwardsService(const std::filesystem::path& project) {
        AddBook(project / "content/awards/catalog.xml", project / "content/awards", "");
        std::error_code none;
        for (const auto& event : std::filesystem::directory_iterator(project / "servers/liveops", none)) {
            const std::string name = event.path().filename();
            AddBook(event.path() / "awards.xml", project / "content/events" / name / "art", name + "/");
        }
    }

    void Catalog(const httplib::Request& request, httplib::Response& response) {
        const std::lock_guard lock(_lock);
        AwardsCatalogResponseModel catalog{.cdn = {"http://servers.test/awards/pictures/"}};
        const auto now = engine::Date::FromUnix(LocalServer::Now(request));
        for (const Shelf& shelf : _shelves) {
            auto some = shelf.Book.ToCatalog(now, request.get_header_value("accept-language")).content;
            // The pictures have no checksums: for these, all of them would have to be drawn first.
            for (auto& award : some) award.res = shelf.Prefix + award.res;
            if (!shelf.Prefix.empty()) AddRounds(some, LocalServer::Now(request));
            std::ranges::move(some, std::back_inserter(catalog.content));
        }
        AnswerOnce(request, response, *core::WriteRecord(catalog));
    }

    void Picture(const httplib::Request& request, httplib::Response& response) {
        const std::string path = request.matches[1];
        for (const Shelf& shelf : _shelves) {
            if (!path.starts_with(shelf.Prefix)) continue;
            const std::string name = path.substr(shelf.Prefix.size());
            // A path that begins with "/" or contains ".." leads out of the folder with the pictures.
            if (name.starts_with('/') || name.find("..") != std::string::npos) continue;
            const std::string pack = PackOf(shelf, name);
            if (!pack.empty()) return Answer(response, pack);
        }
        response.status = 404;
    }

    /// Answers which awards older games mean by their old names. Cups were named by month and year, "0824".
    /// The old names of events' awards are in the catalog.
    void Migrate(const httplib::Request& request, httplib::Response& response) {
        const auto wanted = core::ReadRecord<AwardsMigrationRequestModel>(request.body);
        if (!wanted) return void(response.status = 400);
        AwardsMigrationResponseModel found;
        for (const std::string& name : wanted->legacy_awards_ids) {
            const bool isCup =
                name.size() == 4 && std::ranges::all_of(name, [](char c) { return c >= '0' && c <= '9'; });
            if (isCup) {
                const int digits = std::stoi(name);
                found.awards.push_back({std::uint32_t((2000 + digits % 100) * 100 + digits / 100), name});
                continue;
            }
            for (const Shelf& shelf : _shelves) {
                for (const BookAward& award : shelf.Book.Awards) {
                    if (award.LegacyId == name) found.awards.push_back({award.Id, name});
                }
            }
        }
        Answer(response, *core::WriteRecord(found));
    }

    void Profile(const httplib::Request& request, httplib::Response& response) {
        const std::lock_guard lock(_lock);
        // The game's clock gives the time. It may go back, but the times of answers must not.
        _answeredAt = std::max(_answeredAt, LocalServer::Now(request));
        UserAwardsResponseModel answer{.timestamp = _answeredAt};
        // A game that has an earlier answer asks only for awards since then.
        const std::int64_t from = std::atoll(request.get_header_value("x-quell-from").c_str());
        for (auto* claims : {&_claims[""], &_claims[request.get_header_value("x-quell-vuid")]}) {
            for (auto& [id, claim] : *claims) {
                if (claim.FirstAsked == 0) claim.FirstAsked = answer.timestamp;
                if (claim.FirstAsked >= from) answer.awards.push_back(claim.Award);
            }
        }
        Answer(response, *core::WriteRecord(answer));
    }

    void Claim(const httplib::Request& request, httplib::Response& response) {
        const auto posted = core::ReadRecord<UserClaimedAwardsModel>(request.body);
        const std::string player = request.get_header_value("x-quell-vuid");
        if (!posted || player.empty()) return void(response.status = 400);
        const std::lock_guard lock(_lock);
        for (const auto& award : posted->awards) {
            Keep(player, award.id, award.obtained_at, award.additional_params);
        }
        Answer(response, *core::WriteRecord(*posted));
    }

    /// Commands for scripts. `give 202607` or `give 202608162 silver 2`: every player has won this award on
    /// another device.
    std::string Follow(const std::string& line) {
        const std::lock_guard lock(_lock);
        std::istringstream words(line);
        std::string verb, crown;
        std::uint32_t id = 0, rank = 0;
        words >> verb;
        if (verb != "give" || !(words >> id) || (words >> crown && !(words >> rank)))
            return "give NUMBER [CROWN RANK]";
        AwardParams params;
        if (!crown.empty()) {
            const auto type = engine::FromName<MedalSubType>(crown);
            if (!type) return "no crown is called " + crown;
            params = {{CrownKey, std::uint32_t(*type)}, {RankKey, rank}};
        }
        const bool hasDay = AwardsManager::TypeOf(id) == AwardBackendType::tournaments;
        const std::uint32_t month = hasDay ? id / 1000 : id;
        const bool hasDate =
            AwardsManager::TypeOf(month) == AwardBackendType::dc && month % 100 >= 1 && month % 100 <= 12;
        const int day = hasDay ? int(id / 10 % 100) : 28;
        const auto date = hasDate && day >= 1 && day <= 28 + 3
                              ? engine::Date::Of(int(month / 100), int(month % 100), 1).AddDays(day - 1)
                              : engine::Date::Of(2026, 1, 1);
        Keep("", id, static_cast<std::uint64_t>(date.ToUnix()), std::move(params));
        return "";
    }

private:
    struct Shelf {
        AwardBook Book;
        std::filesystem::path Pictures;
        std::string Prefix;
    };

    void AddBook(const std::filesystem::path& file, std::filesystem::path pictures, std::string prefix) {
        auto book = AwardBook::Read(ReadFile(file).value_or(""), file.string());
        if (!book) throw std::runtime_error(book.Fault());
        _shelves.push_back({std::move(*book), std::move(pictures), std::move(prefix)});
    }

    /// Repeats an event's awards for each past time of the event and for those of the coming year: a game asks
    /// for the catalog only when it starts, and may stay open for long.
    template <class T>
    static void AddRounds(std::vector<T>& awards, std::int64_t now) {
        const std::vector<T> first = awards;
        awards.clear();
        constexpr std::uint32_t year = 18;  // in rounds
        const std::uint32_t last = std::max(EventRounds::At(now) + year, EventRounds::First());
        for (std::uint32_t round = EventRounds::First(); round <= last; ++round) {
            for (T award : first) {
                award.meta.award_id = EventRounds::AwardIn(round, award.meta.award_id);
                awards.push_back(std::move(award));
            }
        }
    }

    /// A package with only this picture of an award; empty if there is no such picture.
    const std::string& PackOf(const Shelf& shelf, const std::string& picture) {
        const std::lock_guard lock(_packsLock);
        const std::filesystem::path file = shelf.Pictures / (picture + ".svg");
        const auto [place, isNew] = _packs.emplace(file, "");
        if (!isNew) return place->second;
        if (const auto png = engine::FinishSvg(ReadFile(file).value_or(""))) {
            engine::ZipWriter pack;
            pack.Add(picture + ".png", *png);
            place->second = pack.Finish();
        }
        return place->second;
    }

    /// Adds an award to those of the player. An award that the player already has stays as it is.
    void Keep(const std::string& player, std::uint32_t id, std::uint64_t time, AwardParams params) {
        const std::string type(engine::NameOf(AwardsManager::TypeOf(id)));
        _claims[player].try_emplace(id, Claimed{{id, type, time, std::move(params)}});
    }

    struct Claimed {
        UserAwardsResponseAwardModel Award;
        std::int64_t FirstAsked = 0;  // the time of the first answer with the award; 0: there was none
    };

    std::vector<Shelf> _shelves;
    std::mutex _packsLock;
    std::map<std::filesystem::path, std::string> _packs;  // packages with one picture, by the picture's file
    std::mutex _lock;
    // The awards that players have, by player and number. Those of the player "" count for all players.
    std::map<std::string, std::map<std::uint32_t, Claimed>> _claims;
    std::int64_t _answeredAt = 0;  // the time of the latest answer with a player's awards
};

}  // namespace

void ServeAwards(LocalServer& server, const std::filesystem::path& project) {
    const auto service = std::make_shared<AwardsService>(project);
    const auto by = [&service](auto method) { return std::bind_front(method, service); };
    server.Post("/awards/api/v1/awards", by(&AwardsService::Catalog));
    server.Post("/awards/api/v1/migrate", by(&AwardsService::Migrate));
    server.Get("/awards/api/v2/awards", by(&AwardsService::Profile));
    server.Post("/awards/api/v2/awards", by(&AwardsService::Claim));
    server.Get("/awards/pictures/(.+)/(thumbnail|full_screen)", by(&AwardsService::Picture));
    server.OnScript("/awards", by(&AwardsService::Follow));
}

}  // namespace servers
