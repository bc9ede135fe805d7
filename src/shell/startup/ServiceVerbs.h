#pragma once

namespace shell {

/// Adds the verbs with which scripts try what the game does at its own time, or not at all. `ask_rating` asks
/// for one, `rating_language` chooses the language of the next question, or the player's own again.
/// `ad_in_level` shows an interstitial if enough was played since the last ad; with `remote` the remote
/// settings say what is enough.
void AddServiceVerbs();

}  // namespace shell
