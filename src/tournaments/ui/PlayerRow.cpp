#include "tournaments/ui/PlayerRow.h"

#include "core/container/ProjectContext.h"
#include "core/localization/AsWritten.h"
#include "core/localization/LocalizationController.h"
#include "engine/layout/LayoutElement.h"

#include <algorithm>
#include <utility>

namespace tournaments {

void PlayerRow::Fields(engine::Visitor& visit) {
    VISIT(_place,
        _medal,
        _avatarPlace,
        _avatar,
        _name,
        _points,
        _star,
        _gift,
        _rename,
        _pencil,
        _rise,
        _placesRisen);
}

void PlayerRow::OnCreate() {
    const bool hasAvatars = core::ProjectContext::GetInstance<services::PlayerAvatars>()->IsEnabled();
    if (_avatarPlace) _avatarPlace->SetActive(hasAvatars);
    if (_medal) {
        if (!hasAvatars) std::swap(_place, _medal);
        _medal->GetNode().SetActive(false);
    }
    if (_rename) _rename->OnClick.Add(*this, [this] { _onRename(); });
}

void PlayerRow::Show(const PlayerRowState& player, const OwnLook& own) {
    const bool isSamePlayer = std::exchange(_player, player.Name) == player.Name;
    _gift->Show(player, isSamePlayer);
    if (_rename) {
        _onRename = own.Rename;
        _rename->GetNode().SetActive(player.IsPlayer && _onRename);
        _pencil->SetActive(_rename->GetNode().Active());
    }
    if (_star) _star->SetActive(player.IsPlayer && own.HasStar);
    _place->Show(player.Place, player.Medal, isSamePlayer);
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    // If there is little room, only the name is shortened. It stays the same while the points are counted.
    _points->SetText(texts.FormatNumber(std::max(player.Points, player.IsPlayer ? own.CountsTo : 0)));
    _points->GetNode().GetOrAdd<engine::LayoutElement>().Min.X =
        _points->Get<engine::Label>()->PreferredWidth();
    _points->SetText(texts.FormatNumber(player.Points));
    if (!player.IsPlayer) {
        _avatar->Show(player.Name, player.Avatar);
        core::ShowAsWritten(*_name, player.Name);
    } else {
        _avatar->ShowOwn();
        if (own.Nickname.empty()) {
            _name->SetKey("tournaments_leaderboards_you_pointer"_text);
        } else {
            core::ShowAsWritten(*_name, own.Nickname);
        }
    }
    if (!_rise) return;
    const bool hasRisen = player.IsPlayer && own.PlacesRisen > 0;
    _rise->SetActive(hasRisen);
    if (hasRisen) _placesRisen->SetText(std::to_string(own.PlacesRisen));
}

}  // namespace tournaments
