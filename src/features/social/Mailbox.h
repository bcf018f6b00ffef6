#pragma once

#include "app/kit/lists/PagedList.h"

// The player's pigeonhole: the letters, and one of them unfolded. Every change ends with a fresh list.
class Mailbox : public Screen {
public:
    explicit Mailbox(Main& main);

private:
    void backToMails();
    void onGetMails(const Value& reply);
    void showEnvelope(const PagedList::Row& row);

    void openMailInfo(const PagedList::Row& row);
    void displayRewardIcons(const QStringList& rewards);
    void claimRewards();
    void deleteMail();
    void accept(const QString& action);
    void noticeAndReturn(const QString& fallback, const Value& reply);

    void takeNote();
    void onClaimAll();
    void onDeleteAll();

    const Clip listMC = clip["listMC"], readMC = clip["readMC"];
    PagedList mails;
    Value current_mail;
};
