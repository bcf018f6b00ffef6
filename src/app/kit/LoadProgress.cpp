#include "app/kit/LoadProgress.h"

#include "platform/time/Scope.h"

namespace {

constexpr int patience = 250; // the overlay takes as long again to appear

class Wait {
public:
    explicit Wait(Main& main)
    {
        scope.after(patience, [this, &main] {
            overlay = main.holdLoading();
            percentTxt = main.loader.parent()["loaderMC"].childAt(0).find("bg.percentTxt");
            advance(reached);
        });
    }
    ~Wait() { percentTxt.setText(""); } // a call may keep the overlay up

    void advance(double part)
    {
        reached = part;
        percentTxt.setText(QString::number(int(part * 100)) + '%');
    }

private:
    double reached = 0;
    Clip percentTxt;
    Main::Hold overlay;
    Scope scope;
};

} // namespace

std::function<void(double)> showProgressIfSlow(Main& main)
{
    return std::bind_front(&Wait::advance, std::make_shared<Wait>(main));
}
