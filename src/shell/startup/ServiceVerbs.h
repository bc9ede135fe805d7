#pragma once

namespace shell {

/// Adds the verbs with which scripts try what the game does at its own time, or not at all:
///   ask_rating core       asks for a rating now
///   rating_language fr    the next question's language; without a code the player's own again
///   ad_in_level remote    an interstitial, if enough was played since the last ad; with `remote` the remote
///                         settings say what is enough
///   metric boards 4       counts something for the makers
///   update_game           installs the newer version that the device has, if any
void AddServiceVerbs();

}  // namespace shell
