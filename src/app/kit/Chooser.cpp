#include "app/kit/Chooser.h"

void Chooser::add(Registry& registry, const QString& className, const std::vector<Choice>& choices)
{
    const auto make = [=](Main& main, const Clip&, const Value&) {
        return makeScreen<Chooser>(main, className, choices);
    };
    registry.add("Popups." + className, {make});
}

Chooser::Chooser(Main& main, const QString& className, const std::vector<Choice>& choices) : Screen(main, className)
{
    onClick(clip["btn_close"], &Chooser::destroy);
    onClick(clip["bg"], &Chooser::destroy);
    for (const Choice& choice : choices) {
        const bool isOpen = !choice.isOpen || choice.isOpen();
        if (!choice.lock.isEmpty())
            clip[choice.lock].setVisible(!isOpen);
        if (isOpen)
            onClick(clip[choice.button], &Chooser::choose, choice);
    }
}

void Chooser::choose(const Choice& choice)
{
    if (choice.enter)
        choice.enter(main);
    else if (choice.screen.contains('.'))
        main.loadPanel(choice.screen);
    else
        main.loadExternalSwfPanel(choice.screen);
    destroy();
}
