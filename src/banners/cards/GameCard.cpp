#include "banners/cards/GameCard.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/base/Singletons.h"
#include "engine/run/Posted.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/effects/Flight.h"
#include "ui/kit/Curves.h"
#include "ui/windows/IWindowsManager.h"

#include <deque>
#include <utility>

namespace banners {

namespace {

// Times of the message's animation, in seconds.
constexpr float PopTime = 0.3f, ReadTime = 1, FlyTime = 0.45f, CountTime = 1.2f;
constexpr float PopFrom = 0.5f, Bounce = 1.25f;

/// The message on the screen, and those that wait for it to end.
struct GameCards {
    struct Turn {
        engine::Ref<engine::Node> Screen;
        GameCardData Data;
        ui::Callback OnDone;
    };
    std::deque<Turn> Waiting;
    engine::Ref<GameCard> Shown;
};

void Write(core::LocalizedSdfTextField& field, const CardText& text) {
    field.GetNode().SetActive(!text.IsEmpty());
    text.ShowIn(field);
}

}  // namespace

void GameCard::Fields(engine::Visitor& visit) {
    VISIT(_message,
        _messageIcon,
        _ring,
        _check,
        _messageText,
        _messageLine,
        _card,
        _cardIcon,
        _count,
        _title,
        _bar,
        _line);
}

void GameCard::Show(GameCardData data, ui::Callback onDone) {
    auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
    auto* top = windows ? windows->GetTop() : nullptr;
    if (engine::Node* view = top ? top->GetView() : nullptr) {
        ShowOver(*view, std::move(data), std::move(onDone));
    } else if (onDone) {
        onDone();
    }
}

void GameCard::ShowOver(engine::Node& screen, GameCardData data, ui::Callback onDone) {
    auto& all = engine::Singleton<GameCards>();
    onDone = ui::SureCompletion(std::move(onDone));
    if (all.Shown) {
        all.Waiting.push_back({screen, std::move(data), std::move(onDone)});
        return;
    }
    const auto card = engine::Assets().Get<engine::Template>("banners/game_card");
    all.Shown = *engine::Instantiate(*card, &screen).Get<GameCard>();
    all.Shown->Play(data, std::move(onDone));
}

void GameCard::Tell(const GameCardData::Count& count) {
    Write(*_title, count.Title);
    Write(*_line, count.Line);
    _bar->SetValue(count.Progress);
}

void GameCard::Play(const GameCardData& data, ui::Callback onDone) {
    GetNode().GetOrAdd<core::FeatureScope>().Use(data.Feature);
    for (const auto& icon : {_messageIcon, _cardIcon}) ShowPicture(*icon, data.Icon);
    Write(*_messageText, data.Message);
    Write(*_messageLine, data.Line);
    Tell(data.Before);

    engine::Node &message = _message->GetNode(), &icon = _cardIcon->GetNode();
    engine::Rect& card = engine::RectOf(_card->GetNode());
    const float place = card.Pos.Y;
    const auto fill = [ring = _ring](float share) { ring->SetProgressValue(share); };
    const auto fly = [this] {
        ui::Flight::Lift(_messageIcon->GetNode())
            .To(engine::RectOf(_cardIcon->GetNode()), {.Seconds = FlyTime});
        _messageIcon->GetNode().SetActive(false);
    };
    fill(0);
    _check->Scale = {0, 0};
    engine::Sequence(*this)
        .Append(engine::Fade(*_message, 1, PopTime).From(0).Ease(ui::DefaultCurve))
        .Join(engine::Scale(message, 1, PopTime).From(engine::Vec2{PopFrom, PopFrom}).Ease(ui::Pop))
        .Append(engine::Value(*this, 0.0f, 1.0f, ReadTime, fill))
        .Append(engine::Fade(*_card, 1, PopTime).From(0).Ease(ui::DefaultCurve))
        .Join(engine::MoveY(card, place, PopTime).From(place + card.Height()).Ease(ui::DefaultCurve))
        .Call(fly)
        .Append(engine::Scale(*_check, 1, FlyTime).Ease(ui::Pop))
        .Append(engine::Scale(icon, Bounce, PopTime / 2).Ease(ui::DefaultCurve))
        .Append(engine::Scale(icon, 1, PopTime / 2).Ease(ui::DefaultCurve))
        .Append(engine::Fade(*_message, 0, PopTime).Ease(ui::DefaultCurve))
        .Join(engine::Fade(*_count, 0, PopTime).Ease(ui::DefaultCurve))
        .Call([this, after = data.After] { Tell(after); })
        .Append(engine::Fade(*_count, 1, PopTime).Ease(ui::DefaultCurve))
        .Wait(CountTime - PopTime)
        .Append(engine::Fade(*_card, 0, PopTime).Ease(ui::DefaultCurve))
        .Join(engine::MoveY(card, place + card.Height(), PopTime).Ease(ui::DefaultCurve))
        .OnComplete([this, onDone = std::move(onDone)] {
            onDone();
            engine::Destroy(GetNode());
        });
}

void GameCard::OnDestroy() {
    // The next message is shown in a later frame, because its screen may be closing now, too. Then it must
    // not be shown.
    engine::Post([] {
        auto& all = engine::Singleton<GameCards>();
        while (!all.Shown && !all.Waiting.empty()) {
            GameCards::Turn next = std::move(all.Waiting.front());
            all.Waiting.pop_front();
            if (next.Screen) ShowOver(*next.Screen, std::move(next.Data), std::move(next.OnDone));
        }
    });
}

}  // namespace banners
