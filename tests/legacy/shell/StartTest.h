// The document class, opened on a page of which the test decides.
#pragma once

#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"
#include "legacy/shell/ShellTest.h"

// The client starts in open(), not in the constructor, so a derived fixture can still exchange
// parts of Outside beforehand.
struct StartTest : ShellTest {
    struct Site : Page {
        using Page::Page;
        Value parameters() const override { return given; }
        void setContextMenu(const QStringList& items) override { test.tell("menu", items); }
        void setLowQuality() override { test.tell("low quality", {}); }
        Value given;
    };
    struct Error : legacy::ErrorMovie {
        explicit Error(ClientTest& test) : test(test) {}
        void show(const QString& title, const QString& text) override { test.tell("error", {title, text}); }
        ClientTest& test;
    };

    StartTest()
    {
        the<legacy::Outside>().page = site;
        the<legacy::Outside>().error = std::make_shared<Error>(*this);
        the<legacy::SNS>().FB_GRAPH_API = "https://pictures/";
    }

    void open(const Value& page)
    {
        site->given = page;
        // The client gets the same document movie that ShellTest has shown.
        client.start(std::make_shared<legacy::LoadedMovie>(documentMovie));
        // The clip must hang on the stage for clicks by position to reach it.
        stage.root.add(client.document->clip);
        // Two rounds, because an arriving load can send requests, and their replies can ask for
        // further loads.
        awaitLoads();
        awaitReplies();
        awaitLoads();
        awaitReplies();
    }
    QString screen() const { return client.document->clip.currentLabel(); }

    const std::shared_ptr<Site> site = std::make_shared<Site>(*this);
    legacy::Umbravel& client = the<legacy::Umbravel>();
};
