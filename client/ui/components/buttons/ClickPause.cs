namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Tells the second click of a double one. Where a click changes what stands under the pointer, it would undo the
/// first, or do the same to somebody else.
/// </summary>
public sealed class ClickPause
{
    const double Shortest = 0.4;

    double _last = double.NegativeInfinity;

    public bool IsDoubleClick()
    {
        bool isDouble = Clock.UnscaledTime - _last < Shortest;
        Begin();
        return isDouble;
    }

    /// <summary>For a click that may follow quickly on another, but not have another follow on it.</summary>
    public void Begin() => _last = Clock.UnscaledTime;
}
