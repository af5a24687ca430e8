#include "platform/web/WebPage.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QOpenGLContext>

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

QT_BEGIN_NAMESPACE
Q_GUI_EXPORT void qt_gl_set_global_share_context(QOpenGLContext *context);
QT_END_NAMESPACE

namespace palvant {

namespace {

// The web engine ends the whole program if that is run by root and the sandbox is on. Tests switch the
// sandbox off.
bool canRun() {
#ifdef Q_OS_UNIX
    return geteuid() != 0 || qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX");
#else
    return true;
#endif
}

WebPage::Engine load() {
    if (!canRun())
        return nullptr;
    // The engine needs both of these, although it paints without OpenGL.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    if (!QOpenGLContext::globalShareContext())
        qt_gl_set_global_share_context(new QOpenGLContext(qApp));
    QLibrary library(QCoreApplication::applicationDirPath() + "/../lib/palvant/palvant_webengine");
    return reinterpret_cast<WebPage::Engine>(library.resolve("palvantMakeWebPage"));
}

std::optional<WebPage::Engine> engineInUse;

} // namespace

WebPage *WebPage::make(QWidget *parent, const QByteArray &html, const QString &host, const Said &said) {
    if (!engineInUse)
        engineInUse = load();
    return *engineInUse ? (*engineInUse)(parent, html, host, said) : nullptr;
}

void WebPage::use(Engine engine) {
    engineInUse = engine;
}

} // namespace palvant
