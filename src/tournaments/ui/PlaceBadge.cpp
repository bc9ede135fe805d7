#include "tournaments/ui/PlaceBadge.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/scene/Clone.h"
#include "engine/text/Label.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <string>
#include <utility>

namespace tournaments {

void PlaceBadge::Metal::Fields(engine::Visitor& visit) {
    VISIT(Medal, Face, Lip, Digits, Picture);
}

void PlaceBadge::Fields(engine::Visitor& visit) {
    VISIT(_metals, _disc, _engraved, _plain);
}

void PlaceBadge::Show(int place, TrophyType medal, bool isSamePlayer) {
    const bool isChanged = std::exchange(_place, place) != place;
    if (isChanged || !isSamePlayer) engine::Kill(_change, engine::Finish::Complete);
    if (isChanged && isSamePlayer) FadeFrom(engine::Clone(GetNode(), GetNode().Parent()));
    const auto metal = std::ranges::find(_metals, medal, &Metal::Medal);
    const bool isWon = metal != _metals.end();
    _disc->GetNode().SetActive(isWon);
    _plain->GetNode().SetActive(!isWon);
    (isWon ? _engraved : _plain)->SetText(std::to_string(place));
    if (!isWon) return;
    _engraved->Get<engine::Label>()->SetColor(metal->Digits);
    if (!_ownDisc) _ownDisc = _disc->Sprite;  // not in `OnCreate`: rows are filled before they are visible
    _disc->SetSprite(metal->Picture ? metal->Picture : _ownDisc);
    _disc->SetColor(metal->Face);
    if (auto* lip = _disc->Get<ui::Lip>()) lip->SetColor(metal->Lip);
}

void PlaceBadge::FadeFrom(engine::Node& old) {
    constexpr float seconds = 0.4f;
    old.Name = "old_place";
    auto& group = GetNode().GetOrAdd<engine::CanvasGroup>();
    group.Alpha = 0;
    _change = engine::Sequence(*this)
                  .Append(engine::Fade(group, 1, seconds))
                  .Join(engine::Fade(old.GetOrAdd<engine::CanvasGroup>(), 0, seconds))
                  .Ease(ui::DefaultCurve)
                  .OnComplete([old = engine::Ref<engine::Node>(old)] {
                      if (old) engine::Destroy(*old);
                  });
}

}  // namespace tournaments
