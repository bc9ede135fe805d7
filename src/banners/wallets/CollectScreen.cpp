#include "banners/wallets/CollectScreen.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/draw/Canvas.h"
#include "engine/input/Input.h"
#include "engine/net/Reachability.h"
#include "engine/run/App.h"
#include "gameplay/records/UserProfileManager.h"
#include "services/rewarded/RewardedFacade.h"
#include "ui/sound/PlaybackController.h"

#include <algorithm>
#include <utility>

namespace banners {

namespace {

using core::ProjectContext;

// Times of the gifts' animations, in seconds.
constexpr float FirstBadge = 0.2f, BetweenBadges = 0.1f;
constexpr float Admire = 0.6f;  // the time before the gifts fly, if no video is offered
constexpr float RiseTime = 0.3f, FlightTime = 0.55f, BetweenFlights = 0.1f;

/// Lets a touch end the flights, and then the counting. The collect screen has closed by then.
void EndAtTouch(const std::shared_ptr<CollectedGifts>& all) {
    engine::Run(engine::App::Current(), [all]() -> engine::Routine {
        const auto isMoving = [](const CollectedGift& gift) {
            return gift.Flight || (gift.Chip && gift.Chip->IsCounting());
        };
        while (std::ranges::any_of(*all, isMoving)) {
            co_await engine::NextFrame();
            if (!engine::Input().AnyPressed()) continue;
            for (CollectedGift& gift : *all) {
                if (gift.Flight) gift.Flight->Land();
                if (gift.Chip) gift.Chip->EndCounting();
            }
        }
    });
}

}  // namespace

void CollectScreen::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_rows, _row, _badge, _elementsPerRow, _hint, _collect);
}

// ---- Showing the gifts

void CollectScreen::OnInit() {
    _collect->OnClick.Add(*this, [this] {
        ui::Playback().PlaySound(GetNode(), "button_click");
        for (const CollectedGift& gift : *_data.Gifts) {
            if (gift.Gift.ClickOnCollect) gift.Gift.ClickOnCollect();
        }
        Collect();
    });
}

void CollectScreen::Open(CollectScreenData data) {
    _data = std::move(data);
    _isCollected = _isDoubling = false;
    while (!_rows->Children().empty()) engine::Destroy(*_rows->Children().back());
    GetNode().GetOrAdd<core::FeatureScope>().Use(_data.Feature);
    GetNode().GetOrAdd<engine::Canvas>().Order = _data.Rules.SortingIndex;
    const bool isVideoOffered = IsVideoOffered();
    engine::Node* row = nullptr;
    int position = 0;
    for (CollectedGift& gift : *_data.Gifts) {
        if (!isVideoOffered) gift.Gift.Double = {};  // no video is offered later, even if the network returns
        if (position % _elementsPerRow == 0) row = &engine::Instantiate(*_row, _rows.Get());
        const auto& look = gift.Gift.RewardBadgeTemplate ? gift.Gift.RewardBadgeTemplate : _badge;
        GiftBadge& badge = *engine::Instantiate(*look, row).Get<GiftBadge>();
        gift.Badge = badge;
        badge.Show(gift.Gift, MayBeDoubled(gift));
        badge.Appear(FirstBadge + BetweenBadges * static_cast<float>(position));
        badge.Clicked.Add(*this, [this, &badge] { AskForVideo(badge); });
        ++position;
        if (gift.Gift.ShowCollectWindow) gift.Gift.ShowCollectWindow(position, MayBeDoubled(gift));
    }
    ShowOffer();
    _isHurried = false;
    _press = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::Until([] { return engine::Input().AnyPressed(); });
        _isHurried = true;
        if (IsSubscribed() && IsVideoOffered()) co_return;  // the player decides
        if (_data.Rules.EnableForceAnimationKillLogic) {
            Skip();
        } else if (IsSubscribed()) {
            Collect();
        }
    });
}

void CollectScreen::OnSubscribe() {
    if (_isCollected || _isDoubling) return;
    ShowOffer();  // the network may have gone, and with it the offer of a video
    if (IsVideoOffered()) return;
    _goesOn = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::Seconds(_isHurried ? 0 : Admire);
        Collect();
    });
}

void CollectScreen::FollowGifts() {
    if (IsSubscribed() && !_isDoubling) GoOnWithoutOffer();
}

void CollectScreen::OnUnsubscribe() {
    _press.Stop();
    _goesOn.Stop();
}

// ---- Doubling a gift

bool CollectScreen::MayBeDoubled(const CollectedGift& gift) {
    return gift.Gift.Double && !gift.IsDoubled;
}

bool CollectScreen::IsVideoOffered() const {
    const auto* player = ProjectContext::GetInstance<gameplay::UserProfileManager>();
    return player && player->IsAdsEnabled() && ProjectContext::GetInstance<services::RewardedFacade>() &&
           !engine::IsOffline() && std::ranges::any_of(*_data.Gifts, MayBeDoubled);
}

void CollectScreen::ShowOffer() {
    const bool isVideoOffered = IsVideoOffered();
    _hint->SetActive(isVideoOffered);
    _collect->GetNode().SetActive(isVideoOffered);
    for (const CollectedGift& gift : *_data.Gifts) {
        if (!isVideoOffered && gift.Badge) gift.Badge->HideOffer();
    }
}

CollectedGift* CollectScreen::GiftOf(const GiftBadge& badge) const {
    const auto found =
        std::ranges::find_if(*_data.Gifts, [&](const CollectedGift& gift) { return gift.Badge == &badge; });
    return found == _data.Gifts->end() ? nullptr : &*found;
}

void CollectScreen::AskForVideo(const GiftBadge& badge) {
    auto& rewards = *ProjectContext::GetInstance<services::RewardedFacade>();
    CollectedGift* gift = GiftOf(badge);
    if (_isCollected || rewards.IsProcessingRequest() || !gift || !MayBeDoubled(*gift)) return;
    ui::Playback().PlaySound(GetNode(), "button_click");
    if (gift->Gift.ClickOnReward) gift->Gift.ClickOnReward();
    // The player gets the reward even if this screen has closed before the video ends.
    const auto earned = [self = engine::Ref(*this), badge = engine::Ref(badge), grant = gift->Gift.Double](
                            int, const auto&) {
        grant();
        if (self && badge) self->Doubled(*badge);
    };
    gift->Badge->SetIsWaiting(true);
    const auto over = [this, badge = gift->Badge](const services::RewardRequestCompletionData& result) {
        if (badge) badge->SetIsWaiting(false);
        if (badge && result.AdCompleted) return TellDoubled(*badge);
        GoOnWithoutOffer();
    };
    std::optional<int> above = _data.Rules.SortingIndex;
    if (above) ++*above;
    rewards.GetReward(_data.Rules.RewardedKey, earned, engine::Guard(*this, over), above);
}

void CollectScreen::Doubled(const GiftBadge& badge) {
    CollectedGift* gift = GiftOf(badge);
    if (!gift) return;
    gift->IsDoubled = _isDoubling = true;
    // The player may get the reward for a video late, after the request for the video has ended. Then the
    // doubled gift is shown now. Otherwise it is shown when the request ends.
    const auto& rewards = *ProjectContext::GetInstance<services::RewardedFacade>();
    if (!rewards.IsProcessingRequest()) TellDoubled(badge);
}

/// Shows the doubled gift when it is saved.
void CollectScreen::TellDoubled(const GiftBadge& badge) {
    const core::Deed granted(*ProjectContext::GetInstance<core::LocalStorage>());
    granted.WhenSafe(*this, [this, badge = engine::Ref(badge)] {
        if (badge) ShowDoubled(*badge);
    });
}

void CollectScreen::ShowDoubled(const GiftBadge& badge) {
    const CollectedGift* gift = GiftOf(badge);
    if (!gift) return;
    if (gift->Gift.RewardCompleted) gift->Gift.RewardCompleted();
    if (!_isCollected) return gift->Badge->Double([this] { GoOnWithoutOffer(); });
    // The video came late, and the gifts have left the screen. If the gift has landed already, its chip
    // counts up now. Otherwise the chip does so when the gift lands.
    if (gift->Chip && !gift->Flight) gift->Chip->CountTo(gift->Total(), true);
}

void CollectScreen::GoOnWithoutOffer() {
    _isDoubling = false;
    ShowOffer();
    if (!IsVideoOffered()) Collect();
}

// ---- Flying to the card

void CollectScreen::Collect() {
    if (std::exchange(_isCollected, true)) return;
    // Each flight has a copy of this callback. It is called when the last copy is gone, which means that all
    // gifts have landed.
    const ui::Callback collected = ui::SureCompletion(std::exchange(_data.OnCollected, {}));
    // A player who has touched the screen before, such as its button, wants to see the gifts fly.
    const bool endsAtTouch = _data.Rules.EnableForceAnimationKillLogic && _press.Running();
    float delay = 0;
    for (CollectedGift& gift : *_data.Gifts) {
        if (!gift.Badge || !gift.Chip) continue;
        gift.Flight = ui::Flight::Lift(gift.Badge->Icon().GetNode());
        gift.Flight->To(gift.Chip->Icon(),
            {.Seconds = FlightTime, .Rise = 0.5f, .RiseSeconds = RiseTime, .Delay = delay},
            [chip = gift.Chip, isFirst = delay == 0, gifts = _data.Gifts, collected] {
                for (CollectedGift& each : *gifts) {
                    if (!chip || each.Chip != chip) continue;
                    each.Flight = {};
                    // The gift may have been doubled during the flight.
                    chip->CountTo(each.Total(), isFirst);
                }
            });
        gift.Badge->Icon().GetNode().SetActive(false);
        delay += BetweenFlights;
    }
    if (endsAtTouch) EndAtTouch(_data.Gifts);
    Manager().Close<CollectScreen>();
}

void CollectScreen::Skip() {
    if (std::exchange(_isCollected, true)) return;
    for (const CollectedGift& gift : *_data.Gifts) {
        if (gift.Chip) gift.Chip->SetAmount(gift.Total());
    }
    const ui::Callback collected = ui::SureCompletion(std::exchange(_data.OnCollected, {}));
    Manager().Close<CollectScreen>();
    engine::Destroy(GetNode());  // without the window's own animation
}

}  // namespace banners
