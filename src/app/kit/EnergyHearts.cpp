#include "app/kit/EnergyHearts.h"

#include "app/popups/Notices.h"

EnergyHearts::EnergyHearts(Screen& screen, const Clip& art, Main::Action refill)
    : ScreenPart(screen), art(art), refill(std::move(refill))
{
    showHearts(0);
}

void EnergyHearts::updateEnergy(int energy)
{
    showHearts(energy);
    onClick(art.find("heartBtn"), [this] {
        const QString question = QString("Are you sure to refill full energy for %1 tokens?").arg(REFILL_PRICE);
        showScreen<Confirmation>(screen.clip, main, question, scope.guard(refill));
    });
}

void EnergyHearts::showHearts(int energy) const
{
    for (int index = 0; const Clip heart = art.find("heart_" + QString::number(index)); ++index)
        heart.setVisible(energy > index);
}
