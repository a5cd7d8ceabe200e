/*
 * Init selects either a fixed list of banks or a scene transition, and Start turns that choice
 * into one array and requests its banks together. Loaded runs for each result: it raises the
 * signal, releases the asset and counts. The task completes at the last bank. A failed bank ends
 * it with an error; banks that arrive later still raise their signals.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.Settings.Content;

/// <summary>Loads certain sound banks, or those for the next scene, and raises a signal for each.</summary>
public sealed class LoadAudioBanksTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : BaseTask(gameMessenger)
{
    string[] _banks = [];
    SceneTransitionType _sceneTransitionType;

    /// <summary>Only passed on with the signal. The audio manager ignores it.</summary>
    bool _preloadSampleData;
    int _loadedBanksCount;

    public LoadAudioBanksTask Init(string[] banks, bool preloadSampleData)
    {
        _banks = banks;
        // Start reads _banks only for None, so a transition from an earlier Init must not remain.
        _sceneTransitionType = SceneTransitionType.None;
        _preloadSampleData = preloadSampleData;
        return this;
    }

    public LoadAudioBanksTask Init(SceneTransitionType sceneTransitionType, bool preloadSampleData)
    {
        _sceneTransitionType = sceneTransitionType;
        _preloadSampleData = preloadSampleData;
        return this;
    }

    public override void Start()
    {
        base.Start();
        // Without this reset, a second start with 3 banks would count 4, 5, 6 and never equal 3.
        _loadedBanksCount = 0;
        // The exception for other transitions reaches the guard in Subscribe, which turns it into
        // a task error.
        var banks = _sceneTransitionType switch
        {
            SceneTransitionType.None => _banks,
            SceneTransitionType.ToBattle => clientConfigs.Value.AudioConfig.BattleBanks,
            SceneTransitionType.ToCity => clientConfigs.Value.AudioConfig.CityBanks,
            _ => throw new NotImplementedException($"There are no sound banks for {_sceneTransitionType}."),
        };

        // Without banks, Loaded would never run, and the chain would wait forever.
        if (banks.Length == 0)
        {
            TaskComplete();
            return;
        }
        foreach (string bank in banks)
            ResourceManager.Instance.Load<TextAsset>(bank).OnLoadComplete += task => Loaded(task, banks.Length);
    }

    void Loaded(ResourceTask<TextAsset> task, int bankCount)
    {
        if (task.Handle.Result is not { } bank)
        {
            TaskError(task.Handle.Exception.Message);
            return;
        }

        _gameMessenger.RaiseEvent(new LoadAudioBankSignal(bank, _preloadSampleData));
        task.Release(); // The audio manager keeps the bytes, and does not need the asset.

        // Counts successes only: if one of 3 banks fails, the count stops at 2 and TaskComplete is
        // not reached.
        _loadedBanksCount++;
        if (_loadedBanksCount == bankCount)
            TaskComplete();
    }
}
