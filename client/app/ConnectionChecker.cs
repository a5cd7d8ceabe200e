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
/// Decides what to do when the connection may be lost: nothing, ask the server for a sign of life, sign in again and go
/// on playing, or begin anew.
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
    const double ShortAbsence = 30;
    const double LongAbsence = 120;

    IDisposable _currentReconnectTask;
    IDisposable _telling;
    bool _isGameStarted;

    public void Initialize()
    {
        Device.Woke += Woke;
        gameMessenger.Subscribe<InitialCompleteSignal>(GameStarted);
        metaServerInitController.OnClose += CloseConnection;
    }

    public void Dispose()
    {
        Device.Woke -= Woke;
        gameMessenger.Unsubscribe<InitialCompleteSignal>(GameStarted);
        metaServerInitController.OnClose -= CloseConnection;
        StopReconnect();
        _telling?.Dispose();
    }

    static void Log(string message) => VantorLog.Log(LogCategory.REMOTE, message);

    void GameStarted(InitialCompleteSignal signal) => _isGameStarted = true;

    /// <summary>
    /// Whoever has only looked into another window is left alone: meanwhile the heartbeat has watched the connection.
    /// </summary>
    void Woke(TimeSpan stoodStill)
    {
        if (!client.IsConnected)
        {
            Log("Check connection: meta is not connected");
        }
        else if (stoodStill.TotalSeconds >= LongAbsence)
        {
            Log("Check connection: try restart");
            TryRestart();
        }
        else if (stoodStill.TotalSeconds > ShortAbsence)
        {
            Log("Check connection: check connection");
            if (connectionCheckerUI.Value)
                connectionCheckerUI.Value.Show();
            remoteCommunication.InvokeEvent(RemoteEventName.time, new SimpleStringDto(), TimeCallback);
        }
    }

    void TimeCallback(RemoteModel reply)
    {
        HideIndicator();
        bool isAlive = reply.Error == ServerError.OK;
        Log("Check connection: check connection " + (isAlive ? "success" : "fail"));
        if (!isAlive)
            TryRestart();
    }

    void CloseConnection(string errorMsg, bool isWasKickedByDevice)
    {
        if (_currentReconnectTask == null && !isWasKickedByDevice && IsCityOpening)
        {
            Clock.Next(() => CloseConnection(errorMsg, isWasKickedByDevice));
            return;
        }
        Log("Close connection: " + errorMsg);
        HideIndicator();
        if (!isWasKickedByDevice && (_currentReconnectTask != null || IsCitySceneLoaded()))
        {
            TryRestart();
        }
        else
        {
            Log("Show error");
            // It still counts as running: what it has left half done only a full restart puts right.
            _currentReconnectTask?.Dispose();
            _telling?.Dispose();
            _telling = isWasKickedByDevice
                ? lostConnection.TellAccountIsElsewhere(errorMsg, TryRestart)
                : lostConnection.Tell(errorMsg, TryRestart);
        }
    }

    void TryRestart()
    {
        _telling?.Dispose();
        if (_currentReconnectTask != null)
        {
            Log("Fast reconnect already run. Stop it and run full restart");
            StartRestart();
            return;
        }
        Log("Try restart");
        if (DialogWindow.IsAnyShowed)
            DialogWindow.Instance.HideDialog();
        if (IsHardTutorialEnded() && IsCitySceneLoaded())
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
        _currentReconnectTask = task;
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

    bool IsHardTutorialEnded()
    {
        bool isEnded = accountInfoStorage.GetValue("tutorEnd", "") == "1";
        Log($"Hard tutorial ended: {isEnded}");
        return isEnded;
    }

    static bool IsCityThere => Scenes.Find("Scene_City")?.Container != null;

    /// <summary>
    /// It stands behind the loading screen. A reconnect has to wait, or the two would hide that screen for each other.
    /// </summary>
    bool IsCityOpening =>
        _isGameStarted && IsCityThere && progressProvider.GetProgress(ProgressType.LoadingScene, "") != null;

    /// <summary>Whether the town is loaded. Before the start is over, it does not count.</summary>
    bool IsCitySceneLoaded()
    {
        bool isLoaded = _isGameStarted && IsCityThere && !IsCityOpening;
        Log($"City scene loaded: {isLoaded}");
        return isLoaded;
    }
}
