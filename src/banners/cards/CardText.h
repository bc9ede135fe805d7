#pragma once

#include "engine/data/Keys.h"

#include <concepts>
#include <string>
#include <utility>
#include <vector>

namespace core {
class LocalizedSdfTextField;
}

namespace banners {

/// A text on a card: a key, with the values that are put into its text, or a ready text.
///   .Title = "game_screen_level_nr"_text
///   .Title = {"game_screen_level_nr"_text, {"12"}}
///   .Title = CardText::Ready(_garden.Name)
struct CardText {
    CardText() = default;
    template <std::convertible_to<engine::TextKey> K>
    CardText(K&& key, std::vector<std::string> values = {})
        : Key(std::forward<K>(key)), Values(std::move(values)) {}
    /// For texts that are the same in all languages, such as a name.
    static CardText Ready(std::string text);

    bool IsEmpty() const { return Key.empty() && Text.empty(); }
    void ShowIn(core::LocalizedSdfTextField& field) const;

    engine::TextKey Key;
    std::vector<std::string> Values;
    std::string Text;  // a ready text, instead of the key
};

}  // namespace banners
