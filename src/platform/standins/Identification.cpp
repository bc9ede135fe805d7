#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "platform/standins/StandIn.h"

namespace platform::standins {

class Identification final : public StandIn {
public:
    Identification() {
        Method("GetVuid", [this] {
            // Seconds from the game's start until the player's id is known.
            const double knownAfter = Answers()["knownAfter"].Number();
            const auto given = Memory()["vuid"].Text(Answers()["vuid"].Text());
            const bool isMade = given.empty() && engine::Clock().UnscaledTime >= knownAfter;
            return isMade ? "player-" + Made("QuellAppId") : std::string(given);
        });
        Method("SetVuid", [this](std::string id) {
            Memory().Set("vuid", id);
            Remember();
        });
        for (const char* id : {"QuellAppId", "InstallationId", "AdvertisingId"}) {
            Method(std::string("Get") + id, [this, id] { return Made(id); });
        }
    }

private:
    std::string Made(const char* id) {
        if (!Memory().Find(id)) {
            constexpr std::string_view digits = "0123456789abcdef";
            std::string text;
            for (int i = 0; i < 32; ++i) text += digits[engine::Random().Int(0, 16)];
            for (const std::size_t at : {20, 16, 12, 8}) text.insert(at, 1, '-');
            Memory().Set(id, text);
            Remember();
        }
        return Memory()[id].Text();
    }
};

std::unique_ptr<engine::Plugin> MakeIdentification() {
    return std::make_unique<Identification>();
}

}  // namespace platform::standins
