/*
 * Finds the config for each special rule in a round's invite and stores it by modification ID; the
 * first one found becomes the main rule. Initialize loads the constructor's invite, then
 * subscribes to NewRoundSignal, through which each later round replaces the stored rules. Dispose
 * ends that subscription.
 */
namespace Korvo.Battle.Model;

using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>The special rules of the current round, with the data that is needed to show them.</summary>
public sealed class BattleModificationsModel(
    BattleInviteCallbackModel invite,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    BattleMessenger battleMessenger
) : IInitializable, IDisposable
{
    readonly Dictionary<string, BattleModificationConfig> _modifications = [];

    [Unused]
    public IReadOnlyDictionary<string, BattleModificationConfig> Modifications => _modifications;

    /// <summary>The first special rule; null if there is none.</summary>
    public BattleModificationConfig MainModification { get; private set; }
    public SpecialReactiveProperty<bool> IsHaveBattleModification { get; } = new(false);

    public void Initialize()
    {
        LoadModifications(invite);
        battleMessenger.Subscribe<NewRoundSignal>(NewRound);
    }

    public void Dispose() => battleMessenger.Unsubscribe<NewRoundSignal>(NewRound);

    void NewRound(NewRoundSignal signal)
    {
        // Initialize has already read the invite of the first round.
        if (signal.InviteCallbackModel.RoundNumber != 0)
            LoadModifications(signal.InviteCallbackModel);
    }

    void LoadModifications(BattleInviteCallbackModel round)
    {
        _modifications.Clear();
        MainModification = null;
        // The loop can only set this to true, so without the reset a round with no known rules
        // would keep the previous round's value.
        IsHaveBattleModification.Value = false;
        foreach (var modification in round.BattleModifications)
        {
            if (clientConfigs.Value.BattleModificationsConfig.GetConfig(modification.VisualId) is not { } config)
            {
                VantorLog.LogError(
                    LogCategory.BATTLE,
                    $"Battle modification with id {modification.ModificationId} not found!"
                );
                continue;
            }
            // A null ID is replaced, because a dictionary key can't be null. If an ID repeats, the
            // last config stays here, while MainModification keeps the first.
            _modifications[modification.ModificationId ?? ""] = config;
            if (MainModification != null)
                continue;
            // Set before the flag, so that code reacting to the flag already finds the config.
            MainModification = config;
            IsHaveBattleModification.Value = true;
            VantorLog.Log(LogCategory.BATTLE, "Main battle modification: " + config.Id);
        }
    }
}
