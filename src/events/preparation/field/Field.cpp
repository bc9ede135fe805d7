#include "events/preparation/field/Field.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Targets.h"

#include <algorithm>

namespace events::preparation {

namespace {

constexpr float NextThing = 1 / 12.0f;  // seconds between the animations of two things

void SetLight(engine::Material& material, const FieldLight* light) {
    const bool isOverlay = light && light->Type == LightingOverlayType::Overlay;
    const engine::Color none = engine::Color::Clear(), gray{0.5f, 0.5f, 0.5f, 0};
    material.Set("color1", light && !isOverlay ? light->Color : none);
    material.Set("color2", isOverlay ? light->Color : gray);
    material.Set("color3", none);  // this color lights up new things for a moment
}

std::shared_ptr<engine::Material> InLight(const FieldLight* light) {
    auto material = std::make_shared<engine::Material>("overlay");
    SetLight(*material, light);
    return material;
}

}  // namespace

void Field::Fields(engine::Visitor& visit) {
    VISIT(_center, _left, _right, _place, _thing, _sparkle, _glow);
}

// ---- Without animation

void Field::Show(std::shared_ptr<const FieldLook> look, const std::vector<std::uint32_t>& ids) {
    for (const auto& [id, thing] : _things) {
        if (thing) engine::Destroy(thing->GetNode());
    }
    _things.clear();
    _sparkles.clear();
    _lights.clear();
    _look = std::move(look);
    _lit = InLight(nullptr);
    _center->SetSprite(_look->Background);
    _left->SetSprite(_look->LeftSide);
    _right->SetSprite(_look->RightSide);
    for (const std::uint32_t id : ids) {
        if (const FieldLight* light = _look->FindLight(id)) _lights.push_back(light);
    }
    LayOut();
    for (FieldThing* thing : ThingsOf(ids)) {
        thing->GetNode().SetActive(true);
        thing->Rest(LightOn(thing->Item(), Light()));
    }
    Sort();
    ApplyLight();
}

void Field::OnResized() {
    if (_look) LayOut();
}

void Field::LayOut() {
    const engine::Vec2 screen = engine::RectOf(GetNode()).Size();
    const engine::Vec2 picture = _look->Background->NativeSize();
    const bool isTablet = core::ScreenUtils::IsTablet();
    _layout = FieldLayout::Of(screen, picture, _look->LandscapeSize, isTablet);
    engine::RectOf(_center->GetNode()).SizeDelta = _layout.Center;
    engine::RectOf(*_place).SizeDelta = _layout.Center;
    const bool hasSides = isTablet && _look->LeftSide && _look->RightSide;
    constexpr float under = 0.5f;  // units; the background's sides reach under its middle part
    const float edge = _layout.Center.X / 2 - under;
    for (auto* side : {_left.Get(), _right.Get()}) {
        side->GetNode().SetActive(hasSides);
        if (!hasSides) continue;
        engine::Rect& rect = engine::RectOf(side->GetNode());
        rect.SizeDelta = {side->Sprite->NativeSize().X * _layout.Factor + under, _layout.Center.Y};
        rect.Pos = {side == _left.Get() ? -edge : edge, 0};
    }
    for (const auto& [id, thing] : _things) thing->Place(*_look, _layout, screen);
}

// ---- Things

/// Makes the things that aren't there yet. They are hidden at first.
std::vector<FieldThing*> Field::ThingsOf(const std::vector<std::uint32_t>& ids) {
    std::vector<FieldThing*> things;
    for (const std::uint32_t id : ids) {
        const FieldItem* item = _look->FindItem(id);
        if (!item) continue;  // the id may be that of a light
        auto& thing = _things[id];
        if (!thing) {
            thing = *engine::Instantiate(*_thing, _place.Get()).Get<FieldThing>();
            thing->GetNode().SetActive(false);
            thing->Init(*item);
            thing->Place(*_look, _layout, engine::RectOf(GetNode()).Size());
            thing->Picture().BuiltMesh();  // reads the picture now, not in the middle of an animation
        }
        things.push_back(thing.Get());
    }
    return things;
}

void Field::Sort() {
    std::vector<FieldThing*> things;
    for (const auto& [id, thing] : _things) things.push_back(thing.Get());
    std::ranges::stable_sort(things, {}, [](const FieldThing* thing) { return thing->Item().SortingIndex; });
    for (FieldThing* thing : things) thing->GetNode().SetLast();
}

void Field::Hide(const std::vector<std::uint32_t>& ids) {
    for (const std::uint32_t id : ids) {
        if (const auto thing = _things.find(id); thing != _things.end())
            thing->second->GetNode().SetActive(false);
        // Otherwise the light stays as it is, because `_lights` may have those of later steps already.
        if (std::erase(_lights, _look->FindLight(id)) > 0) ApplyLight();
    }
}

/// Returns a function that shows sparks over a thing.
std::function<void()> Field::Sparkle(FieldThing& thing, std::size_t number) {
    if (thing.Shines()) return [] {};
    constexpr float coarse = 0.5f;  // pixels for each unit: enough for the thing's shape
    const auto shape = thing.Item().Picture->PixelsAt(coarse);
    return [this, over = engine::Ref<FieldThing>(thing), number, shape] {
        if (!over) return;
        while (_sparkles.size() <= number) {
            _sparkles.push_back(*engine::Instantiate(*_sparkle, _place.Get()).Get<engine::Particles>());
        }
        constexpr float density = 0.0005f;
        engine::Particles& sparks = *_sparkles[number];
        const engine::Vec2 size = engine::RectOf(over->GetNode()).Size();
        sparks.GetNode().SetParent(&over->GetNode(), engine::Keep::Local);
        engine::RectOf(sparks.GetNode()).Fill();
        std::vector<engine::Particles*> all = sparks.GetNode().AllBelow<engine::Particles>();
        all.push_back(&sparks);
        for (engine::Particles* each : all) {
            each->ShapePicture = shape;
            each->ShapeScale = size;
            each->RatePerSecond = size.X * size.Y * density * 10;
        }
        sparks.Play();
    };
}

// ---- A step

engine::Sequence Field::Change(
    const std::vector<std::uint32_t>& hide, const std::vector<std::uint32_t>& show) {
    const FieldLight* before = Light();
    std::vector<FieldThing*> going;
    for (const std::uint32_t id : hide) {
        if (const auto thing = _things.find(id); thing != _things.end()) going.push_back(thing->second.Get());
        std::erase(_lights, _look->FindLight(id));
    }
    for (const std::uint32_t id : show) {
        const FieldLight* light = _look->FindLight(id);
        if (light && std::ranges::find(_lights, light) == _lights.end()) _lights.push_back(light);
    }
    const FieldLight* after = Light();
    const std::vector<FieldThing*> coming = ThingsOf(show);
    Sort();

    engine::Sequence step(*this);
    const bool isLight =
        std::ranges::any_of(coming, &FieldThing::Shines) || std::ranges::any_of(going, &FieldThing::Shines);
    if (after != before || isLight) step.Call([this] { _glow->Play(); });

    constexpr float glimmers = 1;  // seconds that a light still shines; all that follows waits for it
    float start = 0;
    for (std::size_t i = 0; i < going.size(); ++i) {
        if (going[i]->Shines()) start += glimmers;
        step.Insert(start,
            going[i]->Vanish(
                static_cast<float>(i) * NextThing, coming.empty() ? Sparkle(*going[i], i) : [] {}));
    }
    const float untilPlaceIsFree = going.empty() ? 0 : 11 * NextThing;
    for (std::size_t i = 0; i < coming.size(); ++i) {
        FieldThing& thing = *coming[i];
        const float delay = untilPlaceIsFree + static_cast<float>(i) * NextThing;
        const auto light = [this, &item = thing.Item(), after] { return LightOn(item, after); };
        step.Insert(start,
            going.empty() ? thing.Appear(light, delay, Sparkle(thing, i))
                          : thing.Replace(light, delay, Sparkle(thing, i)));
    }
    if (after != before) step.Insert(after ? start : start + glimmers, ChangeLight(after));
    return step;
}

// ---- Light

const FieldLight* Field::Light() const {
    const auto highest = std::ranges::max_element(_lights, {}, &FieldLight::SortingIndex);
    return highest == _lights.end() ? nullptr : *highest;
}

bool Field::IsDark() const {
    const FieldLight* light = Light();
    return light && light->Color.A > 0.5f && light->Color.R + light->Color.G + light->Color.B < 1.5f;
}

std::shared_ptr<const engine::Material> Field::LightOn(const FieldItem& item, const FieldLight* light) const {
    return light && item.SortingIndex < light->SortingIndex ? _lit : nullptr;
}

void Field::ApplyLight() {
    const FieldLight* light = Light();
    SetLight(*_lit, light);
    const std::shared_ptr<const engine::Material> ground = light ? _lit : nullptr;
    for (auto* part : {_center.Get(), _left.Get(), _right.Get()}) part->Material = ground;
    for (const auto& [id, thing] : _things) thing->Picture().Material = LightOn(thing->Item(), light);
}

/// Changes the light. Things that get or lose it fade, too.
engine::Sequence Field::ChangeLight(const FieldLight* light) {
    constexpr float seconds = 0.5f;
    engine::Sequence change(*this);
    const Material gains = InLight(nullptr), loses = InLight(nullptr);
    change.Call([this, light, gains, loses] {
        loses->Set("color1", _lit->GetColor("color1"));
        loses->Set("color2", _lit->GetColor("color2"));
        for (auto* part : {_center.Get(), _left.Get(), _right.Get()}) part->Material = _lit;
        for (const auto& [id, thing] : _things) {
            auto& material = thing->Picture().Material;
            const bool was = material == _lit, is = light && thing->Item().SortingIndex < light->SortingIndex;
            if (was != is && (was || !material)) material = is ? gains : loses;
        }
    });
    const Material goal = InLight(light), dark = InLight(nullptr);
    const auto fade = [&](const Material& material, const Material& to) {
        for (const char* color : {"color1", "color2"}) {
            change.Join(engine::Recolor(*this, material, color, to->GetColor(color), seconds)
                            .Ease(engine::Ease::OutSine));
        }
    };
    fade(_lit, goal);
    fade(gains, goal);
    fade(loses, dark);
    change.OnComplete([this, light, gains, loses] {
        for (const auto& [id, thing] : _things) {
            auto& material = thing->Picture().Material;
            if (material == gains || material == loses) material = LightOn(thing->Item(), light);
        }
    });
    return change;
}

}  // namespace events::preparation
