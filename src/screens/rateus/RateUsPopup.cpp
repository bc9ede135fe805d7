#include "screens/rateus/RateUsPopup.h"

#include "core/container/ProjectContext.h"
#include "services/rateus/RateUsController.h"
#include "ui/sound/PlaybackController.h"

namespace screens {

services::RateUsController& RateUsPopup::RateUs() {
    return *core::ProjectContext::GetInstance<services::RateUsController>();
}

void RateUsPopup::OnCreate() {
    GetNode().GetOrAdd<core::FeatureScope>().Use(RateUs().Content());
}

void RateUsPopup::OnLanguageChanged(const std::string& game) {
    const auto& texts = Get<core::FeatureScope>()->Content();
    if (texts && !texts->Language.starts_with(game)) GetNode().Scale.X = 1;
}

void RateUsPopup::Answer(Type type, Placement placement, Action action, std::string_view scenario) {
    ui::Playback().PlaySound("rate_us_click");
    RateUs().SendAction(type, placement, action, scenario);
    Manager().Back();
}

}  // namespace screens
