#include "tournaments/ui/popups/Tutorial.h"

#include "engine/draw/Canvas.h"
#include "ui/sound/PlaybackController.h"

namespace tournaments {

void TournamentTutorial::OnOpen() {
    const ui::ContentPopupData look = Settings()->Frame.Data();
    Get<core::FeatureScope>()->Use(look.Feature);
    Get<engine::Canvas>()->Order = look.SortingOrder;
}

void TournamentTutorial::OnPageMade(int id, engine::Node& page) {
    const auto& texts = Settings()->TextKeys;
    const auto index = static_cast<std::size_t>(id - 1);
    if (index < texts.size() && !texts[index].empty()) {
        page.Find("text")->Get<core::LocalizedSdfTextField>()->SetKey(texts[index]);
    }
    if (engine::Node* cup = page.Find("plate/cup"); cup && Settings()->HasCup) {
        cup->SetActive(true);
        page.Find("plate/picture")->SetActive(false);
    }
}

void TournamentTutorial::RequestButtonSound() {
    ui::Playback().PlaySound(GetNode(), "button_click");
}

void TournamentTutorial::SendOnBoardingStep(int stepNumber, int fromStep) {
    if (stepNumber == fromStep) return;
    Settings()->Frame.ReportTurn(stepNumber - 1, fromStep - 1);
    Settings()->Frame.ReportSeen(stepNumber);
}

void TournamentTutorial::ClosePopUp() {
    Settings()->Frame.Report("ok", static_cast<int>(Settings()->Pages->Pages.size()));
    SlidedPopUp::ClosePopUp();
}

}  // namespace tournaments
