#pragma once

#include <QWidget>

class QVBoxLayout;

namespace palvant::share {

// Takes the place of the content of a share area, and says why there is nothing to see.
class SimpleAreaView final : public QWidget {
    Q_OBJECT

public:
    explicit SimpleAreaView(const QString &notice, QWidget *parent = nullptr);
    void add(QWidget *button); // for something that the participant can do about it

private:
    QVBoxLayout *const m_column;
};

} // namespace palvant::share
