#pragma once

#include "core/runtime/Deadline.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/server/DailyPacks.h"
#include "platform/network/Ask.h"
#include "platform/network/Download.h"

#include <map>
#include <memory>
#include <optional>

namespace dailychallenge {

struct DailyChallengeSettings;
class DailyProgress;

/// Brings the packs: first those that come with the game, then what the content service has newer. It looks
/// by itself at each start, session and day; whoever waits for a pack may ask again.
class DailyDelivery final : public engine::Tracked {
public:
    DailyDelivery(const DailyChallengeSettings& settings, DailyPacks& packs, const DailyProgress& progress);

    void Start();
    /// Asks the service, unless that is under way.
    void Ask();
    /// The player waits: pauses between attempts end now.
    void Hurry();

    /// Why a month has no levels, as far as can be told.
    PopupReason WhyNothing() const;

    engine::Event<> Answered;  // the service has; its packs may still be on their way
    engine::Event<> PackCame;
    /// To reach the service, or to fetch that pack. Both may be tried again by themselves.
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
    void Fetch(const DailyFile& file);

    const DailyChallengeSettings& _settings;
    DailyPacks& _packs;
    const DailyProgress& _progress;
    platform::Ask<DailyCatalog> _service;
    std::map<std::uint32_t, std::unique_ptr<platform::Download>> _downloads;  // by the pack's number
    std::optional<core::ServerClock> _serverClock;                            // none: no answer in this run
};

}  // namespace dailychallenge
