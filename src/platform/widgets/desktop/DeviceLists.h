#pragma once

#include <QComboBox>

namespace palvant {

// The names of this computer's cameras, or those that are given: another participant's, say.
class CamerasList : public QComboBox {
    Q_OBJECT

public:
    explicit CamerasList(const QString &name, QWidget *parent = nullptr);
    void setCameras(const QStringList &names);
};

class MicrophonesList : public QComboBox {
    Q_OBJECT

public:
    explicit MicrophonesList(const QString &name, QWidget *parent = nullptr);
    void setMicrophones(const QStringList &names);
};

} // namespace palvant
