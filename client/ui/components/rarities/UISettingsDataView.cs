namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>A view that dresses its value by the settings of the interface, as soon as it has both.</summary>
public abstract class UISettingsDataView : AbstractDataView
{
    protected UISettings _currentSettings;

    IDisposable _subsription;

    [Inject]
    void ConstructSettings(SpecialReactiveProperty<UISettings> uiSettings) =>
        _subsription = uiSettings.Subscribe(settings =>
        {
            if (settings == null)
                return;
            _currentSettings = settings;
            OnSettingsArrived();
        });

    protected virtual void OnSettingsArrived() { }

    protected override void LetGo() => _subsription?.Dispose();
}
