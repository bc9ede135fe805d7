#pragma once

#include "ui/popups/SlidedPopUpVc.h"

namespace dailychallenge {

/// What the calendar is for, on three pages. Once in a player's life.
class DailyTutorial final : public ui::SlidedPopUpVc<ui::PagesSettings> {
public:
    void Fields(engine::Visitor& visit) { SlidedPopUp::Fields(visit); }

    std::string ScreenId() const override { return "dc_tutorial"; }

protected:
    void RequestButtonSound() override;
    void SendOnBoardingStep(int, int) override {}
};

}  // namespace dailychallenge
