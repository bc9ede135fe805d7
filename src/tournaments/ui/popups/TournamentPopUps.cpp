#include "tournaments/ui/popups/TournamentPopUps.h"

namespace tournaments {

bool Show(TournamentsFacade&, const PopUpState&) {
    return false;
}

bool ShowTutorial(TournamentsFacade&, const std::string&) {
    return false;
}

bool ShowTutorialOnce(TournamentsFacade&, const std::string&) {
    return false;
}

bool ShowNickname(TournamentsFacade&) {
    return false;
}

bool ShowAvatarPromotion(TournamentsFacade&, const BoardState&, ui::Callback) {
    return false;
}

}  // namespace tournaments
