#include "servers/AllServers.h"

#include <array>
#include <string>

namespace servers {

/// Serves the sayings of the example feature. Each day has one, and they repeat.
void ServeProverb(LocalServer& server, const std::filesystem::path&) {
    server.Get("/proverb/1.0/today", [](const httplib::Request& request, httplib::Response& response) {
        struct Saying {
            const char *En, *De;
        };
        constexpr std::array sayings{
            Saying{"Who goes slowly goes far.", "Wer langsam geht, kommt weit."},
            Saying{"Look twice, tap once.", "Zweimal schauen, einmal tippen."},
            Saying{"Every knot has an end.", "Jeder Knoten hat ein Ende."},
        };
        const auto day = LocalServer::Now(request) / (24 * 3600);
        const Saying& today = sayings[static_cast<std::size_t>(day) % sayings.size()];
        const char* text = request.get_param_value("language") == "de" ? today.De : today.En;
        response.set_content(
            "{\"number\": " + std::to_string(day) + ", \"text\": \"" + text + "\"}", "application/json");
    });
}

}  // namespace servers
