namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Stretches the last ten seconds of a countdown to eleven, so that the server has more time to finish. A shorter
/// countdown is stretched from its start.
/// </summary>
/// <param name="seconds">The length of the whole countdown.</param>
sealed class LastSecondsCorrection(long seconds)
{
    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly TimeSpan LastSeconds = TimeSpan.FromSeconds(10);

    /// <summary>The part of the additional second that is added in each second.</summary>
    readonly float _specialLongSecondsCorrection = 1f / Math.Clamp(seconds, 1, 10);
    TimeSpan _correctionTime;

    /// <summary>Called in each frame. Returns the time to add to the countdown.</summary>
    public TimeSpan Update(TimeSpan timeLeft)
    {
        if (timeLeft < LastSeconds)
            _correctionTime += TimeSpan.FromSeconds(_specialLongSecondsCorrection * Clock.Delta);
        if (_correctionTime > Second)
            _correctionTime = Second;
        return _correctionTime;
    }
}
