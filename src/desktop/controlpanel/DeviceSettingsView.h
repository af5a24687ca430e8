#pragma once

#include "core/translationsettings/UserBroadcastingSettings.h"

#include <QComboBox>

namespace palvant::desktop {

// The settings of one kind of device: one of the room's presets, or values of one's own. A value that its
// list doesn't offer joins the list.
class DeviceSettingsView : public QWidget {
    Q_OBJECT

public:
    // Writes them into the record that the view was made with, and nothing before that.
    virtual void saveSettings() = 0;

signals:
    void changed(); // by the participant

protected:
    using Settings = std::shared_ptr<UserBroadcastingSettings>;

    explicit DeviceSettingsView(Settings settings) : userSettings(std::move(settings)) {}

    // The choice between presets and own values, with the controls of each. Changing to the presets selects
    // the usual one.
    QWidget *makeModes(const QString &label, QComboBox *presets, const Preset *usual, QWidget *values,
                       bool isManual);
    bool isManual() const { return m_isManual; }

    QComboBox *makeList(const QVariantList &values = {});
    template<class Presets>
    QComboBox *makePresets(const Presets &presets, const Preset &chosen) {
        QComboBox *list = makeList();
        for (const auto &preset : presets)
            list->addItem(preset->caption->isEmpty() ? preset->name : preset->caption, preset->name());
        list->setCurrentIndex(list->findData(chosen.name()));
        return list;
    }
    static void choose(QComboBox *list, const QVariant &value);
    static void store(const QComboBox *list, FieldBase &field) {
        if (list->currentIndex() >= 0)
            field.setVariant(list->currentData());
    }
    // Shows one's own values as they were before: the function has brought them back.
    QWidget *makeDefaultButton(const std::function<void()> &restore);
    virtual void showValues() = 0;
    // Whether a choice that was just made stands.
    virtual bool accepts(QComboBox *) { return true; }

    const Settings userSettings;

private:
    bool m_isManual = false;
};

} // namespace palvant::desktop
