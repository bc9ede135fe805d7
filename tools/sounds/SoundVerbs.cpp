#include "engine/data/Files.h"
#include "tools/Verbs.h"
#include "tools/sounds/Notes.h"

#include <sndfile.h>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>

namespace tools {

namespace {

void Write(const std::string& file, const std::vector<float>& samples) {
    SF_INFO info{};
    info.samplerate = SoundRate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(
        sf_open(file.c_str(), SFM_WRITE, &info), sf_close);
    if (!sound) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    double quality = 0.7;
    sf_command(sound.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    // In pieces, because the encoder puts what it is given on the stack.
    for (std::span rest(samples); !rest.empty();) {
        const auto piece = rest.first(std::min<std::size_t>(rest.size(), SoundRate));
        const auto count = static_cast<sf_count_t>(piece.size());
        if (sf_writef_float(sound.get(), piece.data(), count) != count) {
            throw std::runtime_error(file + " can't be written");
        }
        rest = rest.subspan(piece.size());
    }
}

}  // namespace

int Sounds(Arguments arguments) {
    if (arguments.empty() || arguments.size() > 2 || arguments[0] != "make") {
        std::fprintf(stderr, "fletch sounds make [FOLDER]\n");
        return 2;
    }
    const std::string folder = arguments.size() == 2 ? arguments[1] : "assets/sounds";
    const auto text = engine::Files().Read(folder + "/notes.txt");
    const auto scores = text ? ReadNotes(*text) : engine::Fail(text.Fault());
    if (!scores) {
        std::fprintf(stderr, "%s\n", scores.Fault().c_str());
        return 1;
    }
    for (const Score& score : *scores) {
        const std::string file = folder + "/" + score.Name + ".ogg";
        Write(file, Render(score));
        std::printf("%s\n", file.c_str());
    }
    return 0;
}

}  // namespace tools
