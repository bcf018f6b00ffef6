/*
 * Compiles screen files into movies and writes them out. `screenJobs` makes one job per file; a
 * job has `compile` expand the file, build its top clips one by one and file them under their
 * destinations, and then saves each movie as SWF, or as a PNG of its first frame where the path
 * ends in ".png". The order of the clips counts, for the first one that enters a movie becomes its
 * root.
 */
#include "moviec/screens/Screens.h"

#include "moviec/screens/Builder.h"
#include "platform/display/Clip.h"
#include "platform/draw/Renderer.h"

#include <QBuffer>
#include <QDirIterator>

namespace moviec::screens {
namespace {

// The first clip of a movie is its root.
void exportClasses(movie::Movie& movie, const movie::SpritePtr& sprite, const Node& where)
{
    if (!movie.root)
        movie.root = sprite;
    if (!sprite->className.isEmpty()) {
        // Meeting the same sprite again is fine, since it may be placed more than once; another
        // sprite under that class is a mistake.
        const auto [entry, isNew] = movie.classes.try_emplace(sprite->className, sprite);
        if (!isNew && entry->second != movie::Definition(sprite))
            where.fail(QString("the class '%1' is given twice").arg(sprite->className));
    }
    for (const movie::Track& track : sprite->tracks)
        if (const auto* inner = std::get_if<movie::SpritePtr>(&track.definition))
            exportClasses(movie, *inner, where);
}

// Pairs of a class and the movie that it goes into. Either word may be left out; as many of each go in pairs.
std::vector<std::pair<QString, QString>> destinations(const Node& clip)
{
    const QStringList classes = wordsOf(clip.get("class")), movies = wordsOf(clip.get("movie"));
    const qsizetype count = std::max(classes.size(), movies.size());
    if (count == 0)
        clip.fail(QString("<%1> at the top of a file needs 'class' or 'movie'").arg(clip.tag));
    if (classes.size() > 1 && movies.size() > 1 && classes.size() != movies.size())
        clip.fail("several classes go into one movie, or into one each");

    std::vector<std::pair<QString, QString>> pairs;
    for (qsizetype index = 0; index < count; ++index) {
        // Class "A" alone goes into "game/A"; classes "A B" with movie "m" both go into "m"; movie
        // "x/A" alone gives the class "A".
        const QString path = movies.value(index, movies.value(0, "game/" + classes.value(index)));
        if (path.contains(".."))
            clip.fail(QString("'%1' leaves the content folder").arg(path));
        pairs.emplace_back(classes.value(index, classes.value(0, path.section('/', -1))), path);
    }
    return pairs;
}

// The first frame, from 0,0 to the far corner of the first element.
QByteArray asPng(const movie::Movie& movie)
{
    const Clip clip = Clip::of(movie);
    const QRectF first = clip.childAt(0).boundsIn(clip);
    QBuffer png;
    // The size counts from 0,0, so a first element of 100 by 40 at 10,10 gives a picture of 110 by
    // 50.
    drawClip(clip, {qRound(first.right()), qRound(first.bottom())}).save(&png, "PNG");
    return png.data();
}

void writeMovies(Workbench& bench, const QString& file)
{
    for (const auto& [path, movie] : compile(bench, file)) {
        if (path.endsWith(".png"))
            bench.write("server/assets/" + path, asPng(movie));
        else
            bench.write("app/" + path + ".swf", movie);
    }
}

} // namespace

std::map<QString, movie::Movie> compile(Workbench& bench, const QString& file, Purpose purpose)
{
    const Vocabulary vocabulary(bench, file);
    Builder builder(bench, vocabulary, purpose);
    std::map<QString, movie::Movie> movies;
    for (Node& clip : expand(vocabulary, purpose)) {
        const auto pairs = destinations(clip);
        clip.take("movie");
        clip.set("class", pairs.front().first);
        const movie::SpritePtr art = builder.build(clip);
        for (const auto& [className, path] : pairs) {
            // A copy for each pair, as the class name differs. The copies share their inner
            // sprites, so a nested class met through two of them is still one definition to
            // `exportClasses`.
            auto sprite = std::make_shared<movie::Sprite>(*art);
            sprite->className = className;
            exportClasses(movies[path], sprite, clip);
        }
    }
    return movies;
}

} // namespace moviec::screens

namespace moviec {

std::vector<Job> screenJobs(const Folders& folders)
{
    const QDir art(folders.art);
    QStringList files;
    for (QDirIterator found(art.filePath("screens"), {"*.xml"}, QDir::Files, QDirIterator::Subdirectories);
         found.hasNext();)
        files << art.relativeFilePath(found.next());
    // The iterator promises no order; sorting gives the jobs a fixed one.
    files.sort();

    std::vector<Job> jobs;
    // `file` is captured by value, for the job may run after `files` is gone.
    for (const QString& file : files)
        jobs.push_back({file, {}, [file](Workbench& bench) { screens::writeMovies(bench, file); }});
    return jobs;
}

} // namespace moviec
