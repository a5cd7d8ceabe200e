namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>Carries the battle that is about to be shown across the change of scenes.</summary>
public sealed class PrepareBattleModel
{
    public BattleInviteCallbackModel Invite { get; set; }

    /// <summary>The recorded texts, when the battle is a replay.</summary>
    public List<string> Updates { get; set; } = [];
}
