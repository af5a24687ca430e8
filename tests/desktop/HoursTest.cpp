#include "support/Hours.h"

#include "Meeting.h"
#include "support/Suite.h"

using namespace palvant;

class HoursTest : public QObject {
    Q_OBJECT

private slots:
    void whatIsOverLeavesNothing() {
        test::Meeting meeting;
        test::Hours hours(meeting.room);
        QVERIFY(meeting.enter());
        hours.pass();
    }
};

PALVANT_SUITE(HoursTest)
#include "HoursTest.moc"
