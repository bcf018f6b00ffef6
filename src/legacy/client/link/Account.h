#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// Who has logged in.
class Account : Member {
public:
    static constexpr unsigned FREE = 1, PREMIUM = 2;

    explicit Account(Context& context) : Member(context) {}

    // The login reply's [account id, account type, tokens, session key], and how the server signed that list. Whether
    // it is an account; the session key is kept in any case.
    bool setupAccount(const Value& result, const QString& signature);

    unsigned getAccountId() const { return account_id; }
    unsigned getAccountType() const { return account_type; }
    unsigned getAccountTypeNoVerify() const { return account_type; } // the same, under a name that movies may call
    int getAccountBalance() const { return account_balance; }        // in tokens
    const QString& getAccountSessionKey() const { return account_session_key; }

    void setBalance(int tokens) { account_balance = tokens; }

private:
    unsigned account_id = 0, account_type = 0;
    int account_balance = 0;
    QString account_session_key;
};

} // namespace legacy
