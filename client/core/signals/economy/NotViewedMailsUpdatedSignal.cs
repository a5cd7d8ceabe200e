namespace Korvo.Core.Signals;

/// <summary>Whether there are letters that the player has not seen.</summary>
public sealed class NotViewedMailsUpdatedSignal(bool isHaveNotViewed) : IGameSignal
{
    public readonly bool IsHaveNotViewed = isHaveNotViewed;
}
