#pragma once

#include "tournaments/ui/popups/PopupFrame.h"
#include "ui/popups/SlidedPopUpVc.h"

#include <string>
#include <vector>

namespace tournaments {

struct TutorialData : ui::PagesSettings {
    PopupFrame Frame;
    // The texts of the pages, in order. Pages without a text here keep that of their template.
    std::vector<engine::TextKey> TextKeys;
    bool HasCup = false;  // the best players win a cup instead of medals
};

/// Explains on a few pages how a tournament works.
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
