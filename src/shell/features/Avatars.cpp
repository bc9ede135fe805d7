#include "services/avatars/PlayerAvatars.h"
#include "shell/features/Features.h"

namespace shell {

void JoinAvatars(core::ContextBase& game) {
    game.Bind(std::make_unique<services::PlayerAvatars>(SettingsOf<services::AvatarsSettings>("avatars")));
}

}  // namespace shell
