#pragma once

#include "engine/base/Ref.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <cstdint>
#include <functional>

namespace events {

/// How a player finds into an event: each step is reported once, and they never go back.
class Onboarding final : public engine::Tracked {
public:
    /// One stored number holds the steps, that of the tutorial in its third byte.
    Onboarding(const AnalyticsEventMeta& event,
        std::function<std::uint32_t()> stored,
        std::function<void(std::uint32_t)> store);

    void BannerClick();
    void WidgetClick();
    void PromoPopupClick();
    void OpenEventScreen();
    void OpenTutorial();
    void ChangeTutorialSlide(int index);  // from 0
    void LevelStarted();
    void LevelFinished();

private:
    void ComeIn(int part);
    void StepTo(std::uint32_t general, const std::string& told);
    std::uint32_t General() const;
    std::uint32_t Tutorial() const;

    const AnalyticsEventMeta& _event;
    std::function<std::uint32_t()> _stored;
    std::function<void(std::uint32_t)> _store;
};

}  // namespace events
