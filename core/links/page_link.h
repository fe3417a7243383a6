#pragma once
#include "engine/interface/button.h"

/// Is not there where the app knows no address of a page or service, or none that the device can open.
class NeedsPage : public Component {
public:
    COMPONENT(NeedsPage, Component, page)
    std::string page;  ///< the name of the setting
    bool isKnown() const;
    void created() override;
};

/// A button that leads to one of the maker's pages, whose address is a setting. Without one the button is not there.
class PageLink : public Component {
public:
    COMPONENT(PageLink, Component, page, event)
    std::string page;   ///< the name of the setting
    std::string event;  ///< what the analytics call it
    void created() override;
    /// Empty if the app does not know it.
    virtual std::string address() const;

protected:
    virtual void openPage() const;
};

/// Opens a chat with the maker's support.
class ChatLink : public PageLink {
public:
    COMPONENT(ChatLink, PageLink)
    std::string address() const override;
};

/// Begins a letter to the maker.
class MailLink : public PageLink {
public:
    COMPONENT(MailLink, PageLink)
    std::string address() const override;

protected:
    void openPage() const override;
};
