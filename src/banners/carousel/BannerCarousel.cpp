#include "banners/carousel/BannerCarousel.h"

#include "banners/frame/BannerFrame.h"
#include "core/container/ProjectContext.h"
#include "core/data/FailureReports.h"
#include "engine/run/Routine.h"
#include "services/overlay/GlobalFade.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace banners {

namespace {

constexpr core::FailureReports failures{"com.quellmoor.quellbanners", "1.0.0"};

engine::Box InWorld(const engine::Rect& rect) {
    const auto corners = rect.WorldCorners();
    return engine::Box::FromMinMax(corners[0], corners[2]);
}

bool IsHalfInSight(const engine::Box& banner, const engine::Box& view) {
    const engine::Box seen = banner.Overlap(view);
    const float whole = std::abs(banner.Width * banner.Height);
    return whole > 0 && seen.Width * seen.Height >= whole / 2;
}

}  // namespace

void BannerCarousel::Fields(BannerCarousel& self, engine::Visitor& visit) {
    visit("settings", self._settings);
    visit("scroll", self._scroll);
    visit("gap", self._gap);
}

// ---- The menu's life ------------------------------------------------------------------------------------

void BannerCarousel::OnCreate() {
    UseSettings();
    _scroll->Start(
        [this] { return CarouselLayout(_settings->Value.Value(), _scroll->ViewWidth(), _order.Count()); },
        _settings->Value.Value());
    _moves.emplace(_order, *_scroll, [this] { Work(); });
    auto& all = *core::ProjectContext::GetInstance<BannersProviderController>();
    all.Registered.Add(*this, &BannerCarousel::Add);
    all.Unregistered.Add(*this, [this](Banner& banner) {
        Drop(banner);
        banner.Leave();
    });
    for (Banner* banner : all.Banners()) Add(*banner);
}

void BannerCarousel::Start(bool isAnimated) {
    if (_isOpen || _start.Running()) return;
    _start = engine::Run(*this, [this, isAnimated]() -> engine::Routine {
        // The strip has its width then, and the features have said what they want.
        co_await engine::EndOfFrame();
        Open(isAnimated);
    });
}

void BannerCarousel::Open(bool isAnimated) {
    _isOpen = true;
    _scroll->SetIsOn(true);
    Change([&] {
        std::vector<BannerSlot*> slots;
        for (Banner* banner : _queue.TakeTogether()) {
            BannerSlot* slot = MakeSlot(*banner);
            if (slot && slot->Status != ViewStatus::Shown) slots.push_back(slot);
        }
        if (!slots.empty()) _moves->ShowTogether(slots, isAnimated);
    });
}

void BannerCarousel::Stop() {
    _start.Stop();
    if (!std::exchange(_isOpen, false)) return;
    _scroll->SetIsOn(false);
    Change([&] {
        for (BannerSlot* slot : _slots) _moves->Finish(*slot);
    });
}

void BannerCarousel::OnDestroy() {
    _isOpen = false;
    _slots.clear();
    while (!_banners.empty()) {  // whoever is told may end other banners
        Banner* banner = _banners.front();
        _banners.erase(_banners.begin());
        banner->Leave();
    }
}

// ---- What the features want -----------------------------------------------------------------------------

void BannerCarousel::Add(Banner& banner) {
    _banners.push_back(&banner);
    banner.Join(*this);
    if (banner._isWanted) Follow(banner);
}

void BannerCarousel::Follow(Banner& banner) {
    _queue.Add(banner);
    Work();
}

void BannerCarousel::Finish(Banner& banner) {
    if (BannerSlot* slot = SlotOf(banner)) Change([&] { _moves->Finish(*slot); });
}

void BannerCarousel::Drop(Banner& banner) {
    std::erase(_banners, &banner);
    _queue.Remove(banner);
    BannerSlot* slot = SlotOf(banner);
    if (!slot) return;
    std::erase(_slots, slot);
    Change([&] {
        _moves->Remove(*slot);
        engine::Destroy(slot->GetNode());
    });
}

void BannerCarousel::Change(const std::function<void()>& change) {
    const bool wasWorking = std::exchange(_isWorking, true);
    change();
    _isWorking = wasWorking;
    Work();
}

// One step after the other, as long as something can be done now. Whoever is told may want more, or end the
// banner or the menu.
void BannerCarousel::Work() {
    if (std::exchange(_isWorking, true)) return;
    const engine::Ref<BannerCarousel> self = *this;
    while (self) {
        if (Banner* done = FindDone()) {
            done->Report();
        } else if (_isOpen && !IsMoving() && !_queue.IsEmpty()) {
            RunNext();
        } else {
            break;
        }
    }
    _isWorking = false;
    if (!self) return;
    UpdateRoom();
    ReturnAfterNewcomers();
}

// One new banner stays in sight. Several, as on the first visit, would leave the first ones out of it.
void BannerCarousel::ReturnAfterNewcomers() {
    if (!_isOpen || IsMoving() || !_queue.IsEmpty()) return;
    if (std::exchange(_newcomers, 0) > 1) _scroll->ReturnToStart();
}

Banner* BannerCarousel::FindDone() const {
    const auto found = std::ranges::find_if(
        _banners, [this](const Banner* banner) { return banner->_onDone && IsDone(*banner); });
    return found == _banners.end() ? nullptr : *found;
}

bool BannerCarousel::IsDone(const Banner& banner) const {
    const BannerSlot* slot = SlotOf(banner);
    const ViewStatus status = slot ? slot->Status : ViewStatus::Hidden;
    return status == (banner._isWanted ? ViewStatus::Shown : ViewStatus::Hidden);
}

bool BannerCarousel::IsMoving() const {
    return std::ranges::any_of(_slots, [](const BannerSlot* slot) { return slot->IsMoving(); });
}

void BannerCarousel::RunNext() {
    Banner& banner = _queue.TakeFirst();
    if (IsDone(banner)) return;
    if (!banner._isWanted) return _moves->Hide(*SlotOf(banner), banner._isAnimated);
    BannerSlot* slot = MakeSlot(banner);
    if (!slot) return;
    const bool isSought = banner._isAnimated || !banner.Data().WasShownBefore.value_or(false);
    if (isSought) ++_newcomers;
    _moves->Show(*slot, banner._isAnimated, isSought);
}

// ---- Slots ----------------------------------------------------------------------------------------------

BannerSlot* BannerCarousel::SlotOf(const Banner& banner) const {
    const auto found =
        std::ranges::find_if(_slots, [&](const BannerSlot* slot) { return slot->Owner == &banner; });
    return found == _slots.end() ? nullptr : *found;
}

BannerSlot* BannerCarousel::MakeSlot(Banner& banner) {
    BannerSlot* slot = SlotOf(banner);
    if (!slot) {
        const BannerData& data = banner.Data();
        if (!data.Template || !data.Template->Peek<BannerFrame>()) {
            failures.Report(
                "order_provider", core::HandledExceptionReason::no_data, {}, "banner or meta is null");
            std::erase(_banners, &banner);
            banner.Leave();
            return nullptr;
        }
        engine::Node& node = _scroll->Strip().GetNode().Add(data.Template->Root().Name);
        node.SetActive(false);
        node.GetOrAdd<core::FeatureScope>().Use(data.Feature);
        slot = &node.Add<BannerSlot>();
        slot->Owner = banner;
        slot->Status = ViewStatus::Hidden;
        slot->Box().Anchors = {{0, 0.5f}, {0, 0.5f}};
        engine::Node& view = engine::Instantiate(*data.Template, &node);
        view.Get<BannerFrame>()->Clicked.Add(banner, [&banner, this] {
            if (_takesInput && banner.Data().Click) banner.Data().Click();
        });
        _slots.push_back(slot);
    }
    Fill(banner);
    return slot;
}

void BannerCarousel::Fill(Banner& banner) {
    const BannerSlot* slot = SlotOf(banner);
    if (slot && banner.Data().Fill) banner.Data().Fill(*slot->GetNode().Below<BannerFrame>());
}

// ---- What is seen ---------------------------------------------------------------------------------------

void BannerCarousel::UseSettings() {
    const BannersLayoutSettings& settings = _settings->Value.Value();
    _scroll->GetNode().Scale = {settings.Scale, settings.Scale, 1};
    _scroll->Get<engine::Rect>()->SetSize(
        {Get<engine::Rect>()->Width() / settings.Scale, settings.PreferredSize.Y});
}

void BannerCarousel::OnResized() {
    if (!_moves) return;
    UseSettings();
    _scroll->Use(_settings->Value.Value());
    Change([&] { _moves->Refit(_slots); });
    _scroll->Realign();
}

engine::LayoutWishes BannerCarousel::Wishes(engine::Axis axis) {
    if (axis == engine::Axis::Horizontal) return {.Flexible = 1};
    const BannersLayoutSettings& settings = _settings->Value.Value();
    const float height = (settings.PreferredSize.Y * settings.Scale + _gap) * _room;
    return {.Min = height, .Preferred = height};
}

void BannerCarousel::UpdateRoom() {
    const bool isNeeded = std::ranges::any_of(
        _banners, [this](const Banner* banner) { return banner->IsWanted() || !IsDone(*banner); });
    const float room = isNeeded ? 1 : 0;
    engine::Kill(_roomChange);
    if (room == _room) return;
    if (_isOpen) {
        _roomChange = engine::To(*this, &BannerCarousel::_room, room, 0.3f).Ease(ui::DefaultCurve);
    } else {
        _room = room;
    }
}

void BannerCarousel::SetTakesInput(bool takesInput) {
    _takesInput = takesInput;
    UpdateFocus();
}

void BannerCarousel::UpdateFocus() {
    const engine::Box view = InWorld(*_scroll->Get<engine::Rect>());
    const bool isCovered = !_takesInput || services::GlobalFade::IsCovering();  // perhaps by an ad, too
    for (BannerSlot* slot : std::vector(_slots)) {
        const bool isThere = slot->Status != ViewStatus::Hidden;
        const bool isSeen = !isCovered && isThere && IsHalfInSight(InWorld(slot->Box()), view);
        if (Banner* banner = slot->Owner.Get()) banner->SetFocus(isSeen);
    }
}

}  // namespace banners
