namespace Korvo.Core.Signals;

/// <summary>The player wants to talk with somebody alone.</summary>
public sealed class CreatePrivateChannelSignal(int playerId, int otherPlayerId) : IGameSignal
{
    [Unused]
    public int PlayerId => playerId;
    public int OtherPlayerId => otherPlayerId;

    /// <summary>The same for both players.</summary>
    public string ChannelId { get; } =
        $"private_{Math.Min(playerId, otherPlayerId)}:{Math.Max(playerId, otherPlayerId)}";
}
