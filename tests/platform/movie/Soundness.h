// What the model promises of every movie, however its file came about.
#pragma once

#include "platform/movie/Movie.h"

#include <set>

namespace soundness {

using Seen = std::set<movie::Definition>;
// Declared ahead because sprites and definitions call each other: a sprite checks the definitions
// on its tracks, which may be sprites again.
inline bool holds(const movie::Definition& definition, Seen& seen);

inline bool holds(const movie::Shape& shape, Seen&)
{
    // One test covers both lengths, since a NaN or an infinity in either spoils the sum.
    return std::isfinite(shape.bounds.width() + shape.bounds.height());
}

inline bool holds(const movie::Picture& picture, Seen&)
{
    return !picture.image.isNull() && picture.image.format() == QImage::Format_ARGB32_Premultiplied;
}

inline bool holds(const movie::Text& text, Seen&)
{
    // A missing face fails, as do letters out of order by code; equal codes side by side pass.
    const auto faceHolds = [](const movie::TypefacePtr& face) {
        return face && std::ranges::is_sorted(face->letters, {}, &movie::Typeface::Letter::code);
    };
    return text.format.size > 0 && text.box.width() >= 0 && text.box.height() >= 0 &&
           std::ranges::all_of(text.typefaces, faceHolds);
}

inline bool holds(const movie::Sprite& sprite, Seen& seen)
{
    const auto isFrame = [&](int frame) { return frame >= 1 && frame <= sprite.frames; };
    const auto keyHolds = [&](const movie::Key& key) { return !key.shape || holds(*key.shape, seen); };
    // The keys must begin on the track's first frame and rise strictly: 2, 3, 3 fails because
    // greater_equal finds the equal pair. The pointer difference is the number of tracks that
    // follow, so the first of five may mask up to four. The test for empty keys has to precede
    // front() and back().
    const auto trackHolds = [&](const movie::Track& track) {
        return isFrame(track.first) && isFrame(track.last) && !track.keys.empty() &&
               track.keys.front().frame == track.first && track.keys.back().frame <= track.last &&
               std::ranges::adjacent_find(track.keys, std::greater_equal(), &movie::Key::frame) == track.keys.end() &&
               track.masks <= &sprite.tracks.back() - &track && holds(track.definition, seen) &&
               std::ranges::all_of(track.keys, keyHolds);
    };
    const auto ruleHolds = [&](const auto& rule) { return isFrame(rule.first) && isFrame(rule.second.target); };
    // Frame 1 has to exist even in a sprite without tracks.
    return isFrame(1) && std::ranges::all_of(sprite.tracks, trackHolds) &&
           std::ranges::all_of(sprite.labels, isFrame, &movie::Label::frame) &&
           std::ranges::all_of(sprite.rules, ruleHolds);
}

inline bool holds(const movie::Definition& definition, Seen& seen)
{
    // Inserting before descending visits a shared definition once and ends any cycle. A repeated
    // one counts as sound because a failure on its first visit has already made the whole result
    // false.
    return !seen.insert(definition).second ||
           std::visit([&](const auto& pointer) { return pointer && holds(*pointer, seen); }, definition);
}

} // namespace soundness

inline bool isSound(const movie::Movie& movie)
{
    // Root and classes share the set, so a class that also stands on the stage is checked once.
    soundness::Seen seen;
    return soundness::holds(movie.root, seen) &&
           std::ranges::all_of(movie.classes, [&](const auto& entry) { return soundness::holds(entry.second, seen); });
}
