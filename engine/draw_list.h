#pragma once
// For the engine's own files: all that can be seen, sorted from back to front, and how it comes to the screen.
#include <vector>

#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/group.h"
#include "engine/kept_screen.h"
#include "engine/panel.h"

/// Keeps its order between frames and touches only what has changed.
class DrawList {
public:
    static DrawList& all();

    void add(Visual& visual);
    void remove(Visual& visual);
    /// Panels and groups that came or went; others lie in them now.
    void regroup() { isRegrouped = true; }
    std::vector<Panel*> panels;

    struct Around {
        uint32_t from = 0;  ///< the place in the tree where this begins
        Group* group = nullptr;
        Panel* panel = nullptr;
    };
    /// The innermost group and panel that an object lies in.
    const Around& around(const Object& object);
    DrawPlace placeOf(const Visual& visual);
    /// Where a picture without a layer or an order of its own would lie on an object.
    DrawPlace placeOf(const Object& object);

    struct Entry {
        DrawPlace place;
        Visual* visual;
        Panel* panel;
    };
    /// Brings the list up to date.
    const std::vector<Entry>& sorted();
    const std::vector<Mask*>& allMasks() const { return masks; }

private:
    friend struct DrawPlace;
    static bool isBefore(const DrawPlace& a, const DrawPlace& b, DrawPlace Group::*placeOfGroup);
    static DrawPlace placeNow(const Visual& visual, const Group* group, const Panel* panel);
    DrawPlace placeNow(const Group& group);
    /// The same as `around`, where all groups know their `current` places.
    Around aroundNow(const Object& object);
    void findAround();
    void dropGone();

    std::vector<Entry> entries, moved, merged;
    std::vector<Visual*> fresh, gone;
    std::vector<Group*> groups;
    std::vector<Mask*> masks;
    std::vector<Around> arounds;
    uint32_t structure = UINT32_MAX;
    bool isRegrouped = true;
    bool isRenumbered = true;  ///< since the list was sorted; whoever asks for a place in between may have noticed it first
};

/// What all cameras see, ready to be drawn into a part of the window or an image.
const gpu::Frame& paintScenes(uint32_t framebuffer, const gpu::Area& area);
void drawScenes(uint32_t framebuffer, const gpu::Area& area);
/// Only what has changed since the last time. False if nothing has.
bool drawScenes(uint32_t framebuffer, const gpu::Area& area, KeptScreen& kept);
