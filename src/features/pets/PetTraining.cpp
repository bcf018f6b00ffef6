#include "features/pets/PetTraining.h"

#include "features/pets/PetArt.h"

void PetTraining::startTimer(const Clip& room, int secondsLeft, double fullSeconds, Scope::Action completed)
{
    stopTimer();
    left = secondsLeft;
    if (left <= 0)
        return completed();

    const auto show = [this, room, fullSeconds] {
        room["timerTxt"].setText(QString::asprintf("%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60));
        fillPetBar(room["percentBar"], fullSeconds - left, fullSeconds);
    };
    show();
    const auto tick = [this, show] {
        --left;
        show();
    };
    scope.every(1000, tick, left, std::move(completed));
}
