namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>
/// Base class of the views that need <see cref="UISettings"/> to show their value. The settings may arrive later.
/// </summary>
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
