namespace Korvo.Core.Signals;

/// <summary>The player is back, after so many seconds in the background.</summary>
public sealed class ApplicationGoFocusSignal(double backgroundTime) : IGameSignal
{
    public readonly double BackgroundTime = backgroundTime;
}
