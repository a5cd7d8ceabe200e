/*
 * Chooses sound banks by the direction of the scene change and sends them out in a signal, without
 * unloading anything itself. Init must be called before Start, because Start reads the transition
 * type that Init stores.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.SceneManagment;
using Korvo.Settings.Content;

/// <summary>Unloads the sound banks of the previous scene.</summary>
public sealed class UnloadAudioBankTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : BaseTask(gameMessenger)
{
    SceneTransitionType _sceneTransitionType;

    public UnloadAudioBankTask Init(SceneTransitionType sceneTransitionType)
    {
        _sceneTransitionType = sceneTransitionType;
        return this;
    }

    public override void Start()
    {
        base.Start();
        var audio = clientConfigs.Value.AudioConfig;
        // The banks belong to the scene being left, so ToBattle selects CityBanks. None still
        // raises the signal, with an empty list, while an unlisted value throws before the signal
        // and the completion.
        var unneededBanks = _sceneTransitionType switch
        {
            SceneTransitionType.None => [],
            SceneTransitionType.ToBattle => audio.CityBanks,
            SceneTransitionType.ToCity => audio.BattleBanks,
            _ => throw new NotImplementedException($"There are no sound banks for {_sceneTransitionType}."),
        };
        _gameMessenger.RaiseEvent(new UnloadAudioBanksSignal(unneededBanks));
        TaskComplete();
    }
}
