/*
 * Shows a kind's packs as cards and sells the chosen one: the button leads to a question, then to
 * the server call, whose reply goes to the kind's `apply` and `thanks`. The kind is kept by
 * reference, so it must outlive the screen.
 */
#include "features/talents/PointPacks.h"

PointPacks::PointPacks(Main& main, const Kind& kind) : Screen(main, kind.art), kind(kind)
{
    onClick(panelMC["btnClose"], &PointPacks::destroy);
    onClick(convertBtn, &PointPacks::askToBuy);
    enableButton(convertBtn, !kind.chooseText.isEmpty());
    for (int index = 0; const Pack& pack : kind.packs) {
        cards[index]["amountTxt"].setText(pack.caption);
        cards[index++]["tokenTxt"].setText(kind.priceText.arg(pack.tokens));
    }
}

void PointPacks::askToBuy()
{
    // Covers a click on the dimmed button, which a kind without `chooseText` has until a card is
    // chosen.
    if (!isEnabled(convertBtn))
        return;
    if (cards.current() < 0)
        return main.showMessage(kind.chooseText);
    const Pack& pack = kind.packs[size_t(cards.current())];
    confirm(kind.question.arg(pack.points).arg(pack.tokens), &PointPacks::buy, cards.current());
}

void PointPacks::buy(int index)
{
    change(kind.method, asPlayer(index), std::bind_front(kind.apply, kind.packs[size_t(index)]),
           [this](const Value& reply) { main.showMessage(kind.thanks(reply)); });
}
