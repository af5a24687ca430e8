#include "support/Documents.h"
#include "app/Modules.h"
#include "gallery/Gallery.h"
#include "modules/share/views/DocumentViewer.h"
#include "modules/share/views/PresentationPreloader.h"

#include <QGridLayout>
#include <QTemporaryFile>

using namespace palvant;
using namespace palvant::share;

namespace {

// A viewer with a file of this device.
class Viewed final : public QWidget {
public:
    Viewed(const gallery::Scene &scene, const QByteArray &content) {
        resize(scene.size);
        m_file.open();
        m_file.write(content);
        m_file.flush();
        m_viewer.setSource(m_file.fileName());
        auto *cell = new QGridLayout(this);
        cell->addWidget(&m_viewer);
    }

private:
    Modules m_modules;
    QTemporaryFile m_file;
    DocumentViewer m_viewer;
};

} // namespace

PICTURE(document) {
    return new Viewed(scene, test::pdf({Qt::darkCyan}));
}

PICTURE(documentFailed) {
    return new Viewed(scene, "<html>");
}

PICTURE(documentLoading) {
    auto *both = new QWidget;
    both->resize(scene.size);
    auto *column = new QVBoxLayout(both);
    for (const double fraction : {0.4, qQNaN()}) {
        auto *preloader = new PresentationPreloader;
        preloader->setProgressBar(fraction);
        column->addWidget(preloader, 0, Qt::AlignCenter);
    }
    return both;
}
