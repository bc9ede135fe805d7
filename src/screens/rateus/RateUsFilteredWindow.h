#pragma once

#include "screens/rateus/RateUsPopup.h"
#include "services/rateus/RateUsConfig.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace screens {

struct FilteredQuestion {
    services::RateUsAnalytics::Placement Placement = services::RateUsAnalytics::Placement::core;
    services::RateUsNoButtonMode No = services::RateUsNoButtonMode::Default;
};

/// Asks whether the player likes the game. Players who do are asked for a rating by the device. The others
/// may write what could be better.
class RateUsFilteredWindowController final : public RateUsPopup, public ui::IOpen<FilteredQuestion> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "rate_us_filtered"; }
    void Open(FilteredQuestion question) override { _question = question; }
    void OnLate(float) override;

protected:
    void OnInit() override;

private:
    void OnYes();
    void OnNo();

    engine::Ref<ui::QuellAnimatedButton> _yes, _no, _close;
    engine::Ref<engine::Button> _background;  // closes the window, too; null: only its buttons do
    FilteredQuestion _question;
};

}  // namespace screens
