namespace Korvo.Core.Signals;

/// <summary>A screen wants another look of the close button.</summary>
public sealed class CrossIconUpdate(bool isNeedShowArrow, bool isNeedUseDarkCross) : IGameSignal
{
    public readonly bool IsNeedShowArrow = isNeedShowArrow;
    public readonly bool IsNeedUseDarkCross = isNeedUseDarkCross;
}
