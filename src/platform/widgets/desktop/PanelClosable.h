#pragma once

#include <QWidget>

namespace palvant {

class ClosableHeader;

// A titled panel that folds up to its header, by a click there. Its place in the layout gives it its height.
class PanelClosable : public QWidget {
    Q_OBJECT

public:
    PanelClosable(const QString &title, QWidget *content, QWidget *parent = nullptr);

    void setTitle(const QString &title);
    void addToHeader(QWidget *widget); // a click on it folds nothing

    bool collapse() const { return m_collapse; }
    void setCollapse(bool collapse);
    // Without it the panel stays as it is.
    void setCollapseEnabled(bool enabled);

signals:
    void collapseChanged(bool collapse);

private:
    ClosableHeader *const m_title;
    QWidget *const m_header;
    QWidget *const m_content;
    bool m_collapse = false;
};

} // namespace palvant
