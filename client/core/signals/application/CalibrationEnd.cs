namespace Korvo.Core.Signals;

/// <summary>The ladder has placed the player after the first battles.</summary>
public sealed class CalibrationEnd(double currentEloRating, string currentTierId, bool earlyEnd) : IGameSignal
{
    public readonly double CurrentEloRating = currentEloRating;
    public readonly string CurrentTierId = currentTierId;
    public readonly bool EarlyEnd = earlyEnd;
}
