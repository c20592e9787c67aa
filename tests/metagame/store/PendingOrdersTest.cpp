#include "metagame/store/PendingOrders.h"

#include <gtest/gtest.h>

#include "FullDisk.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/io/Preferences.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using Tavrin::Omber::PendingOrders;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct PendingOrdersTest : testing::Test {
    TestApp app;
    const std::string file = app.DataPath() + "/preferences.json";
    Preferences& preferences = app.Part<Preferences>();

    // What a program finds that is started now, whatever the one before was doing.
    std::string Stored() const {
        return Files::Exists(file) ? Json::Parse(Files::Read(file))["texts"]["key_product_id"].Text() : "";
    }
    std::vector<PendingOrders::Order> AfterARestart() const {
        preferences.SetText(PendingOrders::key_product_id, Stored());
        return PendingOrders(preferences).All();
    }
};

TEST_F(PendingOrdersTest, AnOrderIsOnTheDiskFromItsBeginningToItsSettlement) {
    PendingOrders orders(preferences);
    orders.Add("dew_60", "a");
    EXPECT_EQ(Stored(), R"(["{\"productId\":\"dew_60\",\"orderId\":\"a\"}"])");
    orders.Add("dew_60", "b");  // of the same product
    orders.Add("dew_month", "c");
    orders.Add("dew_month", "a");  // is known
    EXPECT_THAT(AfterARestart(), ElementsAre(PendingOrders::Order{"dew_60", "a"}, PendingOrders::Order{"dew_60", "b"},
                                             PendingOrders::Order{"dew_month", "c"}));
    orders.Settle("a");
    orders.Settle("nobody's");
    EXPECT_THAT(AfterARestart(),
                ElementsAre(PendingOrders::Order{"dew_60", "b"}, PendingOrders::Order{"dew_month", "c"}));
    orders.Settle("b");
    orders.Settle("c");
    EXPECT_EQ(Stored(), "");
    EXPECT_THROW(orders.Add("dew_60", ""), Exception);
    EXPECT_THAT(orders.All(), IsEmpty());
}

TEST_F(PendingOrdersTest, ABrokenEntryCostsNoOther) {
    preferences.SetText(PendingOrders::key_product_id,
                        R"(["{\"productId\":\"dew_60\",\"orderId\":\"a\"}", "{\"productId\":", 7, null, "[]",
                            "{\"productId\":\"dew_60\"}", "{\"productId\":\"x\",\"orderId\":\"\"}",
                            "{\"productId\":\"dew_180\",\"orderId\":\"b\",\"more\":1}"])");
    PendingOrders orders(preferences);
    EXPECT_THAT(orders.All(), ElementsAre(PendingOrders::Order{"dew_60", "a"}, PendingOrders::Order{"dew_180", "b"}));
    EXPECT_THAT(app.Logged(LogLevel::Error), SizeIs(6));

    for (const char* nonsense : {"[", "{}", "7"}) {
        preferences.SetText(PendingOrders::key_product_id, nonsense);
        PendingOrders none(preferences);
        EXPECT_THAT(none.All(), IsEmpty()) << nonsense;
        none.Add("dew_60", "a");
        EXPECT_THAT(AfterARestart(), SizeIs(1)) << nonsense;
    }
}

TEST_F(PendingOrdersTest, WhatTheDiskDoesNotTakeMustNotBePaid) {
    PendingOrders orders(preferences);
    orders.Add("dew_60", "a");
    {
        const FullDisk full;
        EXPECT_THROW(orders.Add("dew_60", "b"), Exception);
        orders.Settle("a");  // is asked for once more after a restart, which does no harm
    }
    EXPECT_THAT(orders.All(), IsEmpty());
    EXPECT_THAT(AfterARestart(), SizeIs(1));
    orders.Add("dew_60", "c");
    EXPECT_THAT(AfterARestart(), ElementsAre(PendingOrders::Order{"dew_60", "c"}));
}

}  // namespace
