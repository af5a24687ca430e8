#pragma once

#include "core/translationsettings/UserBroadcastingSettings.h"

#include <QComboBox>

namespace palvant::desktop {

// The settings of one kind of device: either a preset of the room, or values that the participant sets by
// hand. If a value is missing in its list, it is added to the list.
class DeviceSettingsView : public QWidget {
    Q_OBJECT

public:
    // Writes the settings into the record that the constructor got. Before this, the record doesn't change.
    virtual void saveSettings() = 0;

signals:
    void changed(); // the participant has changed a setting

protected:
    using Settings = std::shared_ptr<UserBroadcastingSettings>;

    explicit DeviceSettingsView(Settings settings) : userSettings(std::move(settings)) {}

    // The choice between the presets and manual values, with the controls for both. If no preset is selected
    // when the participant changes to the presets, this selects the usual one.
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
    // Makes a button that calls the function, which restores the usual manual values, and then shows them.
    QWidget *makeDefaultButton(const std::function<void()> &restore);
    virtual void showValues() = 0;
    // Returns false if the participant can't have what they have just selected in the list.
    virtual bool accepts(QComboBox *) { return true; }

    const Settings userSettings;

private:
    bool m_isManual = false;
};

} // namespace palvant::desktop
