#include "support/Hours.h"

#include "Program.h"
#include "support/Suite.h"

using namespace palvant;

class HoursTest : public QObject {
    Q_OBJECT

private slots:
    void whatIsOverLeavesNothing() {
        room::Room room;
        test::Hours hours(room);
        test::Program program;
        program.start(room.link());
        QTRY_VERIFY(program.user.sees("Participants"));
        hours.pass();
    }
};

PALVANT_SUITE(HoursTest)
#include "HoursTest.moc"
