namespace Korvo.Core.Signals;

/// <summary>The player has returned to the game.</summary>
/// <param name="backgroundTime">The time in the background, in seconds.</param>
public sealed class ApplicationGoFocusSignal(double backgroundTime) : IGameSignal
{
    public readonly double BackgroundTime = backgroundTime;
}
