#include "core/serializer/Records.h"
#include "dailychallenge/state/Dates.h"
#include "servers/AllServers.h"

#include <algorithm>
#include <cstdio>
#include <optional>

namespace servers {

namespace {

constexpr const char* DailyNetworks[] = {"/daily1/", "/daily2/"};

/// Reads a month in the form "8_2026".
std::optional<engine::Date> ReadMonth(const std::string& text) {
    int month = 0, year = 0;
    if (std::sscanf(text.c_str(), "%d_%d", &month, &year) != 2) return std::nullopt;
    if (month < 1 || month > 12 || year < 1970 || year > 2105) return std::nullopt;
    return engine::Date::Of(year, month, 1);
}

}  // namespace

/// Serves the daily levels: the packs of the game, and a catalog that says which pack has the levels of which
/// month. A script can say `server /api/v1/dc-content edition 2` to make all packs newer than the game's, or
/// `days -40` to change the server's clock by this many days.
void ServeDailyChallenge(LocalServer& server, const std::filesystem::path& project) {
    const auto folder = project / "assets" / "dailychallenge" / "packs";
    const std::string path = "/api/v1/dc-content";
    LocalServer::Number edition = server.NumberFor(path + " edition"),
                        days = server.NumberFor(path + " days");
    server.Get(path,
        [=, &edition, &days, url = server.Url()](
            const httplib::Request& request, httplib::Response& response) {
            constexpr std::int64_t day = 24 * 3600;
            response.set_header("X-Quell-Time", std::to_string(LocalServer::Now(request) + days * day));
            const auto from = ReadMonth(request.get_header_value("x-quell-from"));
            const auto to = ReadMonth(request.get_header_value("x-quell-to"));
            auto catalog =
                core::ReadRecord<dailychallenge::DailyCatalog>(ReadFile(folder / "catalog").value_or(""));
            if (!from || !to || !catalog) {
                response.status = catalog ? 400 : 503;
                return;
            }
            std::erase_if(catalog->Content, [&](const auto& month) {
                return month.Date < dailychallenge::KeyOf(*from) || month.Date > dailychallenge::KeyOf(*to);
            });
            std::erase_if(catalog->Files, [&](const auto& file) {
                return !std::ranges::count(
                    catalog->Content, file.FileId, &dailychallenge::DailyContent::FileId);
            });
            const auto newer = static_cast<std::uint32_t>(edition);
            for (auto& file : catalog->Files) file.UpdatedAt += newer;
            for (auto& month : catalog->Content) month.UpdatedAt += newer;
            catalog->IsRepeatable = true;  // without a network, last year's January is better than none
            for (const char* network : DailyNetworks) catalog->Cdn.push_back(url + network);
            AnswerOnce(request, response, *core::WriteRecord(*catalog));
        });
    for (const std::string network : DailyNetworks) {
        server.Get(
            network + "([0-9]+)", [folder](const httplib::Request& request, httplib::Response& response) {
                Answer(response, ReadFile(folder / request.matches[1].str()));
            });
    }
}

}  // namespace servers
