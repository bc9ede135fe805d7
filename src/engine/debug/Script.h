#pragma once

#include "engine/base/Result.h"
#include "engine/data/Files.h"
#include "engine/debug/Player.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Plays the real program from a text, one verb a line, on a clock that stands still between them:
///
///   wait 1.5                      # or: wait @menu/play, until it is shown
///   tap @menu/play                # a node, in its middle; or a point in units: tap 180 400
///   expect @win/title "Solved"
///
/// `help` lists all verbs with what they do. The first line that fails ends the script.
class ScriptBook {
public:
    struct Call {
        const std::vector<std::string>& Words;  // after the verb
        Player& Hands;
        const Path& Folder;  // the script's: files that it reads lie there
    };
    using Function = std::function<Result<void>(const Call& call)>;

    /// `usage` shows the words that must follow, and in brackets those that may: "FROM TO [SECONDS]". `says`
    /// tells in a few words what it does.
    void Add(std::string verb, std::string usage, std::string says, Function function);

    /// A fault names the script's line: `win.txt:12: tap @menu/play: no such node is shown`.
    Result<void> Play(std::string_view text, std::string_view name, const Path& folder = {});
    Result<void> PlayFile(const Path& file);
    std::string Help() const;

private:
    struct Verb {
        std::string Usage, Says;
        std::size_t Least, Most;
        Function Run;
    };
    Result<void> PlayLine(std::string_view line, const Path& folder);

    std::map<std::string, Verb, std::less<>> _verbs;
};

ScriptBook& Scripts();

/// Adds the verbs that the engine itself answers.
void StartScripts();

}  // namespace engine
