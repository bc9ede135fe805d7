#pragma once

#include "core/runtime/Deadline.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/server/DailyPacks.h"
#include "engine/run/Routine.h"
#include "platform/network/Ask.h"
#include "platform/network/Download.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace dailychallenge {

struct DailyChallengeSettings;
class DailyProgress;

/// Gets the packs with levels: first those that ship with the game, then newer ones from the content service.
/// The service is asked at each start, in each new session and on each new day, and when the player waits
/// for a pack.
class DailyDelivery final : public engine::Tracked {
public:
    DailyDelivery(const DailyChallengeSettings& settings, DailyPacks& packs, const DailyProgress& progress);

    void Start();
    /// Asks the content service for its catalog, unless it is being asked. A request that has failed and
    /// waits is repeated now.
    void Ask();
    /// Call this when the player is waiting: failed requests are repeated at once, without a pause.
    void Hurry();

    /// Why a month has no levels, as far as the game can know.
    PopupReason WhyNothing() const;

    engine::Event<> Answered;  // the service has answered; packs may still be missing
    engine::Event<> PackCame;
    /// Raised with the pack that couldn't be downloaded, or with null if the service sent no valid catalog.
    /// The game may repeat both by itself.
    engine::Event<const DailyFile*> Failed;

private:
    struct Months {
        engine::Date First, Last;
    };
    Months Wanted() const;
    void TakeShipped();
    void OnAnswer(const platform::AskResult<DailyCatalog>& result, const Months& months);
    void OnFailure(const platform::VNetworkRequestFailedResult& failure, const Months& months);
    void FetchMissing();
    void Fetch(const DailyFile& file, const std::string& address);

    const DailyChallengeSettings& _settings;
    DailyPacks& _packs;
    const DailyProgress& _progress;
    engine::RoutineHandle _start;
    platform::Ask<DailyCatalog> _service;
    /// The download of a pack from one of the content networks. All networks are asked at once.
    struct Delivery {
        std::uint32_t Pack = 0;
        std::unique_ptr<platform::Download> Running;
        bool HasFailed = false;  // since it began, or since the player began to wait
    };
    std::map<std::string, Delivery> _deliveries;    // by address
    std::optional<core::ServerClock> _serverClock;  // none: the service hasn't answered in this run
};

}  // namespace dailychallenge
