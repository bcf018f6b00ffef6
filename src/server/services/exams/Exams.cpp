// The four rank exams: each stage from its start to its report, and at the end the promotion. Their numbers are in
// world/rules/exams.json.
#include "server/Service.h"

namespace server::examsService {
namespace {

// A candidate's call to one of the exams.
struct Exam {
    Player& player;
    Call& call;
    const QString key;
    const Value rules = call.world.rules("exams")[key];

    const int first = rules["stages"][0].toInt();
    const int count = rules["stages"][1].toInt() - first + 1;

    Value notes() const { return player.notes("exam_" + key); } // `passed`: how many; `started`: the stage under way

    bool isOver() const { return player.rank() >= rules["newRank"].toInt(); }
    int passed() const { return isOver() ? count : notes()["passed"].toInt(); }

    QString whyClosed() const
    {
        const QString name = rules["name"].toString();
        if (isOver())
            return "You have passed the " + name + " already.";
        if (player.level() < rules["level"].toInt())
            return "The " + name + " begins at level " + rules["level"].toString() + ".";
        return player.rank() < rules["rank"].toInt() ? "Pass the exam before this one first." : "";
    }
};

// A record for each stage: locked, open or passed (0, 1, 2), and whether the promotion has been claimed.
Value getData(const Exam& exam)
{
    const int open = exam.whyClosed().isEmpty() ? exam.passed() : -1;
    Value stages = Value::list();
    for (int stage = 0; stage < exam.count; ++stage)
        stages.push(Value::record({{"id", exam.first + stage},
                                   {"status", stage < exam.passed() ? "2"
                                              : stage == open       ? "1"
                                                                    : "0"},
                                   {"claimed", exam.isOver() ? "1" : "0"}}));
    return success({{"data", stages}});
}

// [.., stage]. A passed one may be taken again.
Value startStage(const Exam& exam)
{
    const int id = exam.call[2].toInt();
    require(exam.whyClosed().isEmpty(), exam.whyClosed());
    require(id >= exam.first && id < exam.first + exam.count, "There is no such stage.");
    const int stage = id - exam.first;
    require(stage <= exam.passed(), "Pass the stages before this one first.");
    exam.notes().set("started", id);
    return success({{"result", "start_stage_" + QString::number(stage + 1)}});
}

// [.., stage, whether the game thinks that it was passed, the questions as they were asked, an answer for each]
void markTest(const Call& call, const Value& test)
{
    QSet<QString> right;
    for (int place = 0; place < call[4].size(); ++place)
        if (const QString id = call[4][place]["id"].toString();
            test["key"].has(id) && call[5][place] == test["key"][id])
            right << id;
    require(right.size() >= test["needed"].toInt(),
            QString("%1 right, and it takes %2.").arg(right.size()).arg(test["needed"].toInt()));
}

// [.., stage, what it reports]. The game sends it again if it has had no reply: that counts for nothing.
Value finishStage(const Exam& exam)
{
    const Call& call = exam.call;
    const int id = call[2].toInt();
    Value notes = exam.notes();
    if (notes["started"] != id) {
        require(id >= exam.first && id - exam.first < exam.passed(), "This stage hasn't been started.");
        return success();
    }
    const Value expected = exam.rules["reports"][QString::number(id)];
    for (int place = 0; place < expected.size(); ++place)
        require(call[3 + place] == expected[place], "The examiners miss something in your report.");
    if (exam.rules["test"]["stage"] == id)
        markTest(call, exam.rules["test"]);
    if (exam.rules["sendsTeamHome"] == id)
        exam.player.state.set("recruits", Value::list());
    notes.remove("started");
    notes.set("passed", std::max(exam.passed(), id - exam.first + 1));
    return success();
}

// [..], and for a special jounin the chosen class.
Value promote(const Exam& exam)
{
    require(exam.whyClosed().isEmpty(), exam.whyClosed());
    require(exam.passed() == exam.count, "Pass all stages first.");
    exam.player.state.set("rank", exam.rules["newRank"]);
    return success({{"rewards", exam.player.grant(exam.rules["rewards"])}, {"result", exam.rules["says"].orElse("")}});
}

Value promoteToClass(const Exam& exam)
{
    const Value skill = exam.call.world.table("skills")[exam.call[2].toString()];
    require(skill["type"].toString() == "10", "There is no such class.");
    exam.player.state.set("class", skill["id"]);
    return promote(exam);
}

template <const char* key, Value (*answer)(const Exam&)>
Value in(Player& player, Call& call)
{
    return answer({player, call, key});
}

constexpr char chunin[] = "chunin", jounin[] = "jounin", specialJounin[] = "specialJounin", tutor[] = "tutor";

// Help in the mini-games of both upper exams. One of them sends the session key first, the others the much shorter id.
Value extraTime(Call& call)
{
    const bool isKeyFirst = call[0].toString().size() > call[1].toString().size();
    Player player = call.player(call[int(isKeyFirst)], call[int(!isKeyFirst)]);
    const Value rule = call.world.rules("exams")["extraTime"];
    const auto isPlaying = [&](const char* key) {
        return rule["stages"].contains(Exam{player, call, key}.notes()["started"]);
    };
    require(isPlaying(specialJounin) || isPlaying(tutor), "There is no clock running.");
    player.pay(rule["price"]);
    return success();
}

template <const char* key, Value (*promotion)(const Exam&) = promote>
Service service(const char* name, const char* promotionName, Proof proof)
{
    return {name,
            {{"getData", in<key, getData>, proof},
             {"startStage", in<key, startStage>, proof},
             {"finishStage", in<key, finishStage>, proof},
             {promotionName, in<key, promotion>, proof}}};
}

const Service services[]{
    service<chunin>("ChuninExam", "promoteToChunin", keyFirst),
    service<jounin>("JouninExam", "promoteToJounin", keyFirst),
    service<specialJounin, promoteToClass>("SpecialJouninExam", "promoteToSpecialJounin", keyFirst),
    service<tutor>("DiduvTutorExam", "promoteToDiduvTutor", {}),
    {"SpecialJouninExam", {{"extraTime", extraTime}}},
};

} // namespace
} // namespace server::examsService
