#pragma once

class QNetworkReply;

namespace palvant {

// For an answer that is read as a whole. If it has more bytes than `most`, it fails before it can fill the
// memory.
void limitAnswer(QNetworkReply *reply, qint64 most);

} // namespace palvant
