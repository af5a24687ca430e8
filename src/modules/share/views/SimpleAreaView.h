#pragma once

#include <QWidget>

namespace palvant::share {

// Stands in a share area for what this client can't show: a text alone.
class SimpleAreaView final : public QWidget {
    Q_OBJECT

public:
    explicit SimpleAreaView(const QString &notice, QWidget *parent = nullptr);
};

} // namespace palvant::share
