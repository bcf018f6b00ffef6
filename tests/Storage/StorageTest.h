// The fixture of the storage tests: a fresh player and empty tables.
#pragma once

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "Storage/Storage.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

class StorageTest : public testing::Test {
protected:
    StorageTest() { resetStorage(); }
    ~StorageTest() override { NumberUtil::replaceSource({}); }

    // JSON, with ' in place of ".
    static Value parsed(QByteArray text)
    {
        const Result<Value> value = json::read(text.replace('\'', '"'));
        EXPECT_TRUE(value) << value.error().toStdString();
        return value ? *value : Value();
    }

    // The record has at least these fields, with these values.
    static void expectFields(const Value& record, const QByteArray& expected)
    {
        for (const auto& [key, value] : parsed(expected).fields())
            EXPECT_EQ(record[key], value) << key.toStdString() << " of " << json::write(record).toStdString();
    }

    static void rollAlways(double roll)
    {
        NumberUtil::replaceSource([roll] { return roll; });
    }
};
