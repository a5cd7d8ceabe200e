/*
 * Polls the device every 30 seconds of unscaled time, from Initialize until Dispose. Check frees
 * memory when the reading turns from normal to low, and separately lowers two settings on a weak
 * battery. FreeMemory is public, so other code can run it without waiting for a check.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Frees memory when it is low, and reduces the graphics quality when the battery is nearly empty.</summary>
public sealed class PerformanceController(GameMessenger gameMessenger, ClientSettingsController clientSettings)
    : IInitializable,
        IDisposable
{
    const double TIME_INTERVAL = 30;
    const float LowBatteryLevel = 0.2f;

    IDisposable _interval;
    bool _wasMemoryLow;

    public void Initialize() => _interval = Clock.Every(TIME_INTERVAL, Check, unscaled: true);

    public void Dispose() => _interval?.Dispose();

    void Check()
    {
        bool isMemoryLow = SystemInfo.Current.IsMemoryLow;
        // Only the change to low frees memory: the readings low, low, normal, low free it twice,
        // at the first and the last.
        if (isMemoryLow && !_wasMemoryLow)
            FreeMemory();
        _wasMemoryLow = isMemoryLow;

        // A level of 0 or less is ignored, and exactly 0.2 counts as low. The settings are applied
        // again at each check while this holds.
        if (SystemInfo.Current.BatteryLevel is > 0 and <= LowBatteryLevel && SystemInfo.Current.IsBatteryNotCharging)
        {
            clientSettings.ChangeSetting(ClientSettingType.GraphicsLevel, (int)GraphicLevelTypes.Low);
            clientSettings.ChangeSetting(ClientSettingType.FrameRateLimit, false);
        }
    }

    /// <summary>Releases everything that is not visible.</summary>
    public void FreeMemory()
    {
        VantorLog.PrecreatedLogs.SendLowMemoryLog();
        gameMessenger.RaiseEvent(new ClearHiddenUISignal());
        ResourceManager.Instance.ReleaseUnusedContent();
        gameMessenger.RaiseEvent(new ReleaseSpritesSignal());
    }
}
