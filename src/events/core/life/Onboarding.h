#pragma once

#include "engine/base/Ref.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <cstdint>

namespace events {

class EventProgress;

/// The player's first steps in an event. Each is reported once, and the player never goes back to an earlier
/// one.
class Onboarding final : public engine::Tracked {
public:
    Onboarding(const AnalyticsEventMeta& event, EventProgress& progress)
        : _event(event), _progress(progress) {}

    void BannerClick();
    void WidgetClick();
    void PromoPopupClick();
    void OpenEventScreen();
    void OpenTutorial();
    void ChangeTutorialSlide(int index);  // `index`: the page of the tutorial, from 0
    void LevelStarted();
    void LevelFinished();

private:
    void ComeIn(int part);
    void StepTo(std::uint32_t general, const std::string& told);
    std::uint32_t General() const;
    std::uint32_t Tutorial() const;

    const AnalyticsEventMeta& _event;
    EventProgress& _progress;  // stores all steps in one number, with the tutorial's slide in the third byte
};

}  // namespace events
