#pragma once

#include "ui/popups/SlidedPopUpVc.h"

namespace dailychallenge {

/// Explains the calendar on three pages, only once.
class DailyTutorial final : public ui::SlidedPopUpVc<ui::PagesSettings> {
public:
    void Fields(engine::Visitor& visit) { SlidedPopUp::Fields(visit); }

    std::string ScreenId() const override { return "dc_tutorial"; }

protected:
    void RequestButtonSound() override;
    void SendOnBoardingStep(int, int) override {}
};

}  // namespace dailychallenge
