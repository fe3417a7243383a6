/*
 * Makes a copy of the entry for each word and opens and closes the list that holds them. A tap on
 * a word goes through pick, which closes the list and calls onChanged only for another word than
 * before; choose sets the label and the marks without telling anyone.
 */
#include "engine/interface/drop_down.h"

#include "engine/touch.h"

void DropDown::started() {
    entry->hide();
    for (int i = 0; i < static_cast<int>(options.size()); i++) {
        auto one = copy(entry, entry->object().parent());
        one->object().getBelow<Text>(true)->text = options[i];
        one->onTap.add(this, [this, i] { pick(i); });
        one->show();
        entries.push_back(one);
    }
    list->hide();
    // Comes after the copies, as it sets their marks.
    choose(chosen);
}

void DropDown::choose(int index) {
    chosen = index;
    if (label) label->text = options.at(index);
    for (int i = 0; i < static_cast<int>(entries.size()); i++)
        if (auto mark = entries[i]->object().child("Mark")) mark->setShown(i == index);
}

void DropDown::pick(int index) {
    close();
    if (index == chosen) return;
    choose(index);
    onChanged();
}

void DropDown::tapped() { list->setShown(!list->isShown()); }
void DropDown::close() { list->hide(); }

/// A tap anywhere else closes it.
void DropDown::frame() {
    // A press on the drop-down itself is left to `tapped`, which would open the list again if it
    // were closed here.
    if (!list->isShown() || !isPointerPressed() || isUnderFinger(object())) return;
    auto touched = touchableAt(pointer().position());
    while (touched && touched != list) touched = touched->parent();
    if (!touched) close();
}
