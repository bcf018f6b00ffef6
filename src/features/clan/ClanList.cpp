#include "features/clan/ClanList.h"

ClanList::ClanList(Main& main, const Kind& kind)
    : ClanScreen(main, kind.className),
      rows(*this, {.rows = numberedClips(panel, "clan_", kind.rows),
                   .controls = {.art = panel, .previous = {}, .next = {}},
                   .texts = {{"clan_id", "id"}, {"clan_name", "name"}, {"clan_reputation", "reputation"}},
                   .show =
                       [](const PagedList::Row& row) {
                           row.slot["clan_members"].setText(outOf(row.entry["members"], row.entry["max_members"]));
                       },
                   .pagingKeepsPicks = false,
                   .mayPick = [this](const Value& clan) { return mayChoose(clan); },
                   .emptyHasNoPages = true,
                   .separator = " / "}),
      kind(kind)
{
    panel["txt_page"].setText("0 / 0");
    onClick(panel["btn_search"], &ClanList::onSearch);
    onClick(panel["btn_prev"], &ClanList::changePage, -1);
    onClick(panel["btn_next"], &ClanList::changePage, 1);
    getClanTable();
}

void ClanList::getClanTable(int page)
{
    ask((Clan.*kind.list)(), &ClanList::onClans, false, page).refusedAs("Server Error: ");
}

void ClanList::onClans(bool isSearch, int page, const Value& reply)
{
    if (!isSearch)
        clansTmp = {};
    else if (clansTmp.isMissing())
        clansTmp = clans;
    clans = reply["clans"];
    displayClans(page);
    if (clans.isEmpty() && (isSearch || kind.tellsOfEmptyList))
        main.getNotice("No clan are found with this ID");
}

void ClanList::onSearch()
{
    if (const QString words = panel["txt_search"].text(); !words.isEmpty())
        return displayClan(words.toInt());
    if (!clansTmp.isEmpty())
        clans = clansTmp;
    displayClans(current_page);
}

// Also while a single clan is on show: it is the list that is paged.
void ClanList::changePage(int by)
{
    const int page = current_page + by;
    if (page >= 1 && (page - 1) * kind.rows < clans.size())
        displayClans(page);
}

void ClanList::displayClans(int page)
{
    rows.show(clans, page);
    current_page = rows.page();
}

void ClanList::displayClan(int id)
{
    for (const Value& clan : clans)
        if (clan["id"].toInt() == id)
            return rows.show(Value::list({clan}));
    displayClans(1);
    main.showMessage("Searching in unlisted clan...");
    ask((Clan.*kind.search)(id), &ClanList::onClans, true, 1).refusedAs("Server Error: ").withoutOverlay();
}

ClanRequest::ClanRequest(Main& main)
    : ClanList(main, {.className = "ClanRequest",
                      .rows = 6,
                      .list = &ClanService::getClansForRequest,
                      .search = &ClanService::searchClansForRequest,
                      .tellsOfEmptyList = true})
{
    onClick(panel["btn_close"], &ClanRequest::onClosePanel);
    onClick(panel["btn_request"], &ClanRequest::onRequest);
    reloadWith([this] { getClanTable(rows.page()); });
}

void ClanRequest::onRequest()
{
    if (rows.picked().isMissing())
        return main.getNotice("Please select a clan first!");
    change(Clan.sendRequestToClan(rows.picked()["id"]), &ClanRequest::onRequested).refusedAs("Error: ").orLookAgain();
}

void ClanRequest::onRequested(const Value& reply)
{
    rows.unpick();
    getClanTable();
    main.getNotice(reply["result"].toString());
}

void ClanRequest::onClosePanel()
{
    main.loadPanel("Panels.ClanCreate");
    destroy();
}
