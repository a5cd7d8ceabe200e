/*
 * Keeps two lines of debug text up to date. UpdatePingText writes the first line after a ping
 * event, after a change in the measured frame rate, and after a change of the setting that hides
 * both lines. UpdateSessionText writes the second at the start and whenever the log gets a new
 * session id. Started subscribes to these sources and Destroyed unsubscribes.
 */
namespace Korvo.UI;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Two lines of debug information in the corner of the window: ping, frame rate and realm, and the id of the log's
/// session.
/// </summary>
public sealed class GameInfoWidget : Component
{
    const string PING_TEXT = "Ping: ";
    const string DISPLAY_FPS = "FPS: ";
    const string SERVER_ID_TEXT = " | Server: ";
    const string SESSION_ID_TEXT = "Session:  ";
    const float fpsMeasurePeriod = 0.5f;

    [Authored("ping")]
    UniversalTextComponent _pingText;

    [Authored("session")]
    UniversalTextComponent _sessionText;
    WebSocketClient _webSocketClient;
    ClientSettingsController _settings;
    HostController _hostController;
    int _fpsAccumulator;
    int _currentFps;
    double _fpsNextPeriod;

    [Inject]
    void Construct(
        [Id("MetaSocket")] WebSocketClient webSocketClient,
        ClientSettingsController settings,
        HostController hostController
    )
    {
        _webSocketClient = webSocketClient;
        _settings = settings;
        _hostController = hostController;
    }

    protected override void Created() => _fpsNextPeriod = Clock.UnscaledTime + fpsMeasurePeriod;

    protected override void Started()
    {
        UpdateSessionText();
        _settings.SubscribeOnSettings(ClientSettingType.HideDebugInfo, OnSettingChanged);
        _webSocketClient.PingUpdated += OnPing;
        QuibrelLog.OnSessionIdChanged += UpdateSessionText;
    }

    protected override void Destroyed()
    {
        _settings?.UnsubscribeOnSettings(OnSettingChanged);
        if (_webSocketClient)
            _webSocketClient.PingUpdated -= OnPing;
        // This event is static, so a handler left on it would keep the destroyed widget in memory
        // and go on calling it.
        QuibrelLog.OnSessionIdChanged -= UpdateSessionText;
    }

    void OnSettingChanged(ClientSettingType type, SettingsValue value)
    {
        if (type != ClientSettingType.HideDebugInfo)
            return;
        // The setting says whether to hide, so its value is negated.
        _pingText.Object.SetActive(!value.BoolValue);
        _sessionText.Object.SetActive(!value.BoolValue);
        // The text is not updated while the line is hidden, so it is refreshed when the line
        // returns. This has to follow SetActive, because UpdatePingText does nothing for an
        // inactive line.
        UpdatePingText();
    }

    void OnPing(double milliseconds)
    {
        if (_pingText.Object.ActiveSelf)
            Clock.NextFrame(UpdatePingText, this);
    }

    protected override void Frame()
    {
        _fpsAccumulator++;
        if (Clock.UnscaledTime <= _fpsNextPeriod)
            return;
        // Converts the count to frames per second: 30 frames in a period of 0.5 seconds give 60.
        int frames = (int)(_fpsAccumulator / fpsMeasurePeriod);
        _fpsAccumulator = 0;
        // Moves on from the planned time and not from the current one, so a slightly late frame
        // does not shift the later periods.
        _fpsNextPeriod += fpsMeasurePeriod;
        // An unchanged rate needs no new text; a new ping is written by way of OnPing.
        if (frames == _currentFps)
            return;
        _currentFps = frames;
        UpdatePingText(); // The same line also shows the frame rate.
    }

    void UpdatePingText()
    {
        if (!_webSocketClient || !_pingText.Object.ActiveSelf)
            return; // the line is hidden most of the time
        // Without connection data or a realm, the server part is left out together with its
        // separator.
        string server = _hostController.CurrentConnectData?.Realm is { } realm ? SERVER_ID_TEXT + realm.AppId : "";
        _pingText.SetText($"{PING_TEXT}{_webSocketClient.Ping:0} | {DISPLAY_FPS}{_currentFps}{server}");
    }

    void UpdateSessionText() => _sessionText.SetText(SESSION_ID_TEXT + QuibrelLog.GetSessionID);
}
