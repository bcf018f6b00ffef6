/*
 * Creates the player's character on the server and then loads its data, as a chain of requests in
 * which the handler of one reply sends the next. The order is createCharacter, getCreateCharacter,
 * getExtraData and selectFreeSkill. A refused reply or a failed parse ends the chain where it
 * stands.
 */
#include "legacy/client/battle/FirstBattle.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Environment.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"

namespace legacy {

void FirstBattle::createCharacter()
{
    using Key = DBCharacterData;
    // The server gets a colour's position in its palette, not the colour. The third colour is sent
    // as 2, and one that isn't in the palette as -1.
    const auto place = [](const Value& colors, const Value& color) {
        const Value* found = std::find(colors.begin(), colors.end(), color);
        return found == colors.end() ? -1 : int(found - colors.begin());
    };
    const DBCharacter record = player()->getDBChar();
    request("CharacterDAO.createCharacter",
            {sessionKey(), record[Key::NAME], record[Key::GENDER],
             place(Data::getHairColorArr(), record[Key::HAIR_COLOR]),
             place(Data::getSkinColorArr(), record[Key::SKIN_COLOR]),
             replaceFirst(record[Key::HAIR].toString(), "hair_", ""),
             replaceFirst(record[Key::FACE].toString(), "face_", "")},
            &FirstBattle::onAmfCreateCharacter);
}

QString FirstBattle::sessionKey() const
{
    return the<Account>().getAccountSessionKey();
}

// The overlay stays while the requests follow each other.
void FirstBattle::request(const char* service, const Value& arguments, Answer answer)
{
    the<Requests>().showAmfLoading();
    // The lambda keeps a bare pointer to this object, which therefore has to live until the reply
    // has come.
    the<AMFConnector>().service(service, arguments, [this, answer](const Value& reply) { (this->*answer)(reply); });
}

void FirstBattle::onAmfCreateCharacter(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    // The id is given by the server, so it is stored before the next request goes out.
    player()->updateData(DBCharacterData::ID, reply["character_id"]);
    request("SystemData.getCreateCharacter", {sessionKey(), the<Data>().TEST_VERSION},
            &FirstBattle::onAmfGetCreateCharacter);
}

void FirstBattle::onAmfGetCreateCharacter(const Value& reply)
{
    // Hidden before the parse, so that a failure leaves no overlay behind. On success, request
    // shows it again.
    the<Requests>().hideAmfLoading();
    if (the<DataParser>().parseSystemData(reply) && player())
        request("CharacterDAO.getExtraData",
                {sessionKey(), the<Shell>().getHash(QString::number(player()->xp())), the<LoginState>().ACCESS_TOKEN},
                &FirstBattle::getExtraDataResult);
}

void FirstBattle::getExtraDataResult(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    if (!the<DataParser>().parseCharacterData(reply["result"]))
        return Out::error("main", "getExtraDataResult :: parseCharacterData failed");
    if (the<Environment>().IS_IN_BROWSER())
        the<Shell>().initRank();
    // Sent past request, so this last step neither shows the overlay again nor has a handler of
    // this class; Requests takes the answer.
    the<AMFConnector>().service("CharacterService.selectFreeSkill",
                                {sessionKey(), player()->getData(DBCharacterData::SKILLS)[0]},
                                [this](const Value& answer) { the<Requests>().onAmfResult(answer); });
}

} // namespace legacy
