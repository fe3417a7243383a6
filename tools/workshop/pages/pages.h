#pragma once
#include <string>
#include <utility>
#include <vector>

/// A panel, a menu or a message of the app: a line of `pages.txt`, which says how it comes up.
struct Page {
    std::string name, scene, island;
    std::vector<std::string> opened;
    std::vector<std::pair<std::string, std::string>> said;  ///< texts by the names of their objects, and what they say

    /// In its scene, which has just been opened.
    void open() const;
};

const std::vector<Page>& allPages();
/// None if there is no page of that name.
const Page* findPage(const std::string& name);

/// Lays down what the device of a family holds that has chosen its language, the addresses of all links with it.
void prepareDevice(int language);
