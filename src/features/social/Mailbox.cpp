#include "features/social/Mailbox.h"

#include "Storage/Character.h"
#include "Storage/Letters.h"
#include "Storage/Lists.h"
#include "Storage/Reward.h"
#include "app/CatchUp.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

namespace {

const QString mailService = "MailService.executeService";
constexpr int rewardsOfALetter = 13, rewardsOfAPopup = 12;

using enum letters::Type;

template <class... More>
Value mailAction(const QString& action, const More&... more)
{
    return {action, asPlayer(more...)};
}

void syncClaimedRewards(const Value& reply)
{
    Character.addRewards(reply["rewards"]);
    for (const QString& entry : lists::split(reply["rewards"].toString()))
        if (entry.startsWith("emblem"))
            Character.account_type = 1;
}

// In as many popups as it takes.
void showRewards(Main& main, const Value& all)
{
    const QStringList rewards = Reward::entriesOf(all);
    for (qsizetype first = 0; first < rewards.size(); first += rewardsOfAPopup)
        main.giveReward(Main::Gift::Got, rewards.mid(first, rewardsOfAPopup));
}

} // namespace

Mailbox::Mailbox(Main& main)
    : Screen(main, "Mailbox"), mails(*this, {.slots = numberedClips(listMC, "mail_", 4),
                                             .controls = {listMC},
                                             .show = std::bind_front(&Mailbox::showEnvelope, this)})
{
    onClick(clip["btn_close"], &Mailbox::destroy);
    onClick(listMC["btn_claim"], [this] {
        confirm("Are you sure that you want to claim all mail that contain rewards?", &Mailbox::onClaimAll);
    });
    onClick(listMC["btn_delete"],
            [this] { confirm("Are you sure that you want to delete all mail?", &Mailbox::onDeleteAll); });
    mails.onRowClick({}, std::bind_front(&Mailbox::openMailInfo, this));
    onClick(readMC["btn_back"], &Mailbox::backToMails);
    onClick(readMC["btn_delete"], &Mailbox::deleteMail);
    onClick(readMC["btn_claim"], &Mailbox::claimRewards);
    reloadWith([this] {
        takeNote();
        backToMails();
    });
    backToMails();
}

// If the list can't be had, the player is told and the last one stays.
void Mailbox::backToMails()
{
    readMC.hide();
    listMC.show();
    ask(mailService, mailAction("getMails"), &Mailbox::onGetMails).otherwise([this](const Value& reply) {
        reply.has("mails") ? onGetMails(reply) : reportFailure(main, reply, {.errorScreen = false});
    });
}

void Mailbox::onGetMails(const Value& reply)
{
    if (letters::tellOfGrants(reply["mails"]))
        main.catchUp().ask();
    letters::see(reply["mails"]);
    mails.show(reply["mails"]);
}

void Mailbox::showEnvelope(const PagedList::Row& row)
{
    row.slot["titleTxt"].setText(row.entry["mail_title"].toString());
    row.slot["senderTxt"].setText(row.entry["mail_sender"].toString());
    row.slot["dateTxt"].setText(row.entry["sent_date"].toString());
    row.slot["newMC"].setVisible(row.entry["mail_viewed"].toInt() == 0);
}

void Mailbox::openMailInfo(const PagedList::Row& row)
{
    current_mail = row.entry;
    main.service(mailService, mailAction("openMail", current_mail["mail_id"]));
    listMC.hide();
    readMC.show();
    readMC["titleTxt"].setText(current_mail["mail_title"].toString());
    readMC["senderTxt"].setText(current_mail["mail_sender"].toString());
    readMC["dateTxt"].setText(current_mail["sent_date"].toString());
    readMC["bodyTxt"].setText(current_mail["mail_body"].toString());

    const int type = current_mail["mail_type"].toInt();
    const bool hasRewards = type == Receipt || type == Gift;
    displayRewardIcons(hasRewards ? lists::split(current_mail["mail_rewards"].toString()) : QStringList());
    readMC["btn_claim"].setVisible(type == Gift && current_mail["mail_claimed"].toInt() == 0);
    readMC["btn_accept"].setVisible(type == FriendRequest || type == ClanInvitation || type == CrewInvitation);
    offClick(readMC["btn_accept"]);
    onClick(readMC["btn_accept"], &Mailbox::accept,
            QString(type == FriendRequest ? "acceptFriendRequest" : "acceptInvitation"));

    takeNote();
}

// The HUD calls to the mail no longer.
void Mailbox::takeNote()
{
    Character.has_notification = false;
    main.HUD().checkNotification();
}

void Mailbox::displayRewardIcons(const QStringList& rewards)
{
    for (int place = 0; place < rewardsOfALetter; ++place) {
        const Clip slot = readMC.numbered("rewardIcon_", place);
        slot.setVisible(place < rewards.size());
        if (!slot.isVisible())
            continue;
        const QString id = rewards[place].section(u':', 0, 0);
        const int quantity = rewards[place].section(u':', 1, 1).toInt();
        icons.loadItemIcon(slot, id);
        setTagText(slot["amtTxt"], quantity > 0 ? "x" + QString::number(quantity) : "");
        setTagText(slot["ownedTxt"], ownedLabel(id));
    }
}

void Mailbox::claimRewards()
{
    const auto onClaimMailRewards = [this](const Value& reply) {
        showRewards(main, reply["rewards"]);
        backToMails();
    };
    change(mailService, mailAction("claimReward", current_mail["mail_id"]), syncClaimedRewards, onClaimMailRewards)
        .otherwise([this](const Value& reply) {
            reportFailure(main, reply, {.refusal = FailureStyle::Notice, .errorScreen = reply["status"].toInt() == 0});
        });
}

void Mailbox::deleteMail()
{
    change(mailService, mailAction("deleteMail", current_mail["mail_id"]), &Mailbox::noticeAndReturn,
           QString("Mail has been deleted!"))
        .otherwise(std::bind_front(&Mailbox::noticeAndReturn, this, failures.unknown));
}

void Mailbox::accept(const QString& action)
{
    const auto onAnswer = std::bind_front(&Mailbox::noticeAndReturn, this, failures.unknown);
    change(mailService, mailAction(action, current_mail["mail_id"]), onAnswer).otherwise(onAnswer);
    offClick(readMC["btn_accept"]);
}

void Mailbox::noticeAndReturn(const QString& fallback, const Value& reply)
{
    main.getNotice(reply["result"].orElse(fallback).toString());
    backToMails();
}

void Mailbox::onClaimAll()
{
    const auto claim = [&main = main](const Value& reply) {
        syncClaimedRewards(reply);
        showRewards(main, reply["rewards"]);
    };
    change(mailService, mailAction("claimAllRewards"), claim, [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        takeNote();
        backToMails();
    }).withoutOverlay();
}

void Mailbox::onDeleteAll()
{
    change(mailService, mailAction("deleteAllMails"), [this](const Value& reply) {
        if (const QString kept = reply["result"].toString(); !kept.isEmpty())
            main.showMessage(kept);
        takeNote();
        backToMails();
    }).withoutOverlay();
}
