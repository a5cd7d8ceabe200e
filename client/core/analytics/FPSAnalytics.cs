namespace Korvo.Core.Analytics;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Reports the median frame rate of each scene.</summary>
public sealed class FPSAnalytics : Component
{
    const float TIME_INTERVAL = 15;

    readonly Median _fpsValues = new();
    IDisposable _intervalSubscription;

    /// <summary>Null until the first change of scene. Earlier frames count for the first scene.</summary>
    string _currentSceneName;
    ClientSettingsController _clientSettings;

    [Inject]
    void Construct(ClientSettingsController clientSettings) => _clientSettings = clientSettings;

    protected override void Started()
    {
        StartInterval();
        Scenes.ActiveChanged += OnSceneChanged;
    }

    protected override void Destroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    protected override void Frame()
    {
        if (Clock.UnscaledDelta > 0)
            _fpsValues.Add(1 / Clock.UnscaledDelta);
    }

    void StartInterval()
    {
        _intervalSubscription?.Dispose();
        _intervalSubscription = Clock.Every(TIME_INTERVAL, Send, this, unscaled: true);
    }

    void Send()
    {
        if (_currentSceneName != null)
            VantorLog.PrecreatedLogs.SendFPS(
                (float)_fpsValues.TakeMedian(), // 0 stands for a scene that was left at once.
                _currentSceneName,
                _clientSettings.GetValue(ClientSettingType.GraphicsLevel)
            );
    }

    void OnSceneChanged(Scene before, Scene now)
    {
        // Ignores the persistent scene, which is active for a moment during a scene change.
        if (now == Scenes.Persistent || now.Name == _currentSceneName)
            return;
        Send();
        _currentSceneName = now.Name;
        StartInterval();
    }
}
