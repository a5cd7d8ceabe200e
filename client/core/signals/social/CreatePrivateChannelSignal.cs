namespace Korvo.Core.Signals;

/// <summary>The player wants to open a private chat with another player.</summary>
public sealed class CreatePrivateChannelSignal(int playerId, int otherPlayerId) : IGameSignal
{
    [Unused]
    public int PlayerId => playerId;
    public int OtherPlayerId => otherPlayerId;

    /// <summary>The id of the channel, which is the same for both players.</summary>
    public string ChannelId { get; } =
        $"private_{Math.Min(playerId, otherPlayerId)}:{Math.Max(playerId, otherPlayerId)}";
}
