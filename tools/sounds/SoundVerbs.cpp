#include "engine/data/Files.h"
#include "engine/sound/Clip.h"
#include "tools/Verbs.h"
#include "tools/sounds/Loudness.h"
#include "tools/sounds/Notes.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>

namespace tools {

namespace {

void Encode(const std::string& file, const std::vector<float>& samples) {
    SF_INFO info{};
    info.samplerate = SoundRate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(
        sf_open(file.c_str(), SFM_WRITE, &info), sf_close);
    if (!sound) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    double quality = 0.7;
    sf_command(sound.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    // The sound is written in parts, because the encoder copies its input to the stack.
    for (std::span rest(samples); !rest.empty();) {
        const auto piece = rest.first(std::min<std::size_t>(rest.size(), SoundRate));
        const auto count = static_cast<sf_count_t>(piece.size());
        if (sf_writef_float(sound.get(), piece.data(), count) != count) {
            throw std::runtime_error(file + " can't be written");
        }
        rest = rest.subspan(piece.size());
    }
}

engine::Result<engine::Clip> Decode(const std::string& file) {
    const auto bytes = engine::Files().Read(file);
    if (!bytes) return engine::Fail(bytes.Fault());
    auto clip = engine::ReadClip(*bytes);
    return clip ? std::move(clip) : engine::Fail(file + ": " + clip.Fault());
}

/// The encoder writes a different number into each file. If a sound hasn't changed, the old file stays, so
/// that a commit only has changed sounds.
bool Write(const std::string& file, const std::vector<float>& samples) {
    const std::string made = file + ".new";
    Encode(made, samples);
    const auto before = Decode(file), now = Decode(made);
    const bool isNew = !before || !now || before->Samples != now->Samples;
    if (isNew) {
        std::filesystem::rename(made, file);
    } else {
        std::filesystem::remove(made);
    }
    return isNew;
}

int MakeSounds(Arguments arguments) {
    if (arguments.size() > 1) return 2;
    const std::string folder = arguments.empty() ? "assets/sounds" : arguments[0];
    const auto scores = OrStop(ReadNotes(ReadTextFile(folder + "/notes.txt")));
    for (const Score& score : scores) {
        const std::string file = folder + "/" + score.Name + ".ogg";
        if (Write(file, Render(score))) std::printf("%s\n", file.c_str());
    }
    return 0;
}

int MeasureSounds(Arguments files) {
    if (files.empty()) return 2;
    std::printf("LUFS     loudest 0.4 s         whole\n           room   phone   room   phone\n");
    for (const std::string& file : files) {
        const engine::Clip clip = OrStop(Decode(file));
        if (clip.Channels != 1 || clip.Rate != SoundRate)
            throw std::runtime_error(file + ": only sounds of our own can be measured");
        std::vector<float> samples;
        for (const std::int16_t sample : clip.Samples) samples.push_back(sample / 32768.0f);
        const Loudness room = LoudnessOf(samples), phone = LoudnessOf(samples, Listener::Phone);
        std::printf("        %7.1f %7.1f %7.1f %7.1f  %s\n",
            room.Loudest,
            phone.Loudest,
            room.Whole,
            phone.Whole,
            file.c_str());
    }
    return 0;
}

}  // namespace

int Sounds(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"make", "[FOLDER]: renders sounds from the folder's notes.txt", &MakeSounds},
        Verb{"measure", "FILE...: how loud they are", &MeasureSounds},
    };
    return RunOneOf(verbs, arguments, "fletch sounds");
}

}  // namespace tools
