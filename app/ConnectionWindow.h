#pragma once

#include "mobile/ParamsLoader.h"
#include "platform/widgets/Label.h"

namespace palvant {

class PreloaderEvent;

// Shows how far the connection to a room has come.
class ConnectionWindow : public QWidget {
    Q_OBJECT

public:
    ConnectionWindow();

    void open(const QString &link);

private:
    void enter(const QVariantMap &parameters);
    void preloaderText(const PreloaderEvent &event);
    void allModulesInitialized();
    void connectionClosed();
    void paintEvent(QPaintEvent *event) override;

    mobile::ParamsLoader m_portal;
    QString m_room;
    Label *m_state;
};

} // namespace palvant
