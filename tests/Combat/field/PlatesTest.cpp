// Whose name is whose, whoever stands there.
#include "Combat/field/Plates.h"

#include "Combat/Rehearsal.h"
#include "Combat/field/BattleMovies.h"
#include "Combat/field/Faces.h"
#include "Storage/EnemyInfo.h"
#include "features/stages/GradeSStage.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/display/Stage.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"
#include "support/GameTest.h"

namespace plates {
namespace {

using combat::Team;

// Checks that the plates and arrows over the fighters can be read, stay on the stage and seem to
// belong to the right owner. A test calls begin first, which starts a fight and sets the scene
// that the helpers measure. The larger test then swaps the figures of that one fight for many
// lineups instead of beginning another. The checks gather their complaints as sentences, so an
// empty list is a pass and a failure tells all that is wrong at once.
class PlatesTest : public GameTest {
protected:
    void begin(const rehearsal::Match& match)
    {
        enterVillageAs("Bittern"); // who has the most on the stage
        scene = rehearsal::beginFight(*this, match).clip;
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        wait(1000);
    }

    std::vector<Clip> holdersOf(Team team) const
    {
        std::vector<Clip> holders;
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (const Clip holder = scene.numbered(team == Team::Player ? "charMc_" : "enemyMc_", slot);
                holder.isShown())
                holders.push_back(holder);
        return holders;
    }

    // What the player reads or taps above the fighters.
    std::vector<Clip> shownInterface() const
    {
        // Children with a charMc are fighters, whose plates faults compares itself. The actionBar
        // is taken apart below, since the bounds of the whole could meet a plate where none of its
        // buttons stands.
        std::vector<Clip> parts;
        for (const Clip& part : scene.children())
            if (part.isShown() && !part.find("charMc") && part.name() != u"bgHolder" && part.name() != u"actionBar" &&
                part.className() != u"damagedeal")
                parts.push_back(part);
        for (const Clip& part : scene["actionBar"].children())
            if (part.isShown() && !part.name().isEmpty())
                parts.push_back(part);
        return parts;
    }

    // Empty if everybody's name can be read, and told from the others'.
    QStringList faults() const
    {
        QStringList found;
        const QRectF stage(0, 0, Stage::width, Stage::height);
        for (const Team team : {Team::Player, Team::Enemy}) {
            const std::vector<Clip> holders = holdersOf(team);
            for (const Clip& own : holders) {
                const QRectF plate = own["wood"].boundsIn({}), arrow = arrowOf(own);
                if (!stage.contains(plate))
                    found << own.name() + "'s plate is off the stage";
                for (const Clip& part : shownInterface())
                    if (part.boundsIn({}).intersects(plate))
                        found << own.name() + "'s plate is under " + part.name();
                // The arrow may be up to nine units away from the plate or the rank; the rectangle
                // joining both also counts the space between them.
                if (!arrow.adjusted(-9, -9, 9, 9).intersects(plate | own["rankMC"].boundsIn({})))
                    found << own.name() + "'s arrow is away from its plate";
                // Each pair comes up from either side, because the arrow test is not symmetric.
                // Two plates that overlap are therefore told under both names.
                for (const Clip& other : holders) {
                    if (other == own)
                        continue;
                    if (other["wood"].boundsIn({}).intersects(plate))
                        found << own.name() + "'s plate is on that of " + other.name();
                    const auto way = [&](const Clip& named, const Clip& bearer) {
                        const QRectF name = named["wood"].boundsIn({}), head = headOf(bearer).boundsIn({});
                        return std::abs(name.center().x() - head.center().x()) + std::abs(name.bottom() - head.top());
                    };
                    // If trading the two names would bring the plates nearer to the heads by more
                    // than 5, a reader would trade them. With 12 and 14 to the right owners and 8
                    // and 9 to the wrong ones, 26 > 22 is a fault; with 10 and 12 to the wrong
                    // ones, 26 > 27 is none.
                    if (way(own, own) + way(other, other) > way(own, other) + way(other, own) + 5)
                        found << own.name() + "'s plate seems to be that of " + other.name();
                    if (other["wood"].boundsIn({}).intersects(arrow))
                        found << own.name() + "'s arrow is on the plate of " + other.name();
                }
            }
        }
        return found;
    }

    // The figure is taken to be the first child of charMc, so a holder must be emptied before it
    // is given another one.
    static Clip headOf(const Clip& holder) { return holder["charMc"].childAt(0)["head"]; }

    QStringList coveredFaces() const
    {
        QStringList found;
        for (const Clip& own : holdersOf(Team::Enemy)) {
            if (shareOfFace(own, [&](QPointF point) { return isBehindAnother(own, point); }) > 0.3)
                found << own.name() + " is hidden";
            if (shareOfFace(own, [&](QPointF point) { return isUnderAPlate(point); }) > 0.2)
                found << own.name() + " has a plate on its face";
        }
        return found;
    }

    // Below the hair, or the hat.
    static double shareOfFace(const Clip& holder, const std::function<bool(QPointF)>& isCovered)
    {
        // The head's bounds are cut into 12 by 12 cells and the two upper rows skipped, which
        // leaves at most 120 points in the middle of their cells. In a head 60 wide and 60 high,
        // the first lies 2.5 from the left and 12.5 from the top.
        constexpr int steps = 12, hat = 2;
        const Clip head = headOf(holder);
        const QRectF bounds = head.boundsIn({});
        int points = 0, covered = 0;
        for (int column = 0; column < steps; ++column)
            for (int row = hat; row < steps; ++row) {
                const QPointF point = bounds.topLeft() + QPointF((column + 0.5) * bounds.width() / steps,
                                                                 (row + 0.5) * bounds.height() / steps);
                if (!head.covers(point))
                    continue;
                ++points;
                covered += isCovered(point);
            }
        return double(covered) / points;
    }

    bool isBehindAnother(const Clip& own, QPointF point) const
    {
        // A later child of the scene is drawn over the earlier ones, and the strict comparison
        // leaves out the fighter itself. The targetArrow tells fighters of either team from
        // everything else in the scene.
        return std::ranges::any_of(scene.children(), [&](const Clip& other) {
            return scene.indexOf(other) > scene.indexOf(own) && other.isShown() && other.find("targetArrow") &&
                   other["charMc"].covers(point);
        });
    }

    bool isUnderAPlate(QPointF point) const
    {
        return std::ranges::any_of(scene.children(), [&](const Clip& other) {
            return other.isShown() && other.find("targetArrow") && other["wood"].boundsIn({}).contains(point);
        });
    }

    // As it stands in a battle.
    Clip figureOf(const QString& id)
    {
        if (!movies.contains(id))
            movies[id] = *swf::readFile(inContent("server/assets/enemy/" + id + ".swf"));
        const Clip figure = BattleMovies::memberOf(movies[id], id);
        const Value size = EnemyInfo.getEnemyStats(id)["size_x"];
        figure.setScale(0.8 * (size.isNone() ? 1 : size.toNumber()));
        figure.gotoAndStop("standby");
        return figure;
    }

    static QRectF arrowOf(const Clip& holder)
    {
        const Clip arrow = holder["targetArrow"];
        const int frame = arrow.currentFrame();
        // The arrow is measured in its show frame, whatever frame it is in now, and then put back,
        // so that measuring leaves the scene as it was.
        arrow.gotoAndStop("show");
        const QRectF bounds = arrow.boundsIn({});
        arrow.gotoAndStop(frame);
        return bounds;
    }

    Clip scene;
    QHash<QString, movie::MoviePtr> movies;
};

// The lists of two or three enemies, wherever they stand in the world's data.
void addLineups(const Value& data, std::set<QStringList>& lineups)
{
    for (const auto& [name, value] : data.fields())
        addLineups(value, lineups);
    if (!data.isList())
        return;
    const QStringList ids = data.toStringList();
    const auto isEnemy = [](const QString& id) { return id.startsWith("ene_"); };
    // A single enemy has no neighbour whose name it could take, and a longer list would not fit
    // the slots. The set drops repeats but keeps different orders apart, since the order decides
    // who stands where.
    if (ids.size() > 1 && ids.size() <= combat::slotsPerTeam && std::ranges::all_of(ids, isEnemy))
        lineups.insert(ids);
    for (const Value& value : data)
        addLineups(value, lineups);
}

std::set<QStringList> lineupsOfTheWorld()
{
    std::set<QStringList> lineups;
    for (const char* folder : {"server/game_data", "server/rules"})
        for (const QFileInfo& file : QDir(inContent(folder)).entryInfoList(QDir::Files)) {
            const QByteArray data = *files::read(file.filePath());
            addLineups(*json::read(file.suffix() == u"bin" ? *bytes::inflate(data) : data), lineups);
        }
    for (const GradeSStage::Plan* plan : {&GradeSStage::Mission_277, &GradeSStage::Mission_278})
        for (const auto& battle : plan->battles)
            lineups.insert(battle.lineup);
    return lineups;
}

TEST_F(PlatesTest, EachNameIsReadAsItsOwnersWhoeverStandsThere)
{
    begin({{"ene_06", "ene_06", "ene_06"}, {"npc_3", "npc_9"}});
    // Kept so that the second enemy can be put back here before each lineup; otherwise a place
    // left by one lineup would carry over into the next.
    const QPointF second = scene["enemyMc_1"].position();

    // And all pairs, for which one of about each size stands for the others.
    constexpr double step = 90;
    // Height and width are rounded to steps of 90, and emplace keeps the first enemy of each size.
    // One 200 high and 130 wide falls under (2, 1); so does one of 170 by 100, which is then left
    // out.
    std::map<std::pair<int, int>, QString> sizes;
    for (const QString& id : EnemyInfo.getEncyIds()) {
        const Clip figure = figureOf(id);
        sizes.emplace(std::pair(qRound(figure.height() / step), qRound(figure.width() / step)), id);
    }
    // The lineups of the data are kept apart from the made-up pairs, because only they must also
    // leave the faces uncovered.
    const std::set<QStringList> known = lineupsOfTheWorld();
    std::set<QStringList> lineups = known;
    // Fails if the search of the data finds next to nothing, which would let the test pass with
    // little tried.
    EXPECT_GT(lineups.size(), 50);
    for (const auto& [size, first] : sizes)
        for (const auto& [otherSize, second] : sizes)
            lineups.insert({first, second});

    for (const QStringList& lineup : lineups) {
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot) {
            const Clip holder = scene.numbered("enemyMc_", slot);
            holder.setVisible(slot < lineup.size());
            holder["charMc"].removeChildren();
            if (slot < lineup.size())
                holder["charMc"].add(figureOf(lineup[slot]));
        }
        scene["enemyMc_1"].moveTo(second.x(), second.y());
        showFaces(scene);
        arrangePlates(scene);
        EXPECT_THAT(faults(), testing::IsEmpty()) << lineup.join(' ').toStdString();
        if (known.contains(lineup)) {
            EXPECT_THAT(coveredFaces(), testing::IsEmpty()) << lineup.join(' ').toStdString();
        }
    }
}

TEST_F(PlatesTest, PlayersWithPetsAndCompanionsKeepTheirNames)
{
    for (const rehearsal::Match& match :
         {rehearsal::Match{{"Myrtle", "Adder", "Umber"}, {"Rubric", "Tussock"}}, {{"ene_01"}, {"Heron"}}}) {
        begin(match);
        EXPECT_THAT(faults(), testing::IsEmpty());
    }
}

} // namespace
} // namespace plates
