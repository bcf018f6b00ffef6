/*
 * Lets a player without a crew found one for tokens or ask to join one from a list. Founding goes
 * from the question to `create`, then `onCreated` fetches the records and `enterCrew` changes over
 * to the crew's village. The list is kept whole in `allCrews`, while `crews` shows either that or
 * the hits of a search. Since a request may be granted at any time, `enterIfMember` checks for
 * membership on a reload and when the list is closed after a request.
 */
#include "features/crew/CrewCreate.h"

#include "app/kit/Price.h"
#include "features/crew/CrewRecords.h"
#include "features/crew/CrewRewards.h"
#include "net/AmfManager.h"

#include <QRegularExpression>

namespace {

constexpr int CREATE_PRICE = 1000;

void showCrewSize(const PagedList::Row& row)
{
    row.slot["txt_id"].setText("[" + row.entry["id"].toString() + "]");
    row.slot["txt_members"].setText(crew::outOf(row.entry["members"], row.entry["max_members"]));
}

// "12x" is 12; what doesn't begin with a number is 0.
int leadingNumber(const QString& text)
{
    // A sign is read too, so "-5" is -5, which `search` turns down. A number too big for an int
    // gives 0 and goes the same way.
    static const QRegularExpression digits(R"(^[+-]?\d+)");
    return digits.match(text.trimmed()).captured().toInt();
}

} // namespace

CrewCreate::CrewCreate(Main& main, Clip content)
    : GroupScreen(main, std::move(content)), panelMC(clip["panelMC"]), listMC(clip["listMC"]),
      crews(*this, {.rows = numberedClips(listMC, "crew_", 8),
                    .controls = {listMC},
                    .texts = {{"txt_rank", "ranking"}, {"txt_name", "name"}},
                    .show = showCrewSize,
                    .changed = [this] { onPick(); },
                    .emptyHasNoPages = true})
{
    onClick(panelMC["btn_close"], &CrewCreate::destroy);
    onClick(panelMC["btn_create"], &CrewCreate::askToCreate);
    onClick(panelMC["btn_request"], &CrewCreate::openList, 1);
    onClick(panelMC["btn_reward"], [this, &main] { showScreen<CrewRewards>(clip, main); });
    onClick(panelMC["btn_shop"], [&main] { main.loadPanel("Panels.CrewShop"); });
    onClick(panelMC["btn_getMore"], [&main] { main.loadPanel("Panels.Recharge"); });
    panelMC["txt_fee"].setText(CREATE_PRICE);

    listMC.hide();
    onClick(listMC["btn_close"], &CrewCreate::closeList);
    onClick(listMC["btn_search"], &CrewCreate::search);
    onClick(listMC["btn_clearSearch"], &CrewCreate::resetSearch);
    onClick(listMC["btn_send"], &CrewCreate::sendRequest);
    icons.showDynamicTooltip(listMC["btn_clearSearch"], "Clear search");
    // An open list is asked for again at the page the player was on, instead of going back to the
    // first.
    reloadWith([this] {
        enterIfMember();
        if (listMC.isVisible())
            openList(crews.page());
    });
    crew::becomeHome(clip);
}

void CrewCreate::askToCreate()
{
    confirm("Are you sure want to create " + panelMC["txt_name"].text() + " crew for " + QString::number(CREATE_PRICE) +
                " tokens?",
            &CrewCreate::create);
}

void CrewCreate::create()
{
    const QString name = panelMC["txt_name"].text();
    // Refused here, before anything is sent or charged.
    if (name.isEmpty())
        return main.getNotice("Crew name should not be empty!");
    change(Crew.createCrew(name), paying({"token", CREATE_PRICE}), &CrewCreate::onCreated);
}

void CrewCreate::onCreated()
{
    // The crew exists by now, so this fetches its records and doesn't create it again. If the
    // connection is lost the panel closes; other failures are reported and leave it open.
    ask(Crew.getCrewData(), &CrewCreate::enterCrew).withoutOverlay().otherwise([this](const Value& reply) {
        AmfManager::isConnectionLost(reply) ? destroy() : reportFailure(main, reply, failures);
    });
}

void CrewCreate::enterCrew(const Value& reply)
{
    // The records are stored before the village that shows them is loaded.
    crew::keepRecords(reply);
    destroy();
    main.loadExternalSwfPanel("CrewVillage", "CrewVillage");
}

void CrewCreate::enterIfMember()
{
    // Failing is the ordinary case for a player without a crew, so the empty handler keeps it
    // quiet.
    ask(Crew.getCrewData(), &CrewCreate::enterCrew).withoutOverlay().otherwise([] {});
}

void CrewCreate::openList(int page)
{
    ask(Crew.getCrewsForRequest(), &CrewCreate::onList, page).refusedAs("Server Error: ");
}

// A crew that has gone is no longer chosen, either.
void CrewCreate::onList(int page, const Value& reply)
{
    allCrews = reply["crews"];
    // The rank is the place in the server's order, from 1. It is written into the entries, so a
    // crew found by a search still shows its rank in the full list.
    for (int place = 0; Value entry : allCrews)
        entry.set("ranking", ++place);
    listMC.show();
    resetSearch();
    // Follows `resetSearch`, which puts the full list back; the page is one of that list.
    crews.goTo(page);
    onPick();
}

// A crew may have accepted at once.
void CrewCreate::closeList()
{
    listMC.hide();
    // Asks once after a request and clears the flag, so opening and closing the list without a new
    // request sends nothing.
    if (std::exchange(hasAsked, false))
        enterIfMember();
}

void CrewCreate::onPick()
{
    const Value crew = crews.picked();
    selectedCrewId = crew["id"].toInt();
    listMC["txt_remark"].setText(crew.isMissing() ? "" : "Send a request to " + crew["name"].toString() + " crew?");
}

void CrewCreate::sendRequest()
{
    if (selectedCrewId <= 0)
        return main.getNotice("Please select a crew first!");
    // Set before the answer comes, so closing the list in the meantime still leads to the check.
    hasAsked = true;
    const auto tell = [this](const Value& reply) { main.getNotice(reply["data"]["result"].toString()); };
    change(Crew.sendRequestToCrew(selectedCrewId), tell).refusedAs("Error: ").orLookAgain();
}

// The list has only the crews with room, so the service is asked for any other.
void CrewCreate::search()
{
    const int id = leadingNumber(listMC["txt_search"].text());
    if (id <= 0)
        return main.getNotice("Please enter a valid crew ID");
    Value hits = Value::list();
    for (const Value& entry : allCrews)
        if (entry["id"].toString() == QString::number(id))
            hits.push(entry);
    // Shown even when there are no hits, which empties the list while the service is asked.
    crews.show(hits);
    if (!hits.isEmpty())
        return;
    // A refusal goes to `onFound` as well, which words it together with the case of an empty
    // result.
    ask(Crew.searchCrewsForRequest(id), &CrewCreate::onFound)
        .orNotice("Search failed. Please try again later.")
        .ifRefused(&CrewCreate::onFound);
}

void CrewCreate::onFound(const Value& reply)
{
    // A single crew is shown with the rank the service gives it, or 1 if it gives none.
    if (Value found = reply["crews"][0]; found.isRecord())
        return crews.show(Value::list({found.set("ranking", found["ranking"].orElse(1))}));
    main.getNotice(isRefusal(reply) && reply.has("result") ? "Error: " + reply["result"].toString()
                                                           : "Crew not found. Please check the ID and try again.");
    // The failed search had emptied the list, so the full one is brought back.
    resetSearch();
}

void CrewCreate::resetSearch()
{
    listMC["txt_search"].setText("");
    crews.show(allCrews);
}
