#pragma once

#include <QByteArray>

#include <functional>

class QWidget;

namespace palvant {

// A page of our own, which contains a frame of another website, shown by the web engine. No link leads away
// from the page. It gets no keys and no mouse, and stores nothing. The web engine is large, so its library is
// loaded when the first page is made.
class WebPage {
public:
    // Gets what the page's own script writes with `console.log`.
    using Said = std::function<void(const QString &message)>;

    // Makes a page that fills the parent and is deleted with it. Its frame comes from this host. Returns a
    // null pointer if there is no web engine, or if it can't run.
    static WebPage *make(QWidget *parent, const QByteArray &html, const QString &host, const Said &said);
    using Engine = decltype(&make);
    static void use(Engine engine); // replaces the real engine, in tests

    virtual void run(const QString &script) = 0;

protected:
    virtual ~WebPage() = default;
};

} // namespace palvant
