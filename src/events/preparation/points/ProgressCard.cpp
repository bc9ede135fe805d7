#include "events/preparation/points/ProgressCard.h"

#include "banners/cards/Card.h"
#include "engine/assets/Assets.h"
#include "engine/layout/LayoutElement.h"
#include "engine/scene/Clone.h"
#include "engine/tween/BezierPath.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <cmath>
#include <string>
#include <utility>
#include <vector>

namespace events::preparation {

namespace {

/// The way of a gift to the card's target: an arc that rises and then comes down.
std::vector<engine::Vec2> ArcBetween(engine::Vec2 from, engine::Vec2 to) {
    constexpr float radius = 0.888f;  // a share of the distance between gift and target
    const auto arc = engine::TryGetBezierPointsForCurveOnCircle(
        from, to, radius * (to - from).Length(), /*isRightSideCircle*/ to.X < from.X);
    return arc ? arc->Points : std::vector(3, to);
}

}  // namespace

void ProgressCard::Fields(engine::Visitor& visit) {
    VISIT(_title, _text, _bar, _gift, _giftBox, _giftLid, _check, _going, _completed, _completedText);
}

banners::WidgetData ProgressCard::Of(ProgressCardData progress, banners::WidgetData card) {
    if (!card.Content) card.Content = engine::Assets().Get<engine::Template>("events/preparation/card");
    card.FillContent = [progress = std::move(progress)](
                           engine::Node& content) { content.Get<ProgressCard>()->Fill(progress); };
    return card;
}

void ProgressCard::Fill(ProgressCardData data) {
    _data = std::move(data);
    ShowPicture(*_giftBox, _data.Look->GiftBox);
    ShowPicture(*_giftLid, _data.Look->GiftLid);
    const CardNumbers& numbers = _data.Numbers;
    _completedText->SetKey("um_holiday_widget_completed"_text);
    ShowNumbers(numbers.Progress, numbers.Target, numbers.Items);
    ShowBar(static_cast<float>(numbers.Progress), numbers.Target);
    auto* card = GetNode().InParents<banners::Card>();
    if (card && _data.HasGifts) card->ShowBadge();
}

void ProgressCard::ShowNumbers(int progress, int target, int items) {
    const auto show = [](core::LocalizedSdfTextField& field, const engine::TextKey& key, int value, int of) {
        field.SetKey(key, {std::to_string(value), std::to_string(of)});
    };
    if (_data.CountsPoints) {
        show(*_title, "um_holiday_widget_subtitle_score_points"_text, progress, target);
        show(*_text, "um_holiday_widget_description_score_points"_text, items, _data.Steps);
    } else {
        _title->SetKey("um_holiday_widget_subtitle"_text);
        show(*_text, "um_holiday_widget_description"_text, progress, target);
    }
}

void ProgressCard::ShowBar(float progress, int target) {
    _bar->SetValue(target > 0 ? progress / static_cast<float>(target) : 0);
}

void ProgressCard::LaunchAnimation(ui::Callback onComplete) {
    constexpr float fills = 0.5f, untilNext = 0.5f, next = 0.55f;
    const CardNumbers numbers = _data.Numbers;
    engine::Sequence animation(*this);
    animation.Append(engine::Value(*this,
        static_cast<float>(numbers.Progress),
        static_cast<float>(numbers.Next),
        fills,
        [this, numbers](float progress) {
            ShowNumbers(static_cast<int>(std::lround(progress)), numbers.Target, numbers.Items);
            ShowBar(progress, numbers.Target);
        }).Ease(ui::DefaultCurve));
    if (numbers.IsStepPassed) {
        animation.Call([this] { SendGift(); }).Wait(untilNext).Call([this] { GoOn(); }).Wait(next);
    }
    // `onComplete` is called even if the animation is stopped, because the next card waits for it.
    animation.OnKill(std::move(onComplete));
    _animation = animation;
}

void ProgressCard::SendGift() {
    auto* card = GetNode().InParents<banners::Card>();
    const auto* button = card ? card->GetNode().Below<ui::PressableButton>() : nullptr;
    if (!button) return;
    constexpr float flies = 0.55f, lands = 0.25f, fadesAfter = 0.25f, fades = 0.2f;
    // The flying gift is inside the card, so that both fade out together if the player leaves.
    engine::Node& flying = engine::Clone(*_gift, &GetNode());
    flying.GetOrAdd<engine::LayoutElement>().Ignore = true;
    flying.SetWorldPosition(_gift->WorldPosition());
    engine::Scale(flying, lands, flies).Ease(ui::DefaultCurve);
    engine::Fade(flying.GetOrAdd<engine::CanvasGroup>(), 0, fades).Delay(fadesAfter).Ease(ui::DefaultCurve);
    engine::MoveAlong(flying,
        ArcBetween(flying.WorldPosition(), card->Target().WorldPosition()),
        flies,
        engine::Space::World)
        .Ease(ui::DefaultCurve)
        .OnComplete([&flying, card] {
            engine::Destroy(flying);
            card->ShowBadge();
        });
    _gift->Scale = {0, 0};
    engine::Node& face = button->GetNode();
    constexpr float grows = 1.15f, pulse = 0.25f, soon = 0.05f;
    engine::ScaleX(face, grows, pulse).Delay(soon).Ease(engine::Ease::InOutQuad).Loops(2, engine::Loop::Yoyo);
    engine::ScaleY(face, grows, pulse).Delay(soon).Ease(engine::Ease::InOutQuad).Loops(2, engine::Loop::Yoyo);
}

void ProgressCard::GoOn() {
    constexpr float seconds = 0.3f, leaves = 0.25f;
    const CardNumbers& numbers = _data.Numbers;
    if (numbers.NextTarget == 0) {
        engine::Fade(*_going, 0, leaves).OnComplete([this] {
            _going->GetNode().SetActive(false);
            _completed->GetNode().SetActive(true);
            engine::Fade(*_completed, 1, seconds).From(0.0f);
            _check->SetActive(true);
            engine::Scale(*_check, 1, seconds).From(engine::Vec2{}).Ease(engine::Ease::OutBack);
        });
        return;
    }
    engine::Scale(*_gift, 1, seconds).Ease(engine::Ease::OutBack);
    ShowNumbers(0, numbers.NextTarget, numbers.Items + 1);
    engine::Value(*this, 1.0f, 0.0f, seconds, [this](float share) { _bar->SetValue(share); });
}

}  // namespace events::preparation
