#include "desktop/SaveDialog.h"

#include <QFileDialog>

namespace palvant::desktop {

// Removes characters that could lead to another folder, or that have a special meaning in a file system.
static QString plainName(QString name) {
    static const QRegularExpression special("[\\x00-\\x1F\\x7F<>:\"|?*%]"), folder("[/\\\\]");
    name.remove(special).replace(folder, "_");
    while (name.startsWith('.'))
        name.remove(0, 1);
    return name.isEmpty() ? "file" : name;
}

void saveAs(QWidget *parent, const QString &title, const QString &name,
            const std::function<void(const QString &path)> &save, const QString &suffix) {
    // The view may go at any time, but not the dialog: while it asks whether to replace a file, it must not
    // be deleted.
    auto *dialog = new QFileDialog(parent->window(), title);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    // GNOME's dialog asks whether to replace a file before Qt adds the suffix, and so misses that file.
    dialog->setOption(QFileDialog::DontUseNativeDialog, !suffix.isEmpty());
    dialog->setAcceptMode(QFileDialog::AcceptSave);
    dialog->setDefaultSuffix(suffix);
    dialog->selectFile(plainName(name));
    QObject::connect(dialog, &QFileDialog::fileSelected, dialog, save);
    dialog->open();
}

} // namespace palvant::desktop
