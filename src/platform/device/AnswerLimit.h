#pragma once

class QNetworkReply;

namespace palvant {

// For an answer that is read as a whole: one with more bytes than these fails, before it takes the memory.
void limitAnswer(QNetworkReply *reply, qint64 most);

} // namespace palvant
