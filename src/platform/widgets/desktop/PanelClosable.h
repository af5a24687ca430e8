#pragma once

#include <QWidget>

namespace palvant {

class ClosableHeader;

// A panel with a title. A click on the title hides the content or shows it again. The layout around the panel
// decides how high the panel is.
class PanelClosable : public QWidget {
    Q_OBJECT

public:
    PanelClosable(const QString &title, QWidget *content, QWidget *parent = nullptr);

    void setTitle(const QString &title);
    void addToHeader(QWidget *widget); // a click on it doesn't fold the panel

    bool collapse() const { return m_collapse; }
    void setCollapse(bool collapse);
    // If this is off, the panel stays as it is, and setCollapse() does nothing.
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
