#pragma once

#include "tournaments/ui/popups/PopupFrame.h"
#include "ui/popups/SlidedPopUpVc.h"

#include <string>
#include <vector>

namespace tournaments {

struct TutorialData : ui::PagesSettings {
    PopupFrame Frame;
    std::vector<engine::TextKey> TextKeys;  // page by page; those without one keep their own text
    bool HasCup = false;                // for the best, in place of medals
};

/// How a tournament works, on a few pages.
class TournamentTutorial final : public ui::SlidedPopUpVc<TutorialData> {
public:
    void Fields(engine::Visitor& visit) { SlidedPopUp::Fields(visit); }

    std::string ScreenId() const override { return "tournaments_tutorial_popup"; }

protected:
    void OnOpen() override;
    void OnPageMade(int id, engine::Node& page) override;
    void RequestButtonSound() override;
    void SendOnBoardingStep(int stepNumber, int fromStep) override;
    void ClosePopUp() override;
};

}  // namespace tournaments
