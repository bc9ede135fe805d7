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

/// Plays the real game by a script. Each line begins with a verb. Between lines, time stands still:
///
///   wait 1.5                      # or until a node is shown: wait @menu/play
///   tap @menu/play                # the middle of a node; or a point in units: tap 180 400
///   expect @win/title "Solved"
///
/// `help` lists all verbs. The script ends at the first line that fails.
class ScriptBook {
public:
    struct Call {
        const std::vector<std::string>& Words;  // the words after the verb
        Player& Hands;
        const Path& Folder;  // the script's folder, for files that it reads
    };
    using Function = std::function<Result<void>(const Call& call)>;

    /// Adds a verb. `usage` lists the words that follow it, with optional ones in brackets: "FROM TO
    /// [SECONDS]". `says` describes in a few words what it does.
    void Add(std::string verb, std::string usage, std::string says, Function function);

    /// Plays a script. A fault names the line: `win.txt:12: tap @menu/play: no such node is shown`.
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

/// Adds the engine's own verbs.
void StartScripts();

}  // namespace engine
