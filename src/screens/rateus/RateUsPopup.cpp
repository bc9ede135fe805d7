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

void RateUsPopup::OnLanguageChanged(const std::string&) {
    const auto& texts = Get<core::FeatureScope>()->Content();
    if (texts) GetNode().Scale.X = texts->Language.starts_with("ar") ? -1.0f : 1.0f;
}

void RateUsPopup::Answer(Type type, Placement placement, Action action, std::string_view scenario) {
    ui::Playback().PlaySound("rate_us_click");
    RateUs().SendAction(type, placement, action, scenario);
    Manager().Back();
}

}  // namespace screens
