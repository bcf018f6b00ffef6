// Clip: making elements, looking them up, arranging them, and what code hangs on them.
#include "platform/display/Complaints.h"
#include "platform/display/Sprite.h"
#include "platform/display/Timelines.h"
#include "platform/time/Clock.h"

using namespace display;

namespace {

std::shared_ptr<Element> childNamed(Element* parent, QStringView name)
{
    const Sprite* sprite = Sprite::of(parent);
    // An empty step, as in "a..b", matches nothing, rather than the first child without a name.
    return sprite && !name.isEmpty() ? sprite->childNamed(name) : nullptr;
}

// Clips that were made before the Stage, or on another thread, start to move when they come onto it.
void arriveOnStage(const std::shared_ptr<Element>& element)
{
    // The whole subtree is enrolled before the news goes out, so a listener finds each sprite in
    // it already enrolled.
    visitTree(*element, [](Element& within) {
        if (Sprite* sprite = Sprite::of(&within))
            Timelines::enrol(*sprite);
    });
    announceStage(element, true);
}

// Finds a depth that fits the index, as children stay sorted by depth. Setting the lowest bit
// gives the odd depth just above an even neighbour: behind a child at 4 comes 5. If the neighbour
// is already at 5, both have 5, and their order rests on the index of insertion.
int depthAt(const Element& parent, int index)
{
    if (index <= 0)
        return Sprite::bottomDepth;
    return size_t(index) < parent.children.size() ? parent.children[size_t(index) - 1]->depth | 1 : Sprite::topDepth;
}

} // namespace

Clip::Clip(std::shared_ptr<Element> element) : node(std::move(element)) {}

Clip Clip::container(const QString& name)
{
    // All containers share this one empty definition.
    static const auto noArt = std::make_shared<const movie::Sprite>();
    const Clip clip = of(noArt);
    clip.setName(name);
    return clip;
}

Clip Clip::of(const movie::Definition& definition)
{
    // A definition may hold a null pointer; that gives an empty clip, not an element with nothing
    // behind it.
    const bool exists = std::visit([](const auto& pointer) { return bool(pointer); }, definition);
    return exists ? Clip(makeElement(definition)) : Clip();
}

Clip Clip::of(const movie::Movie& movie)
{
    return of(movie.root);
}

Clip Clip::of(const movie::Movie& movie, const QString& className)
{
    const auto found = movie.classes.find(className);
    return found == movie.classes.end() ? Clip() : of(found->second);
}

Clip Clip::picture(const QImage& image)
{
    return of(std::make_shared<const movie::Picture>(
        movie::Picture{image.convertToFormat(QImage::Format_ARGB32_Premultiplied)}));
}

Clip Clip::textField(const movie::Text& text)
{
    return of(std::make_shared<const movie::Text>(text));
}

Clip Clip::another() const
{
    // Makes a fresh element from the same definition. Name, place, looks, and a sprite's drawings
    // and children added by code are not carried over.
    if (!node)
        return {};
    switch (node->kind) {
    case Element::Kind::Sprite: return of(Sprite::of(element())->art);
    case Element::Kind::Shape: return of(node->shape);
    case Element::Kind::Picture: return of(node->picture);
    case Element::Kind::Text: return of(node->textDefinition);
    }
    return {};
}

Clip Clip::operator[](const QString& name) const
{
    Clip found = *this;
    for (const QStringView step : name.tokenize(u'.')) {
        auto child = childNamed(found.element(), step);
        // Only the first missing step is reported. From then on `found` is empty, so in "a.b.c"
        // without a "b" the complaint names "b" and the step to "c" stays silent.
        if (found && !child)
            complain(QString("Missing element: %1.%2").arg(found.path(), step));
        found = Clip(std::move(child));
    }
    return found;
}

Clip Clip::find(const QString& name) const
{
    // The same walk as in operator[], but without complaints, for elements that may rightly be
    // absent.
    auto found = node;
    for (const QStringView step : name.tokenize(u'.'))
        found = childNamed(found.get(), step);
    return Clip(found);
}

Clip Clip::numbered(const QString& prefix, int number) const
{
    // The prefix may itself be a path: "row.cell" with 3 looks up "row.cell3".
    return (*this)[prefix + QString::number(number)];
}

QString Clip::name() const
{
    return node ? node->name : QString();
}

void Clip::setName(const QString& name) const
{
    if (node)
        node->name = name;
}

QString Clip::className() const
{
    const Sprite* sprite = Sprite::of(element());
    return sprite ? sprite->art->className : QString();
}

QString Clip::path() const
{
    QStringList steps;
    // Climbs to the top, so each step goes in front. An element without a name appears under its
    // class name, and one with neither is left out.
    for (Clip step = *this; step; step = step.parent())
        steps.prepend(step.name().isEmpty() ? step.className() : step.name());
    steps.removeAll(QString());
    return steps.join('.');
}

Clip Clip::parent() const
{
    return node && node->parent ? Clip(node->parent->shared_from_this()) : Clip();
}

std::vector<Clip> Clip::children() const
{
    // A copy of the list, so a caller may add or remove children while going through it.
    return node ? std::vector<Clip>(node->children.begin(), node->children.end()) : std::vector<Clip>();
}

int Clip::childCount() const
{
    return node ? int(node->children.size()) : 0;
}

Clip Clip::childAt(int index) const
{
    return index >= 0 && index < childCount() ? Clip(node->children[size_t(index)]) : Clip();
}

int Clip::indexOf(const Clip& child) const
{
    if (!node || !child || child.node->parent != element())
        return -1;
    // The check of the parent ensures that the search succeeds, so the end of the list is never
    // taken for an index.
    return int(std::ranges::find(node->children, child.node) - node->children.begin());
}

bool Clip::contains(const Clip& descendant) const
{
    return node && descendant && node->contains(*descendant.node);
}

bool Clip::isOnStage() const
{
    return node && node->isOnStage();
}

Clip Clip::add(const Clip& child) const
{
    // addAt() cuts the huge index down to the number of children, which puts the child in front.
    return addAt(child, std::numeric_limits<int>::max());
}

// A move within the stage is no news to listeners.
Clip Clip::addAt(const Clip& child, int index) const
{
    const Clip added = child; // the argument may belong to someone whom a listener destroys
    if (!added || !needSprite(*this, "hold children"))
        return added;
    // Covers the clip itself and its ancestors; adding either would close the tree into a ring.
    if (added.contains(*this)) {
        complain(added.path() + " can't be added to itself");
        return added;
    }
    // Must be asked before detach(), after which the clip has no parent to reach the stage by.
    const bool wasOnStage = added.isOnStage();
    // A mask set by code has heldMask behind it and moves along; so does any mask if the parent
    // stays the same.
    if (added.node->parent != element() && !added.node->heldMask)
        added.node->mask.reset(); // the art's mask stays behind
    // Detaching comes before the depth and index are worked out, as a move within one parent
    // shortens its list. Of A, B and C, adding A at 2 first leaves B and C, so A lands at the end
    // with the top depth.
    added.node->detach();
    added.node->depth = depthAt(*node, index);
    node->insert(added.node, size_t(std::clamp(index, 0, childCount())));

    // Comes last, so that listeners meet a finished tree. Only a clip that crosses the edge of the
    // stage is announced.
    if (isOnStage() && !wasOnStage)
        arriveOnStage(added.node);
    else if (wasOnStage && !isOnStage())
        announceStage(added.node, false);
    return added;
}

void Clip::removeFromParent() const
{
    // The parent may hold the last other reference, and a listener may destroy this Clip, so a
    // local pointer keeps the element alive to the end.
    const auto leaving = node;
    if (!leaving || !leaving->parent)
        return;
    const bool wasOnStage = leaving->isOnStage();
    leaving->detach();
    if (wasOnStage)
        announceStage(leaving, false);
}

void Clip::removeChildren() const
{
    const auto self = node;
    for (const Clip& child : children()) {
        // A listener of an earlier removal may have moved this child elsewhere, where it should
        // stay. `self` keeps the parent alive for the comparison.
        if (child.node->parent == self.get())
            child.removeFromParent();
    }
}

Value Clip::property(const QString& name) const
{
    return node ? node->properties.value(name) : Value();
}

void Clip::setProperty(const QString& name, Value value) const
{
    if (node)
        node->properties.insert(name, value);
}

std::shared_ptr<ClipOwner> Clip::owner() const
{
    return node ? node->owner.lock() : nullptr;
}

void Clip::setOwner(const std::shared_ptr<ClipOwner>& owner) const
{
    if (!node)
        return;
    // The element always knows its owner weakly, but holds it strongly only while it has a parent;
    // insert() and forgetParent() keep to the same rule.
    node->owner = owner;
    // The former owner may be the caller itself, so its release is put off rather than done in the
    // middle of its own code.
    if (auto former = std::exchange(node->heldOwner, node->parent ? owner : nullptr))
        Clock::instance().releaseLater(std::move(former));
}
