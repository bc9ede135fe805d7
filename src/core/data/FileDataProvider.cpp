#include "core/data/FileDataProvider.h"

#include "core/data/CryptoProvider.h"
#include "core/data/ObjectText.h"
#include "engine/base/Log.h"
#include "engine/data/Zip.h"

#include <stdexcept>
#include <utility>

namespace core {

TextCoding TextCoding::Plain() {
    return {[](std::string_view text) { return std::string(text); },
        [](std::string_view bytes) -> engine::Result<std::string> { return std::string(bytes); }};
}

TextCoding TextCoding::GZip() {
    return {[](std::string_view text) { return engine::GzipPack(text); },
        [](std::string_view bytes) { return engine::GzipUnpack(bytes); }};
}

TextCoding TextCoding::ObjectRecord() {
    return {&WriteObjectText, &ReadObjectText};
}

TextCoding TextCoding::ZippedObjectRecord() {
    return {[](std::string_view text) { return engine::GzipPack(WriteObjectText(text)); },
        [](std::string_view bytes) -> engine::Result<std::string> {
            const auto record = engine::GzipUnpack(bytes);
            return record ? ReadObjectText(*record) : record;
        }};
}

TextCoding TextCoding::Encrypted(std::shared_ptr<const CryptoProvider> crypto) {
    return {[crypto](std::string_view text) { return crypto->Encrypt(text); },
        [crypto](std::string_view bytes) { return crypto->Decrypt(bytes); }};
}

FileDataProvider::FileDataProvider(engine::Path folder, TextCoding coding, std::string extension)
    : _folder(std::move(folder)), _coding(std::move(coding)), _extension(std::move(extension)) {
    if (_folder.empty()) throw std::invalid_argument("prepath");
}

std::optional<engine::Path> FileDataProvider::PathOf(std::string_view key) const {
    return engine::FileStore::Inside(
        _folder, std::string(key) + (_extension.empty() || key.empty() ? "" : "." + _extension));
}

bool FileDataProvider::HasKey(std::string_view key) const {
    const auto file = PathOf(key);
    return file && engine::Files().Exists(*file);
}

void FileDataProvider::Delete(std::string_view key) {
    const auto file = PathOf(key);
    const auto removed = file ? engine::Files().Remove(*file) : engine::Result<void>();
    if (!removed) engine::Log().Error(removed.Fault());
}

void FileDataProvider::DeleteAll() {
    for (const std::string& name : engine::Files().List(_folder, "*")) {
        const engine::Path file = _folder / name;
        if (std::filesystem::is_directory(file)) continue;
        if (const auto removed = engine::Files().Remove(file); !removed) engine::Log().Error(removed.Fault());
    }
}

std::string FileDataProvider::GetText(std::string_view key) const {
    if (!HasKey(key)) return {};
    const auto bytes = engine::Files().Read(*PathOf(key));
    auto text = bytes ? _coding.Decode(*bytes) : bytes;
    if (!text) engine::Log().Error("'" + std::string(key) + "' can't be read: " + text.Fault());
    return std::move(text).ValueOr({});
}

void FileDataProvider::SetText(std::string_view key, const std::string& text) {
    const auto file = PathOf(key);
    const auto written = file ? engine::Files().Write(*file, _coding.Encode(text))
                              : engine::Result<void>("it leads out of its folder");
    if (!written) engine::Log().Error("'" + std::string(key) + "' can't be written: " + written.Fault());
}

}  // namespace core
