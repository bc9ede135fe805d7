#include "banners/carousel/BannerCarousel.h"

#include "banners/frame/BannerFrame.h"
#include "core/container/ProjectContext.h"
#include "core/data/FailureReports.h"
#include "engine/draw/Masks.h"
#include "engine/run/Frame.h"
#include "engine/tween/Sequence.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace banners {

namespace {

// Times of the banners' animations, in seconds.
constexpr float MoveTime = 0.4f, ArriveTime = 0.4f;
constexpr float AfterScroll = 0.3f;   // seconds between the end of scrolling and the banner's animation
constexpr float SlideSpeed = 492.5f;  // how fast banners slide, in units a second
constexpr float GrowsFrom = 0.75f;    // the scale from which banners grow, and to which they shrink
/// The curve of banners that slide away. They first move back a little.
constexpr engine::Curve LeaveCurve{0.13f, -0.63f, 0.12f, 1.21f};

constexpr core::FailureReports Failures{"com.quellmoor.quellbanners", "1.0.0"};

engine::Box InWorld(const engine::Rect& rect) {
    const auto corners = rect.WorldCorners();
    return engine::Box::FromMinMax(corners[0], corners[2]);
}

/// The distance from a banner's place to a place outside the view, to the left or right.
float SlideWay(const CarouselLayout& layout) {
    return layout.Padding() + 1.5f * layout.BannerSize().X + 2 * layout.Spacing();
}

/// Whether a new banner is to the left of another one: by priority, then by start. Among equals the new one
/// comes first.
bool StandsBefore(const BannerData& arriving, const BannerData& present) {
    if (arriving.OrderPriority != present.OrderPriority)
        return arriving.OrderPriority < present.OrderPriority;
    if (!arriving.StartDate || !present.StartDate) return true;
    return *arriving.StartDate <= *present.StartDate;
}

bool IsHalfInSight(const engine::Box& banner, const engine::Box& view) {
    const engine::Box seen = banner.Overlap(view);
    const float whole = std::abs(banner.Width * banner.Height);
    return whole > 0 && seen.Width * seen.Height >= whole / 2;
}

}  // namespace

void BannerCarousel::Fields(engine::Visitor& visit) {
    VISIT(_settings, _scroll, _gap);
}

// ---- Opening and closing the menu

void BannerCarousel::OnCreate() {
    UseSettings();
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
        // The banners are shown at the end of this frame, when the carousel has its width and all features
        // have said which banners they want.
        co_await engine::EndOfFrame();
        Open(isAnimated);
    });
}

// The banners that the player knows appear together. Each new one appears later and alone.
void BannerCarousel::Open(bool isAnimated) {
    _isOpen = true;
    _scroll->SetIsOn(true);
    bool isAnyComing = false;
    for (Banner* banner : std::vector(_banners)) {
        // Earlier banners in this loop may have removed this one: a banner without a valid template is
        // removed, and its callback may remove others.
        if (std::ranges::find(_banners, banner) == _banners.end()) continue;
        if (IsDone(*banner)) continue;
        if (!banner->_isWanted) {  // it was hidden while another window covered the menu
            SlotOf(*banner)->Presence = SlotOf(*banner)->Room = 0;
            continue;
        }
        const bool comesLater = banner->_isAnimated && banner->Data().WasShownBefore == false;
        BannerSlot* slot = comesLater ? nullptr : MakeSlot(*banner);
        if (!slot) continue;
        isAnyComing = true;
        slot->End = 0;
        slot->Room = 1;
        slot->Way = engine::To(*slot, &BannerSlot::Presence, 1, ArriveTime).Ease(ui::Pop);
        if (!isAnimated) engine::Kill(slot->Way, engine::Finish::Complete);
    }
    Arrange();
    _scroll->Snap();  // the player may have left the menu while the strip was still moving
    if (isAnyComing) _scroll->GoToStart();
}

void BannerCarousel::Stop() {
    _start.Stop();
    if (!std::exchange(_isOpen, false)) return;
    _scroll->SetIsOn(false);
    engine::Kill(_roomChange, engine::Finish::Complete);
    for (BannerSlot* slot : std::vector(_slots)) engine::Kill(slot->Way, engine::Finish::Complete);
    Arrange();
    UpdateFocus();
    Tell();
}

void BannerCarousel::OnDestroy() {
    _isOpen = false;
    _slots.clear();
    while (!_banners.empty()) {  // a callback may remove other banners
        Banner* banner = _banners.front();
        _banners.erase(_banners.begin());
        banner->Leave();
    }
}

// ---- What features ask for

void BannerCarousel::Add(Banner& banner) {
    _banners.push_back(&banner);
    banner.Join(*this);
    if (banner._isWanted) Follow(banner);
}

void BannerCarousel::Follow(Banner& banner) {
    banner._turn = ++_wishes;
    UpdateRoom();
    if (IsDone(banner)) banner.Report();
}

void BannerCarousel::Finish(Banner& banner) {
    if (const BannerSlot* slot = SlotOf(banner)) engine::Kill(slot->Way, engine::Finish::Complete);
    if (!IsDone(banner)) banner._isWanted = !banner._isWanted;  // drops what still waited for its turn
    UpdateRoom();
    banner.Report();
}

// Removes a banner. The others close the gap.
void BannerCarousel::Drop(Banner& banner) {
    std::erase(_banners, &banner);
    BannerSlot* slot = SlotOf(banner);
    if (!slot) return;
    slot->Owner = {};
    slot->Presence = 0;
    engine::Destroy(*slot->GetNode().Children().front());
    engine::Kill(slot->Way);
    slot->Way = engine::To(*slot, &BannerSlot::Room, 0, MoveTime).Ease(MoveCurve).OnComplete([this, slot] {
        std::erase(_slots, slot);
        engine::Destroy(slot->GetNode());
    });
    if (!_isOpen) engine::Kill(slot->Way, engine::Finish::Complete);
}

bool BannerCarousel::IsDone(const Banner& banner) const {
    const BannerSlot* slot = SlotOf(banner);
    if (!slot) return !banner._isWanted;
    return !slot->IsMoving() && slot->Room == (banner._isWanted ? 1.0f : 0.0f);
}

bool BannerCarousel::IsMoving() const {
    return std::ranges::any_of(_slots, &BannerSlot::IsMoving);
}

// Finds the banner that must move next. Of those that aren't yet shown or hidden as their features want it,
// it is the one that has waited longest.
Banner* BannerCarousel::FindNext() const {
    Banner* next = nullptr;
    for (Banner* banner : _banners) {
        if (!IsDone(*banner) && (!next || banner->_turn < next->_turn)) next = banner;
    }
    return next;
}

// Calls the callbacks of banners that are completely shown or hidden. A callback may show or remove banners,
// or close the menu.
void BannerCarousel::Tell() {
    const engine::Ref<BannerCarousel> self = *this;
    while (self) {
        const auto done = std::ranges::find_if(
            _banners, [this](const Banner* banner) { return banner->_onDone && IsDone(*banner); });
        if (done == _banners.end()) return;
        (*done)->Report();
    }
}

void BannerCarousel::OnLate(float) {
    const engine::Ref<BannerCarousel> self = *this;
    Tell();
    if (!self) return;
    if (_isOpen && !IsMoving()) {
        Banner* next = FindNext();
        if (BannerSlot* slot = next ? MakeSlot(*next) : nullptr) Move(*slot);
    }
    Arrange();
    if (std::exchange(_wasMoving, IsMoving()) && !_wasMoving) _scroll->Snap();
    UpdateRoom();
    UpdateFocus();
}

double BannerCarousel::RestsFor() const {
    return _isOpen && FindNext() ? 0 : engine::Forever;
}

// ---- How banners appear and disappear

void BannerCarousel::Move(BannerSlot& slot) {
    const bool comes = slot.Owner->_isWanted;
    slot.IsSought = comes && slot.Owner->_isAnimated;
    const float end = comes ? 1 : 0;
    if (!slot.Owner->_isAnimated) {  // without an animation for this banner, only the others move
        slot.End = 0;
        slot.Presence = end;
        slot.Way = engine::To(slot, &BannerSlot::Room, end, MoveTime).Ease(MoveCurve);
        return;
    }
    // A banner that the player knew from earlier runs doesn't slide away: it shrinks in its place.
    const bool maySlide = comes || !slot.Data().WasShownBefore.value_or(false);
    slot.End = maySlide ? EndOf(slot) : 0;
    Arrange();
    const float wait = comes ? _scroll->Focus(slot.Get<engine::Rect>()->Pos.X) : 0;

    const auto to = [&](float BannerSlot::*part, float seconds, const engine::Curve& ease) {
        return engine::To(slot, part, end, seconds).Ease(ease);
    };
    engine::Sequence way(slot);
    if (slot.End != 0) {  // the banner slides while the others open or close the gap
        const float start = comes ? wait + AfterScroll : 0,
                    seconds = SlideWay(Layout(comes ? 1 : 0)) / SlideSpeed;
        const engine::Curve& ease = comes ? MoveCurve : LeaveCurve;
        way.Insert(start, to(&BannerSlot::Room, seconds, ease));
        way.Insert(start, to(&BannerSlot::Presence, seconds, ease));
    } else if (comes) {  // a gap opens, and the banner grows there
        way.Insert(wait, to(&BannerSlot::Room, MoveTime, MoveCurve));
        way.Insert(wait + AfterScroll, to(&BannerSlot::Presence, ArriveTime, ui::Pop));
    } else {  // the banner shrinks, and the gap closes
        way.Append(to(&BannerSlot::Presence, ArriveTime, ui::Pop));
        way.Append(to(&BannerSlot::Room, MoveTime, MoveCurve));
    }
    slot.Way = way;
}

int BannerCarousel::EndOf(const BannerSlot& slot) const {
    const auto place = std::ranges::find(_slots, &slot);
    const auto stands = [](const BannerSlot* each) { return each->Room > 0; };
    const bool hasLeft = std::any_of(_slots.begin(), place, stands);
    const bool hasRight = std::any_of(place + 1, _slots.end(), stands);
    return int(hasLeft) - int(hasRight);
}

CarouselLayout BannerCarousel::Layout(float coming) const {
    float count = coming;
    // A gap opens or closes a little too far and comes back. The strip's length doesn't, because that would
    // move the banners at its end.
    for (const BannerSlot* slot : _slots) count += engine::Clamp01(slot->Room);
    return {_settings->Value.Value(), _scroll->Get<engine::Rect>()->Width(), count};
}

void BannerCarousel::Arrange() {
    const CarouselLayout layout = Layout();
    _scroll->Use(layout);
    float before = 0;
    for (BannerSlot* slot : _slots) {
        engine::Rect& rect = *slot->Get<engine::Rect>();
        rect.SetSize(layout.BannerSize());
        rect.Pos.X = layout.Center(before + (slot->Room - 1) / 2);
        before += slot->Room;
        const bool isArriving = slot->Owner && slot->IsSought && slot->IsMoving() && slot->Room != 1;
        if (isArriving) _scroll->Follow(rect.Pos.X);

        const bool slides = slot->End != 0;
        const float scale = slides ? 1 : engine::Lerp(GrowsFrom, 1.0f, slot->Presence);
        rect.Pos.X += static_cast<float>(slot->End) * (1 - slot->Presence) * SlideWay(layout);
        slot->GetNode().Scale = {scale, scale};
        slot->GetNode().SetActive(slot->Presence > 0);
        slot->Get<engine::CanvasGroup>()->Alpha = slides ? 1 : slot->Presence;
    }
}

// ---- The places of the banners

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
            Failures.Report(
                "order_provider", core::HandledExceptionReason::no_data, {}, "banner or meta is null");
            std::erase(_banners, &banner);
            banner.Leave();
            return nullptr;
        }
        engine::Node& node =
            _scroll->Get<engine::ScrollView>()->Content->GetNode().Add(data.Template->Root().Name);
        node.SetActive(false);
        node.GetOrAdd<core::FeatureScope>().Use(data.Feature);
        slot = &node.Add<BannerSlot>();
        slot->Owner = banner;
        slot->Get<engine::Rect>()->Anchors = {{0, 0.5f}, {0, 0.5f}};
        // A banner from a package may be too large. It is cut off halfway to its neighbors, so that the
        // player can tap them.
        const float gap = _settings->Value.Value().Spacing / 2;
        node.Add<engine::ClipRect>().Around = {gap, gap};
        engine::Node& view = engine::Instantiate(*data.Template, &node);
        view.Get<BannerFrame>()->Clicked.Add(banner, [&banner, this] {
            const ui::Callback click = banner.Data().Click;  // the function may delete the banner
            if (_takesInput && click) click();
        });
        const auto place = std::ranges::find_if(_slots,
            [&](const BannerSlot* other) { return other->Owner && StandsBefore(data, other->Data()); });
        _slots.insert(place, slot);
    }
    Fill(banner);
    return slot;
}

void BannerCarousel::Fill(Banner& banner) {
    const BannerSlot* slot = SlotOf(banner);
    if (!slot || !banner.Data().Fill) return;
    engine::Guarded("banner", [&] { banner.Data().Fill(*slot->GetNode().Below<BannerFrame>()); });
}

// ---- The size of the carousel, and which banners the player sees

void BannerCarousel::UseSettings() {
    const BannersLayoutSettings& settings = _settings->Value.Value();
    _scroll->GetNode().Scale = {settings.Scale, settings.Scale};
    _scroll->Get<engine::Rect>()->SetSize(
        {Get<engine::Rect>()->Width() / settings.Scale, settings.PreferredSize.Y});
}

void BannerCarousel::OnResized() {
    UseSettings();
    Arrange();
    _scroll->Snap();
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
    if (std::exchange(_isNeeded, isNeeded) == isNeeded) return;
    engine::Kill(_roomChange);
    _roomChange = engine::To(*this, &BannerCarousel::_room, isNeeded ? 1 : 0, 0.3f).Ease(ui::DefaultCurve);
    if (!_isOpen) engine::Kill(_roomChange, engine::Finish::Complete);
}

void BannerCarousel::UpdateFocus() {
    const engine::Box view = InWorld(*_scroll->Get<engine::Rect>());
    for (BannerSlot* slot : std::vector(_slots)) {
        const bool isThere = _isOpen && slot->Presence > 0;
        const bool isSeen = isThere && IsHalfInSight(InWorld(*slot->Get<engine::Rect>()), view);
        if (Banner* banner = slot->Owner.Get()) banner->SetFocus(isSeen);
    }
}

}  // namespace banners
