#include "app/kit/Stepper.h"

#include "platform/display/QuickTaps.h"

Stepper::Stepper(Screen& screen, Setup given) : ScreenPart(screen), setup(std::move(given))
{
    const auto wire = [this](const Clip& button, int steps) {
        onClick(button, [this, steps] { setAmount(count + steps * setup.step); });
        takeQuickTaps(button);
    };
    wire(setup.art[setup.less], -1);
    wire(setup.art[setup.more], 1);
    wire(setup.art.find(setup.tenLess), -10);
    wire(setup.art.find(setup.tenMore), 10);
}

void Stepper::offer(const Price& each, int most)
{
    price = each;
    limit = std::max(setup.step, most - most % setup.step);
    const Clip picture = setup.art.find(setup.currency);
    picture.setVisible(picture.hasLabel(price.currency));
    if (picture.isVisible())
        picture.gotoAndStop(price.currency);
    setAmount(setup.step);
}

void Stepper::setAmount(int amount)
{
    count = std::clamp(amount, setup.goesDownToNone ? 0 : setup.step, limit);
    setup.art[setup.amount].setText(count);
    setup.art.find(setup.total).setText(total().amount);
    if (setup.changed)
        setup.changed();
}
