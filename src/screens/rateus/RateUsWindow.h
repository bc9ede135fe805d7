#pragma once

#include "screens/rateus/RateUsPopup.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace screens {

/// Asks for a rating in the store: now, or later.
class RateUsWindowController final : public RateUsPopup,
                                     public ui::IOpen<services::RateUsAnalytics::Placement> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "rate_us"; }
    void Open(Placement placement) override { _placement = placement; }

protected:
    void OnInit() override;

private:
    engine::Ref<ui::QuellAnimatedButton> _yes, _no;
    Placement _placement = Placement::core;
};

}  // namespace screens
