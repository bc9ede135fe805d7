#include "dailychallenge/ui/CupWindow.h"

#include "dailychallenge/DailyChallengeFacade.h"
#include "engine/base/Format.h"
#include "engine/layout/LayoutPass.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"

#include <string>
#include <utility>

namespace dailychallenge {

namespace {

// Times of the window's animations, in seconds.
constexpr float CupFlight = 0.6f, LightFade = 0.4f, WordsFade = 0.6f;
constexpr float Standing = 0.4f;  // when the cup stands, the confetti flies and the window takes input
// Until this time a tap doesn't close the window, because the player has worked for this cup for a month.
constexpr float Closable = 1.0f;

}  // namespace

void CupWindow::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_cup, _locked, _won, _light, _appearing, _stars, _text, _collect, _particles, _toast, _flares);
}

void CupWindow::OnInit() {
    _collect->OnClick.Add(*this, [this] {
        DailyChallengeFacade::PlayClick();
        Close();
    });
    _won->StateChanged.Add(*this, &CupWindow::ShowFlares);
}

void CupWindow::Open(CupData data) {
    _data = std::move(data);
    const auto& [month, from] = _data;
    const std::string monthKey = "month_" + month.Month.Format("MM") + "_year_in_sentence";
    _text->SetKey("dc_complete_reward"_text,
        {engine::Format(Localization()->GetValueByKey(monthKey), month.Month.Format("yyyy"))});
    _stars->SetKey("awards_challenges_progress"_text,
        {std::to_string(month.Cup.Stars), std::to_string(month.Cup.Needed)});
    _locked->Show(month.Cup.AwardId, {.IsWon = false});
    _won->Show(month.Cup.AwardId);
    _toast->Begin();
    _toast->Follow(_won.Get());
}

void CupWindow::ShowFlares() {
    if (_won->GetState() != awards::AwardPicture::State::Shown) return;
    for (const auto& flare : _flares) engine::Fade(*flare, 1, WordsFade).Ease(ui::DefaultCurve);
}

void CupWindow::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    _canBeClosed = false;
    showLogic();
    engine::LayOutNow(*_cup);

    using engine::Ease;
    engine::Sequence show(*this);
    const auto appear = [&show](const auto& groups, float seconds) {
        for (const auto& group : groups) {
            group->Alpha = 0;
            show.Insert(0, engine::Fade(*group, 1, seconds).Ease(Ease::InOutCubic));
        }
    };
    appear(_light, LightFade);
    appear(_appearing, WordsFade);
    appear(std::vector{engine::Ref(*_won->Get<engine::CanvasGroup>())}, CupFlight);

    for (const auto& flare : _flares) flare->Alpha = 0;
    ShowFlares();

    if (const engine::Rect* from = _data.From.Get()) {
        engine::Node& cup = _cup->GetNode();
        const auto heightOf = [](const engine::Rect& rect) {
            const auto corners = rect.WorldCorners();
            return corners[1].Y - corners[0].Y;
        };
        const engine::Vec2 rest = cup.Scale;
        const float size = rest.Y * heightOf(*from) / heightOf(*_cup);
        _cup->Pos = cup.Parent()->ToLocal(from->GetNode().WorldPosition());
        cup.Scale = {size, size};
        show.Insert(0, engine::Move(*_cup, {}, CupFlight).Ease(Ease::InOutCubic));
        show.Insert(0, engine::Scale(cup, rest.Y, CupFlight).Ease(Ease::InOutCubic));
    }
    show.CallAt(Standing, [this, onComplete = std::move(onComplete)] {
        _particles->Play();
        onComplete();
    });
    show.CallAt(Closable, [this] { _canBeClosed = true; });
    _animation = show;
    ui::Playback().PlaySound("CupScreenAnimation");
}

void CupWindow::OnSubscribe() {
    _toast->SetTakesInput(true);
}

void CupWindow::OnUnsubscribe() {
    _toast->SetTakesInput(false);
}

void CupWindow::Close() {
    if (_canBeClosed) Manager().Back();
}

}  // namespace dailychallenge
