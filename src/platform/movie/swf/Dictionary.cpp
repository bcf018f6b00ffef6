/*
 * Keeps what a file defines, by id, after checking it against the limits for reach, elements and
 * nesting. The overloads for single kinds work out the reach and pass an Entry on to the general
 * one, which does the checks and stores it. Lookups return nothing for an unknown id.
 */
#include "platform/movie/swf/Dictionary.h"

#include "platform/movie/swf/Morph.h"

namespace swf {
namespace {

double reachOf(const QRectF& bounds)
{
    // The farthest edge from the origin, and at least 1: a box from -50 to 200 across and 10 to 80
    // down gives 200.
    return std::max({1.0, -bounds.left(), -bounds.top(), bounds.right(), bounds.bottom()});
}

} // namespace

void Dictionary::define(int id, Entry entry)
{
    // Paid even for an id that is already taken.
    budget.definitions.spend();
    if (entry.reach > limit::reach)
        throw Refusal{"something in it is absurdly large or far away"};
    if (entry.elements > limit::elements)
        throw Refusal{"a clip has too many elements"};
    if (entry.nesting > limit::nesting)
        throw Refusal{"its clips are nested too deeply"};
    entries.try_emplace(id, std::move(entry));
}

void Dictionary::define(int id, const movie::ShapePtr& shape)
{
    define(id, Entry{shape, reachOf(shape->bounds)});
}

void Dictionary::define(int id, const movie::PicturePtr& picture)
{
    define(id, Entry{picture, reachOf(picture->image.rect())});
}

void Dictionary::define(int id, const movie::TextPtr& text)
{
    define(id, Entry{text, reachOf(text->box)});
}

void Dictionary::define(int id, const std::shared_ptr<Morph>& morph)
{
    // Both ends of the morph are measured, as either may reach farther.
    const movie::ShapePtr start = morph->at(0), end = morph->at(largestWord);
    define(id, Entry{start, std::max(reachOf(start->bounds), reachOf(end->bounds)), 1, 0, morph});
}

const Entry* Dictionary::find(int id) const
{
    const auto found = entries.find(id);
    // The pointer stays valid while more is defined: the map doesn't move its entries, and none is
    // removed.
    return found == entries.end() ? nullptr : &found->second;
}

QImage Dictionary::picture(int id) const
{
    const Entry* entry = find(id);
    const auto* picture = entry ? std::get_if<movie::PicturePtr>(&entry->definition) : nullptr;
    return picture ? (*picture)->image : QImage();
}

} // namespace swf
