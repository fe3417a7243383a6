#include "home/settings/calendar_panel.h"

#include <chrono>
#include <cstdio>

#include "core/localization/localization_manager.h"

namespace {
constexpr const char* monthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                      "July",    "August",   "September", "October", "November", "December"};
}

int CalendarPanel::daysIn(int month, int year) {
    auto last = std::chrono::year(year) / month / std::chrono::last;
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

int CalendarPanel::dayOfWeek(int d, int m, int y) {
    return static_cast<int>(std::chrono::weekday(std::chrono::year(y) / m / d).c_encoding());
}

void CalendarPanel::created() {
    for (int d = 1; d <= 31; d++) {
        auto one = copy(dateButton, datesParent);
        one->object().getBelow<Text>(true)->text = std::to_string(d);
        one->onTap.add(this, [this, d] { pick(d); });
        days.push_back(one);
    }
    dateButton->hide();
}

void CalendarPanel::open(const std::string& date) {
    int d = 0, m = 0, y = 0;
    bool isDate = std::sscanf(date.c_str(), "%d/%d/%d", &d, &m, &y) == 3 && y >= 1 && y <= 9999 && m >= 1 && m <= 12 && d >= 1 &&
                  d <= daysIn(m, y);
    if (!isDate) {
        std::time_t now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
        std::tm today{};
        localtime_r(&now, &today);
        d = today.tm_mday;
        m = today.tm_mon + 1;
        y = today.tm_year + 1900;
    }
    show();
    day = d;
    pickedYear = isDate ? y : 0;
    pickedMonth = m;
    turnTo(y, m);
}

std::string CalendarPanel::text() const { return std::to_string(day) + "/" + std::to_string(month) + "/" + std::to_string(year); }

void CalendarPanel::turnTo(int toYear, int toMonth) {
    year = toYear;
    month = toMonth;
    yearText->text = std::to_string(year);
    monthText->text = LocalizationManager::instance->getLocalizedValue(monthNames[month - 1], monthText);
    layOut();
}

void CalendarPanel::layOut() {
    int first = dayOfWeek(1, month, year), last = daysIn(month, year);
    for (int d = 1; d <= 31; d++) {
        int place = first + d - 1;
        Object& one = days[d - 1]->object();
        one.setShown(d <= last);
        one.setLocalPosition(cell * Vec2{static_cast<float>(place % 7), static_cast<float>(-(place / 7))});
        one.child("Mark")->setShown(d == day && month == pickedMonth && year == pickedYear);
    }
}

void CalendarPanel::yearBack() {
    if (year > 1) turnTo(year - 1, month);
}
void CalendarPanel::yearOn() { turnTo(year + 1, month); }
void CalendarPanel::monthBack() {
    if (month > 1)
        turnTo(year, month - 1);
    else if (year > 1)
        turnTo(year - 1, 12);
}
void CalendarPanel::monthOn() { month < 12 ? turnTo(year, month + 1) : turnTo(year + 1, 1); }

void CalendarPanel::pick(int picked) {
    day = picked;
    hide();
    onPicked();
}
