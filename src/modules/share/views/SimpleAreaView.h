#pragma once

#include <QWidget>

class QVBoxLayout;

namespace palvant::share {

// Stands in a share area where there is nothing to see: says why.
class SimpleAreaView final : public QWidget {
    Q_OBJECT

public:
    explicit SimpleAreaView(const QString &notice, QWidget *parent = nullptr);
    void add(QWidget *button); // what can be done about it

private:
    QVBoxLayout *const m_column;
};

} // namespace palvant::share
