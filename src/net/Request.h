#pragma once

#include "platform/data/Value.h"

// What is asked of a server: a remote call of the game's, or a path of the clan's or the crew's web service.
struct Request {
    QString method;              // "CharacterService.buyItem", "/clan/rename"
    Value arguments;             // a list; behind a path, its body
    QStringList brings;          // a success has at least one of these fields; without it, the server has failed
    bool mayBeUnknown = false;   // to other servers: then a fault is their answer, and the request isn't sent again
    bool mayArriveTwice = false; // as what is asked may, and what is sent until it is answered
};
