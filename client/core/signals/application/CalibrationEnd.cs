namespace Korvo.Core.Signals;

/// <summary>The player has got his first rating on the ladder, after the calibration battles.</summary>
public sealed class CalibrationEnd(double currentEloRating, string currentTierId, bool earlyEnd) : IGameSignal
{
    public readonly double CurrentEloRating = currentEloRating;
    public readonly string CurrentTierId = currentTierId;
    public readonly bool EarlyEnd = earlyEnd;
}
