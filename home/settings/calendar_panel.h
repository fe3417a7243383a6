#pragma once
#include "engine/event.h"
#include "engine/interface/button.h"
#include "engine/text.h"

/// Lets a grown-up pick a day: a month at a time, with arrows for months and years. A tap beside it closes it.
class CalendarPanel : public Component {
public:
    COMPONENT(CalendarPanel, Component, datesParent, dateButton, yearText, monthText, cell, onPicked)
    OPERATIONS(CalendarPanel, yearBack, yearOn, monthBack, monthOn)
    Ref<Object> datesParent;  ///< where the first day of a week that begins with it stands
    Ref<Button> dateButton;   ///< copied for each day, with a caption and a `Mark` for the picked one
    Ref<Text> yearText, monthText;
    Vec2 cell{1, 1};
    Action onPicked;
    int year = 2000, month = 1, day = 1;

    /// As `text` writes it; today where that is no date.
    void open(const std::string& date);
    /// "7/3/2021": day, month, year.
    std::string text() const;

    void yearBack();
    void yearOn();
    void monthBack();
    void monthOn();
    void pick(int day);
    void created() override;

    /// From 0 for Sunday to 6.
    static int dayOfWeek(int d, int m, int y);
    static int daysIn(int month, int year);

private:
    void turnTo(int toYear, int toMonth);
    void layOut();
    std::vector<Ref<Button>> days;
    int pickedYear = 0, pickedMonth = 0;
};
