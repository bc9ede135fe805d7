#include "events/preparation/field/FieldThing.h"

#include "engine/tween/Targets.h"

#include <algorithm>

namespace events::preparation {

namespace {

constexpr float Third = 1 / 3.0f;        // seconds that most parts of a thing's animation take
constexpr float Grows = 8, Shrinks = 3;  // units that are added to or taken from the thing's shorter side
constexpr engine::Color Bright{0.81f, 0.81f, 0.81f, 1}, Unchanged{0.5f, 0.5f, 0.5f, 1};
// Things that fill the screen are larger by this, so that their soft edges can't be seen.
constexpr engine::Vec2 SoftEdge{2, 2};
constexpr engine::Color Faded{0.8f, 0.8f, 0.8f, 0.8f};

}  // namespace

void FieldThing::Fields(engine::Visitor& visit) {
    VISIT(_picture);
}

void FieldThing::Init(const FieldItem& item) {
    _item = &item;
    _picture->SetSprite(item.Picture);
}

// ---- Without animation

void FieldThing::Place(const FieldLook& look, const FieldLayout& layout, engine::Vec2 screen) {
    engine::Rect& rect = engine::RectOf(GetNode());
    const bool isOwnSize = _item->Size == SizeType::Original;
    // This point of the field is always at the same place of the screen, however the field is cut.
    const engine::Vec2 middle = engine::RectOf(*GetNode().Parent()).Pivot;
    rect.Pivot = isOwnSize ? engine::Vec2{} : middle;
    rect.Anchors = {rect.Pivot, rect.Pivot};
    rect.Pos = isOwnSize ? _item->Position * layout.Factor : engine::Vec2{};
    switch (_item->Size) {
    case SizeType::Original: {
        const bool hasSize = _item->OriginalSize != engine::Vec2{};
        const engine::Vec2 native = _item->Picture ? _item->Picture->NativeSize() : engine::Vec2{};
        rect.SizeDelta = (hasSize ? _item->OriginalSize : native) * layout.Factor;
        break;
    }
    case SizeType::FullField:
        rect.SizeDelta = layout.Center;
        break;
    case SizeType::FullFieldLandscape:
        rect.SizeDelta = look.LandscapeSize * layout.Factor + SoftEdge;
        break;
    case SizeType::FullScreen:
        rect.SizeDelta = screen + SoftEdge;
        break;
    }
}

void FieldThing::Rest(std::shared_ptr<const engine::Material> light) {
    _picture->Color = _item->Color;
    _picture->Material = std::move(light);
    _picture->GetNode().Scale = {1, 1};  // a thing that is thinner than `Shrinks` came upside down
    _picture->MarkDirty();
}

// ---- Animations

/// Makes the thing visible again, because a step before may have hidden it.
void FieldThing::Begin() {
    _picture->Color = _item->Color.WithAlpha(0);
    _picture->GetNode().Scale = {1, 1};
    _picture->MarkDirty();
    GetNode().SetActive(true);
}

engine::Vec2 FieldThing::ScaleOf(Size size) const {
    const engine::Vec2 own = engine::RectOf(GetNode()).Size();
    const float shorter = std::max(std::min(own.X, own.Y), 1.0f);
    const float scale = 1 + (size == Size::Up ? Grows : -Shrinks) / shorter;
    return {scale, scale};
}

/// Lights the thing up for a moment, over the light on the field.
engine::Tween FieldThing::Flash(const Light& light, float seconds, bool isBright) {
    // `_flash` is read only when the animation begins, because its material isn't made before.
    return engine::Value(*this,
        0.0f,
        1.0f,
        seconds,
        [this, light, isBright, from = engine::Color(), isAsked = false](float share) mutable {
            if (!_flash) return;
            if (!isAsked) from = _flash->GetColor("color3");
            isAsked = true;
            _flash->Set("color3", engine::Lerp(from, isBright ? Bright : Unchanged, share));
            if (const auto around = light()) {
                for (const char* color : {"color1", "color2"}) _flash->Set(color, around->GetColor(color));
            }
            _picture->MarkDirty();
        })
        .Ease(engine::Ease::Linear);
}

/// The thing appears, and grows a little too large.
engine::Sequence FieldThing::FlashUp(const Light& light, float delay) {
    engine::Sequence show(*this);
    show.Wait(delay).Call([this, light] {
        const auto around = light();
        _flash = around ? around->Copy() : std::make_shared<engine::Material>("overlay");
        _flash->Set("color3", Unchanged);
        _picture->Material = _flash;
        Begin();
    });
    show.Append(engine::Recolor(*_picture, _item->Color, Third))
        .Join(engine::Scale(_picture->GetNode(), ScaleOf(Size::Up), Third))
        .Join(Flash(light, Third, true));
    return show;
}

engine::Sequence FieldThing::Appear(const Light& light, float delay, std::function<void()> effect) {
    if (Shines()) return LightUp();
    engine::Node& picture = _picture->GetNode();
    engine::Sequence show = FlashUp(light, delay);
    show.Append(engine::Scale(picture, ScaleOf(Size::Down), Third)).Join(Flash(light, Third, false));
    show.Call(std::move(effect));
    show.Append(engine::Scale(picture, 1, Third)).Join(Flash(light, Third, true));
    show.Append(Flash(light, Third, false)).Call([this, light] { Rest(light()); });
    return show;
}

engine::Sequence FieldThing::Replace(const Light& light, float delay, std::function<void()> effect) {
    if (Shines()) return LightUp();
    constexpr float settles = 7 / 12.0f;
    engine::Sequence show = FlashUp(light, delay);
    show.Call(std::move(effect));
    show.Append(engine::Scale(_picture->GetNode(), 1, Third)).Join(Flash(light, settles, false));
    show.Call([this, light] { Rest(light()); });
    return show;
}

engine::Sequence FieldThing::LightUp() {
    constexpr float seconds = 0.5f;
    engine::Sequence show(*this);
    show.Call([this] { Begin(); });
    show.Append(engine::Recolor(*_picture, _item->Color, seconds).Ease(engine::Ease::OutSine));
    return show;
}

engine::Sequence FieldThing::Vanish(float delay, std::function<void()> effect) {
    constexpr float sinks = 0.25f, bursts = 2 / 3.0f, shrinks = 5 / 12.0f, clears = 1 / 3.0f, goesOut = 1;
    engine::Node& picture = _picture->GetNode();
    const engine::Color clear = _item->Color.WithAlpha(0);
    engine::Sequence show(*this);
    if (Shines()) {
        show.Append(engine::Recolor(*_picture, clear, goesOut).Ease(engine::Ease::OutSine));
        show.Call([this] { GetNode().SetActive(false); });
        return show;
    }
    show.Wait(delay);
    show.Append(engine::Scale(picture, ScaleOf(Size::Down), sinks))
        .Join(engine::Recolor(*_picture, Faded, sinks));
    show.Append(engine::Scale(picture, ScaleOf(Size::Up), bursts - sinks))
        .Join(engine::Recolor(*_picture, engine::Color::White(), bursts - sinks));
    show.Call(std::move(effect));
    show.Append(engine::Scale(picture, 0.8f, shrinks)).Join(engine::Recolor(*_picture, Faded, sinks));
    show.Insert(delay + bursts + sinks, engine::Recolor(*_picture, clear, clears));
    show.Call([this] { GetNode().SetActive(false); });
    return show;
}

}  // namespace events::preparation
