#include "tournaments/ui/popups/TournamentPopUps.h"

#include "core/container/ProjectContext.h"
#include "services/popups/PopupHelper.h"
#include "ui/popups/QuellPopup.h"
#include "ui/windows/IWindowsManager.h"

namespace tournaments {

bool Show(TournamentsFacade&, const PopUpState&) {
    return false;
}

bool ShowTutorial(TournamentsFacade&) {
    return false;
}

bool ShowTutorialOnce(TournamentsFacade&) {
    return false;
}

bool ShowAvatarPromotion(TournamentsFacade&, const BoardState&, Gifts&) {
    return false;
}

bool ShowNickname(TournamentsFacade&) {
    return false;
}

void Tell(Trouble, ui::Callback) {}

}  // namespace tournaments
