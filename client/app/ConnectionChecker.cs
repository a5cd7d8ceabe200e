namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>
/// Checks the connection after an interruption. If it is lost, signs in again or restarts the client.
/// </summary>
public sealed class ConnectionChecker(
    SpecialReactiveProperty<ConnectionCheckerUI> connectionCheckerUI,
    RemoteCommunication remoteCommunication,
    MetaServerInitController metaServerInitController,
    GameMessenger gameMessenger,
    [Id("MetaSocket")] WebSocketClient client,
    AccountInfoStorage accountInfoStorage,
    TaskFactory taskFactory,
    ProgressProvider progressProvider,
    LostConnection lostConnection
) : IInitializable, IDisposable
{
    /// <summary>After a longer pause, in seconds, the client checks the connection.</summary>
    const double ShortAbsence = 30;

    /// <summary>
    /// After a pause of this length, in seconds, the client reconnects without a check. If the connection is lost, a
    /// check only ends when no ping was answered for half a minute.
    /// </summary>
    const double LongAbsence = 120;

    /// <summary>
    /// The reconnect that was tried; null if there was none since the last success. If it fails or is interrupted, the
    /// client restarts.
    /// </summary>
    IDisposable _currentReconnectTask;
    IDisposable _messageSubscription;
    IDisposable _delayedClose;
    bool _isGameStarted;

    public void Initialize()
    {
        Device.Resumed += OnProgramResumed;
        gameMessenger.Subscribe<InitialCompleteSignal>(OnGameStarted);
        metaServerInitController.OnClose += CloseConnection;
    }

    public void Dispose()
    {
        Device.Resumed -= OnProgramResumed;
        gameMessenger.Unsubscribe<InitialCompleteSignal>(OnGameStarted);
        metaServerInitController.OnClose -= CloseConnection;
        StopReconnect();
        _messageSubscription?.Dispose();
        _delayedClose?.Dispose();
    }

    static void Log(string message) => VantorLog.Log(LogCategory.REMOTE, message);

    void OnGameStarted(InitialCompleteSignal signal) => _isGameStarted = true;

    /// <summary>
    /// Called after the program was stopped for a while, for example because the computer was asleep. While it runs,
    /// also in the background, pings check the connection.
    /// </summary>
    void OnProgramResumed(TimeSpan pauseLength)
    {
        if (!client.IsConnected)
        {
            Log("Check connection: meta is not connected"); // CloseConnection handles this.
        }
        else if (pauseLength.TotalSeconds >= LongAbsence)
        {
            Log("Check connection: try restart");
            TryRestart();
        }
        else if (pauseLength.TotalSeconds > ShortAbsence)
        {
            Log("Check connection: check connection");
            if (connectionCheckerUI.Value)
                connectionCheckerUI.Value.Show();
            remoteCommunication.InvokeEvent(RemoteEventName.time, new SimpleStringDto(), TimeCallback);
        }
    }

    /// <summary>Called when the server has replied. If it does not reply, the connection is closed instead.</summary>
    void TimeCallback(RemoteModel reply)
    {
        HideIndicator();
        bool isAlive = reply.Error == ServerError.OK;
        Log("Check connection: check connection " + (isAlive ? "success" : "fail"));
        if (!isAlive)
            TryRestart();
    }

    /// <summary>
    /// Called when the connection has ended. In the city, restores it immediately. Elsewhere, or if the player has
    /// signed in on another device, shows a message first.
    /// </summary>
    void CloseConnection(string errorMsg, bool isWasKickedByDevice)
    {
        bool wasReconnectTried = _currentReconnectTask != null;
        if (!wasReconnectTried && !isWasKickedByDevice && IsCityOpening)
        {
            // Waits until the loading screen is hidden.
            _delayedClose = Clock.NextFrame(() => CloseConnection(errorMsg, isWasKickedByDevice));
            return;
        }

        Log("Close connection: " + errorMsg);
        HideIndicator();
        if (!isWasKickedByDevice && (wasReconnectTried || IsCityVisible()))
        {
            TryRestart();
            return;
        }

        Log("Show error");
        // If the player was kicked during a reconnect, it ends, but still counts as tried, so the client will restart.
        _currentReconnectTask?.Dispose();
        _messageSubscription?.Dispose();
        _messageSubscription = isWasKickedByDevice
            ? lostConnection.ShowSignedInElsewhere(errorMsg, TryRestart)
            : lostConnection.ShowConnectionLost(errorMsg, TryRestart);
    }

    /// <summary>Reconnects if the city is visible and no reconnect was tried. Otherwise, restarts the client.</summary>
    void TryRestart()
    {
        _messageSubscription?.Dispose();
        if (_currentReconnectTask != null)
        {
            Log("Fast reconnect already run. Stop it and run full restart");
            StartRestart();
            return;
        }

        Log("Try restart");
        if (DialogWindow.IsAnyShowed) // The message box would cover the loading screen.
            DialogWindow.Instance.HideDialog();

        if (IsHardTutorialEnded() && IsCityVisible())
            StartFastReconnect();
        else
            StartRestart();
    }

    void StartFastReconnect()
    {
        Log("Start fast reconnect");
        if (connectionCheckerUI.Value)
            connectionCheckerUI.Value.Show("reconnecting");
        var task = taskFactory.Create<FastReconnectTask>();
        _currentReconnectTask = task; // It ends the old connection, but without a call to CloseConnection.
        task.Subscribe(
            _ =>
            {
                Log("Fast reconnect successful");
                StopReconnect();
                HideIndicator();
                gameMessenger.RaiseEvent<FastReconnectCompleteSignal>(null);
            },
            _ =>
            {
                Log("Fast reconnect not successful");
                StartRestart();
            }
        );
    }

    void StartRestart()
    {
        Log("Start restart");
        StopReconnect();
        taskFactory.Create<RestartTask>().Start();
    }

    void StopReconnect()
    {
        _currentReconnectTask?.Dispose();
        _currentReconnectTask = null;
    }

    void HideIndicator()
    {
        if (connectionCheckerUI.Value)
            connectionCheckerUI.Value.Hide();
    }

    /// <summary>
    /// Whether the guided tutorial has ended. Until then, the client restarts, which also starts the current lesson
    /// again.
    /// </summary>
    bool IsHardTutorialEnded()
    {
        bool isEnded = accountInfoStorage.GetValue("tutorEnd", "") == "1";
        Log($"Hard tutorial ended: {isEnded}");
        return isEnded;
    }

    static bool IsCityLoaded => Scenes.Find("Scene_City")?.Container != null;

    /// <summary>
    /// Whether the city is loaded, but still hidden by the loading screen. A reconnect would hide the loading screen
    /// too early.
    /// </summary>
    bool IsCityOpening =>
        _isGameStarted && IsCityLoaded && progressProvider.GetProgress(ProgressType.LoadingScene, subtype: "") != null;

    bool IsCityVisible()
    {
        bool isVisible = _isGameStarted && IsCityLoaded && !IsCityOpening;
        Log($"City scene loaded: {isVisible}");
        return isVisible;
    }
}
