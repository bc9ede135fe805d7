#include "events/preparation/field/FieldLook.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/assets/Assets.h"

#include <algorithm>

namespace events::preparation {

namespace {

/// What is wrong with a thing by itself, whatever else is on the field.
std::string FaultsOf(const FieldItem& item) {
    std::string faults;
    if (!item.Picture) faults += ",sprite_null";
    if (item.Position.X < 0) faults += ",pos_x_negative";
    if (item.Position.Y < 0) faults += ",pos_y_negative";
    return faults.empty() ? faults : faults.substr(1);
}

}  // namespace

void FieldItem::Fields(engine::Visitor& visit) {
    VISIT(Id, Name, Picture, Color, Position, OriginalSize, SortingIndex, Animation, Size);
}

void FieldLight::Fields(engine::Visitor& visit) {
    VISIT(Id, Name, Type, Color, SortingIndex);
}

void FieldLook::Fields(engine::Visitor& visit) {
    VISIT(Background, LeftSide, RightSide, LandscapeSize, Items, Lighting, Steps, Gift, GiftBox, GiftLid);
}

const FieldItem* FieldLook::FindItem(std::uint32_t id) const {
    const auto found = std::ranges::find(Items, id, &FieldItem::Id);
    return found == Items.end() ? nullptr : &*found;
}

const FieldLight* FieldLook::FindLight(std::uint32_t id) const {
    const auto found = std::ranges::find(Lighting, id, &FieldLight::Id);
    return found == Lighting.end() ? nullptr : &*found;
}

std::string FieldLook::Faults() const {
    return Faults(core::ScreenUtils::IsTablet());
}

std::string FieldLook::Faults(bool isOnTablet) const {
    constexpr std::size_t enough = 10'000;  // letters; a small package can have millions of faults
    std::string faults;
    const auto add = [&faults](const std::string& fault) { faults += (faults.empty() ? "" : ",") + fault; };
    const auto item = [](std::size_t i) { return "item_" + std::to_string(i) + "_"; };
    const auto light = [](std::size_t i) { return "lighting_" + std::to_string(i) + "_"; };
    if (!Background) add("background_null");
    if (isOnTablet && !LeftSide) add("sprite_left_null");
    if (isOnTablet && !RightSide) add("sprite_right_null");
    if (LandscapeSize.X <= 0 || LandscapeSize.Y <= 0) add("landscape_size_empty");
    if (Items.empty()) add("items_empty");
    for (std::size_t i = 0; i < Items.size() && faults.size() < enough; ++i) {
        const FieldItem& one = Items[i];
        if (const std::string own = FaultsOf(one); !own.empty()) {
            add(item(i) + own);
            continue;
        }
        for (std::size_t j = i + 1; j < Items.size(); ++j) {
            if (Items[j].Id == one.Id) add(item(i) + "same_" + std::to_string(j) + "_id");
        }
        for (std::size_t j = 0; j < Lighting.size(); ++j) {
            if (Lighting[j].Id == one.Id) add(item(i) + "same_" + light(j) + "id");
            if (Lighting[j].SortingIndex == one.SortingIndex) add(item(i) + "same_" + light(j) + "sort");
        }
    }
    for (std::size_t i = 0; i < Lighting.size() && faults.size() < enough; ++i) {
        for (std::size_t j = i + 1; j < Lighting.size(); ++j) {
            if (Lighting[j].Id == Lighting[i].Id) add(light(i) + "same_" + std::to_string(j) + "_id");
        }
    }
    return faults;
}

}  // namespace events::preparation
