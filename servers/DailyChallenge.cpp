#include "core/serializer/Records.h"
#include "dailychallenge/state/Dates.h"
#include "servers/AllServers.h"

#include <atomic>
#include <cstdio>
#include <fstream>
#include <memory>
#include <optional>
#include <sstream>

namespace servers {

namespace {

constexpr auto bytes = "application/octet-stream";
constexpr const char* networks[] = {"/daily1/", "/daily2/"};

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return content.str();
}

/// 8_2026
std::optional<engine::Date> ReadMonth(const std::string& text) {
    int month = 0, year = 0;
    if (std::sscanf(text.c_str(), "%d_%d", &month, &year) != 2) return std::nullopt;
    if (month < 1 || month > 12 || year < 1970 || year > 2105) return std::nullopt;
    return engine::Date::Of(year, month, 1);
}

/// What a script has said: `server /api/v1/dc-content edition 2` and `… days -40`.
struct Told {
    std::atomic<std::uint32_t> Edition = 0;  // all packs are so much newer than those in the game
    std::atomic<int> Days = 0;               // the server's clock differs by so many
};

}  // namespace

/// Which pack has the levels of which month, and the packs: those that come with the game, for any year.
void ServeDailyChallenge(LocalServer& server, const std::filesystem::path& project) {
    const auto folder = project / "assets" / "dailychallenge" / "packs";
    const auto told = std::make_shared<Told>();
    const std::string path = "/api/v1/dc-content";

    server.OnScript(path, [told](const std::string& words) -> std::string {
        int number = 0;
        if (std::sscanf(words.c_str(), "edition %d", &number) == 1) {
            told->Edition = static_cast<std::uint32_t>(number);
        } else if (std::sscanf(words.c_str(), "days %d", &number) == 1) {
            told->Days = number;
        } else {
            return "it knows `edition NUMBER` and `days NUMBER`";
        }
        return "";
    });
    server.Get(path, [=, url = server.Url()](const httplib::Request& request, httplib::Response& response) {
        constexpr std::int64_t day = 24 * 3600;
        response.set_header("X-Quell-Time", std::to_string(LocalServer::Now(request) + told->Days * day));
        const auto from = ReadMonth(request.get_header_value("x-quell-from"));
        const auto to = ReadMonth(request.get_header_value("x-quell-to"));
        auto catalog = core::ReadRecord<dailychallenge::DailyCatalog>(
            ReadFile(folder / "catalog").value_or(std::string()));
        if (!from || !to || !catalog) {
            response.status = catalog ? 400 : 503;
            return;
        }
        for (auto& file : catalog->Files) file.UpdatedAt += told->Edition;
        catalog->Content.clear();
        for (engine::Date month = *from; month <= *to; month = month.AddMonths(1)) {
            const auto number = static_cast<std::uint32_t>(month.Month());
            catalog->Content.push_back({dailychallenge::KeyOf(month),
                number,
                static_cast<std::uint32_t>(month.Year()) * 100 + number,
                catalog->FindFile(number)->UpdatedAt});
        }
        for (const char* network : networks) catalog->Cdn.push_back(url + network);
        const std::string answer = core::WriteRecord(*catalog).ValueOr("");
        const std::string tag = "\"" + std::to_string(std::hash<std::string>()(answer)) + "\"";
        response.set_header("x-quell-etag", tag);
        if (request.get_header_value("If-None-Match") == tag) {
            response.status = 304;
        } else {
            response.set_content(answer, bytes);
        }
    });
    for (const std::string network : networks) {
        server.Get(
            network + "([0-9]+)", [folder](const httplib::Request& request, httplib::Response& response) {
                if (const auto pack = ReadFile(folder / request.matches[1].str())) {
                    response.set_content(*pack, bytes);
                } else {
                    response.status = 404;
                }
            });
    }
}

}  // namespace servers
