#pragma once

#include <QByteArray>

#include <functional>

class QWidget;

namespace palvant {

// A page of ours with one frame of somebody else's, in the web engine. It can be led nowhere, takes no
// pointer and no keys, and keeps nothing. The engine is large: its library is loaded with the first page.
class WebPage {
public:
    using Said = std::function<void(const QString &message)>; // by the page's own script, with `console.log`

    // Fills the parent, with which it ends. The frame comes from that host. Null where there is no engine, or
    // where it can't run.
    static WebPage *make(QWidget *parent, const QByteArray &html, const QString &host, const Said &said);
    using Engine = decltype(&make);
    static void use(Engine engine); // in the place of the real one

    virtual void run(const QString &script) = 0;

protected:
    virtual ~WebPage() = default;
};

} // namespace palvant
