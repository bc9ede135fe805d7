#pragma once

namespace shell {

/// Adds the verbs with which scripts try the questions for a rating: `ask_rating` asks whatever the time, and
/// `rating_language` chooses the language of the next question, or the player's own again.
void AddRatingVerbs();

}  // namespace shell
