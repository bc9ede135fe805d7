#include "tools/sounds/Notes.h"

#include "engine/base/Format.h"

#include <cstdio>
#include <sstream>
#include <string_view>

namespace tools {

namespace {

/// The number of a note: "F#5" is 78. 0 for any other text.
int KeyOf(std::string_view name) {
    constexpr int aboveC[] = {9, 11, 0, 2, 4, 5, 7};  // half tones from C up to each note from A to G
    if (name.empty() || name[0] < 'A' || name[0] > 'G') return 0;
    int key = aboveC[name[0] - 'A'];
    name.remove_prefix(1);
    if (name.starts_with('#')) {
        ++key;
        name.remove_prefix(1);
    }
    return name.size() == 1 && name[0] >= '0' && name[0] <= '9' ? key + 12 * (name[0] - '0' + 1) : 0;
}

/// Reads a line with an instrument and its notes. A fading time or a loudness in it is used for all notes
/// after it.
bool ReadLine(std::istringstream& words, int step, Score& score) {
    std::string word;
    words >> word;
    Note note{FindBody(word)};
    if (!note.On) return false;
    int place = 0;  // the place of the next note, in steps
    while (words >> word) {
        char rest = 0;
        if (word == "|") continue;
        if (std::sscanf(word.c_str(), "x%f%c", &note.Fading, &rest) == 1 && note.Fading > 0) continue;
        if (std::sscanf(word.c_str(), "%fd%c", &note.Level, &rest) == 2 && word.ends_with("dB")) continue;
        if (std::sscanf(word.c_str(), "@%d%c", &place, &rest) == 1) continue;
        note.Start = step * place++;
        if (word == ".") continue;
        std::istringstream chord(word);
        while (std::getline(chord, word, '+')) {
            note.Key = KeyOf(word);
            if (note.Key == 0 || note.Start < 0 || note.Start >= score.Length) return false;
            score.Notes.push_back(note);
        }
    }
    return true;
}

}  // namespace

engine::Result<std::vector<Score>> ReadNotes(const std::string& text) {
    std::vector<Score> scores;
    std::istringstream lines(text);
    std::string line;
    int step = 1;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        std::istringstream words(line);
        bool isRead = false;
        if (line[0] != ' ') {
            Score& score = scores.emplace_back();
            isRead = words >> score.Name >> score.Length >> score.Peak && score.Length > 0;
            if (!(words >> step)) step = 1;
        } else if (!scores.empty()) {
            isRead = ReadLine(words, step, scores.back());
        }
        if (!isRead) return engine::Fail(engine::Format("notes.txt:{0}: can't read '{1}'", number, line));
    }
    return scores;
}

}  // namespace tools
