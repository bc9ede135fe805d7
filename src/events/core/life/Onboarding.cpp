#include "events/core/life/Onboarding.h"

#include "events/core/life/EventProgress.h"

namespace events {

namespace {

enum Step : std::uint32_t { None, CameIn, OnScreen, InTutorial, Started, Finished, CameBack };

constexpr int TutorialAt = 16;
constexpr std::uint32_t Mask = 0xff;
constexpr int TotalSteps = 6;  // the number of a player's first steps, for analytics

}  // namespace

void Onboarding::BannerClick() {
    ComeIn(1);
}

void Onboarding::WidgetClick() {
    ComeIn(2);
}

void Onboarding::PromoPopupClick() {
    ComeIn(3);
}

void Onboarding::ComeIn(int part) {
    if (General() == None) StepTo(CameIn, "1." + std::to_string(part));
}

void Onboarding::OpenEventScreen() {
    if (General() == CameIn)
        StepTo(OnScreen, "2");
    else if (General() == Finished)
        StepTo(CameBack, "6");
}

void Onboarding::OpenTutorial() {
    if (General() == OnScreen) StepTo(InTutorial, "3");
}

void Onboarding::ChangeTutorialSlide(int index) {
    const auto slide = static_cast<std::uint32_t>(index + 1);
    if (General() != InTutorial || Tutorial() >= slide) return;
    _progress.SetOnboarding((_progress.Onboarding() & ~(Mask << TutorialAt)) | slide << TutorialAt);
    _event.Send("lo_onboarding", {"3." + std::to_string(slide), TotalSteps});
}

void Onboarding::LevelStarted() {
    if (General() < Started) StepTo(Started, "4");
}

void Onboarding::LevelFinished() {
    if (General() < Finished) StepTo(Finished, "5");
}

void Onboarding::StepTo(std::uint32_t general, const std::string& told) {
    _progress.SetOnboarding((_progress.Onboarding() & ~Mask) | general);
    _event.Send("lo_onboarding", {told, TotalSteps});
}

std::uint32_t Onboarding::General() const {
    return _progress.Onboarding() & Mask;
}

std::uint32_t Onboarding::Tutorial() const {
    return _progress.Onboarding() >> TutorialAt & Mask;
}

}  // namespace events
