namespace Korvo.Battle;

using Korvo.Remote;

/// <summary>Passes the data of the next battle to its scene.</summary>
public sealed class PrepareBattleModel
{
    public BattleInviteCallbackModel Invite { get; set; }

    /// <summary>The recorded server messages of a replay; empty for other battles.</summary>
    public List<string> Updates { get; set; } = [];
}
