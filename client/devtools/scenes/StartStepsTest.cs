namespace Korvo.DevTools;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>Runs start-up tasks that the normal start does not use.</summary>
public sealed class StartStepsTest : Component
{
    const int ReserveInMb = 300;
    const float ReserveTime = 2;

    TaskFactory _taskFactory;
    GameMessenger _gameMessenger;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(TaskFactory taskFactory, GameMessenger gameMessenger, UIMessenger uiMessenger)
    {
        _taskFactory = taskFactory;
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
    }

    public void ReserveMemory() => _taskFactory.Create<ReserveMemoryTask>().Init(ReserveInMb, ReserveTime).Start();

    public void CheckCrashReports() => _taskFactory.Create<FirebaseCrashlyticsInitTask>().Start();

    public void DownloadElsewhere() =>
        _taskFactory.Create<UpdateDefaultCache>().Init(Path.Combine(Folders.Data, "bundles_test")).Start();

    /// <summary>
    /// Fills the game with the data of a new player, without a server. Restart the client to return to the real data.
    /// </summary>
    public void FillWithoutServer()
    {
        var loadFiles = _taskFactory.Create<UpLocalMockTask>();
        var fillModels = _taskFactory.Create<ConfigTask>().Init(loadFiles);
        loadFiles
            .ContinueWith(fillModels)
            .Subscribe(
                _ =>
                {
                    _gameMessenger.RaiseEvent(new PlayerDataUpdateSignal());
                    _uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
                },
                error => Faults.Report(error)
            );
    }
}
