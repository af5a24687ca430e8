#include "modules/record/model/RecordInfo.h"

#include "core/session/TimeManager.h"

namespace palvant::record {

double RecordInfo::getDuration() const {
    return startDate->isValid() && endDate->isValid() ? std::max<double>(startDate->msecsTo(endDate), 0) : 0;
}

double RecordInfo::getDurationByOffsets() const {
    return endOffset > 0 ? (double(endOffset) - beginOffset) * 1000 : getDuration();
}

QString RecordInfo::toString() const {
    return "scopeCaption:" + scopeCaption + ", startDate:" + startDate->toString(Qt::ISODate) +
           ", endDate:" + endDate->toString(Qt::ISODate) + ", duration:" + QString::number(getDuration());
}

void RecordInfo::write(ParamsReader &out) const {
    out.write(scopeCaption);
    out.writeString(QString::number(startDate->toMSecsSinceEpoch()));
    out.writeString(QString::number(endDate->toMSecsSinceEpoch()));
}

void RecordInfo::read(ParamsReader &in) {
    in.read(scopeCaption);
    startDate = TimeManager::getLocalTime(in.readString());
    endDate = TimeManager::getLocalTime(in.readString());
}

void RecordInfo::read(const QVariantMap &members) {
    scopeName = members["scopeName"].toString();
    scopeCaption = members["scopeCaption"].toString();
    startDate = members["startDate"].toDateTime().toLocalTime();
    endDate = members["endDate"].toDateTime().toLocalTime();
    beginOffset = members["beginOffset"].toInt();
    endOffset = members["endOffset"].toInt();
    version = members["version"].toInt();
}

} // namespace palvant::record
