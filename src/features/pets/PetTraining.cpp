/*
 * Redraws a room's clock each second from a fixed deadline, so late ticks don't add up: 3725
 * seconds left read 01:02:05.
 */
#include "features/pets/PetTraining.h"

#include "features/pets/PetArt.h"
#include "platform/time/Deadline.h"

void PetTraining::startTimer(const Clip& room, int secondsLeft, double fullSeconds, const Scope::Action& completed)
{
    stopTimer();
    const auto show = [=, end = Deadline(secondsLeft)] {
        const int left = int(end.secondsLeft());
        // `completed` has to stop the timer, or it runs again every second.
        if (left == 0)
            return completed();
        room["timerTxt"].setText(QString::asprintf("%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60));
        fillPetBar(room["percentBar"], fullSeconds - left, fullSeconds);
    };
    scope.every(1000, show);
    show();
}
