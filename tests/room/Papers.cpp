#include "room/Papers.h"

#include "room/Pictures.h"

#include <QDataStream>

namespace palvant::room {

namespace {

// The lines on an A4 page, from the top down, in a font that every PDF reader has.
QByteArray content(const QStringList &lines) {
    QByteArray text = "BT 60 760 Td 26 TL\n/F1 28 Tf\n";
    for (const QString &line : lines) {
        QByteArray letters = line.toLatin1();
        for (const char special : {'\\', '(', ')'})
            letters.replace(special, QByteArray("\\") + special);
        text += '(' + letters + ") Tj T*\n/F1 15 Tf\n";
    }
    return text + "ET";
}

} // namespace

QByteArray presentation(int pages) {
    QByteArray pack;
    QDataStream out(&pack, QDataStream::WriteOnly);
    out << quint32(pages);
    for (int page = 1; page <= pages; ++page)
        out << slide(page);
    return pack;
}

QByteArray document(const std::vector<QStringList> &pages) {
    // First the catalogue, the list of pages and the font, then two objects for each page: the page and its
    // content.
    std::vector<QByteArray> objects{
        "<< /Type /Catalog /Pages 2 0 R >>", {}, "<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>"};
    QByteArray kids;
    for (const QStringList &lines : pages) {
        const QByteArray text = content(lines);
        const QByteArray number = QByteArray::number(qsizetype(objects.size()) + 1);
        kids += number + " 0 R ";
        objects.push_back("<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents " +
                          QByteArray::number(number.toInt() + 1) +
                          " 0 R /Resources << /Font << /F1 3 0 R >> >> >>");
        objects.push_back("<< /Length " + QByteArray::number(text.size()) + " >>\nstream\n" + text +
                          "\nendstream");
    }
    objects[1] =
        "<< /Type /Pages /Kids [" + kids + "] /Count " + QByteArray::number(qsizetype(pages.size())) + " >>";

    QByteArray file = "%PDF-1.4\n";
    QByteArray places = "0000000000 65535 f \n";
    for (std::size_t i = 0; i < objects.size(); ++i) {
        places += QByteArray::number(file.size()).rightJustified(10, '0') + " 00000 n \n";
        file += QByteArray::number(qsizetype(i) + 1) + " 0 obj\n" + objects[i] + "\nendobj\n";
    }
    const QByteArray count = QByteArray::number(qsizetype(objects.size()) + 1);
    return file + "xref\n0 " + count + '\n' + places + "trailer\n<< /Size " + count +
           " /Root 1 0 R >>\nstartxref\n" + QByteArray::number(file.size()) + "\n%%EOF\n";
}

} // namespace palvant::room
