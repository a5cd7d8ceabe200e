namespace Korvo.Core.Signals;

/// <summary>Changes the icon of the close button for the current screen.</summary>
public sealed class CrossIconUpdate(bool isNeedShowArrow, bool isNeedUseDarkCross) : IGameSignal
{
    public readonly bool IsNeedShowArrow = isNeedShowArrow;
    public readonly bool IsNeedUseDarkCross = isNeedUseDarkCross;
}
