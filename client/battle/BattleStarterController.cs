namespace Korvo.Battle;

using Korvo.Core;

/// <summary>Leads the player into battles.</summary>
public sealed class BattleStarterController
{
    /// <summary>Battles may be entered.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);
    /// <summary>From the moment a start begins until the battle has loaded or the start has failed.</summary>
    public SpecialReactiveProperty<bool> BattleStartInProgress { get; } = new(false);

    /// <summary>The player left in the middle of a battle; the server will send the invitation to it.</summary>
    public void WaitForInitialBattleStart() => BattleStartInProgress.Value = true;
}
