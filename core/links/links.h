#pragma once
#include <functional>
#include <string>
#include <string_view>

/// Whether the text is one https or market address and nothing else. What comes from a server is checked before it is kept.
bool isLink(std::string_view text);
/// Whether this device has a store that knows the market addresses. Elsewhere they lead nowhere.
extern std::function<bool()> hasStore;
bool leadsSomewhere(const std::string& address);
/// The address of one of the maker's pages by the name of its setting; empty if there is none, or none that this device opens.
std::string pageAddress(const std::string& setting);
/// Hands an address to the device, which opens its browser or its store. Anything else is logged and stays closed. False if
/// nothing has opened.
bool openLink(const std::string& address);
/// The same, and a grown-up who waits for a page that cannot be opened is told so.
bool openOrExplain(const std::string& address);
/// For a grown-up who waits for something that does not open.
void sayNotAvailable();
/// Any text as a part of an address.
std::string escaped(const std::string& text);
/// What opens addresses; tests and devices can put their own in its place.
extern std::function<bool(const std::string& address)> linkOpener;
