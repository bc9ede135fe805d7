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
    // The pages of a tournament's package may lack each of these nodes.
    const engine::Node* line = page.Find("text");
    auto* text = line ? line->Get<core::LocalizedSdfTextField>() : nullptr;
    if (text && index < texts.size() && !texts[index].empty()) text->SetKey(texts[index]);
    engine::Node* cup = page.Find("plate/cup");
    engine::Node* medals = page.Find("plate/picture");
    if (cup && medals && Settings()->HasCup) {
        cup->SetActive(true);
        medals->SetActive(false);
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
