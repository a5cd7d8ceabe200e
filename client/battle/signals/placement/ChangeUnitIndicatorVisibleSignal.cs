namespace Korvo.Battle.Messenger;

/// <summary>The bars over a unit are to be shown or hidden.</summary>
public sealed class ChangeUnitIndicatorVisibleSignal(string unitId, bool isVisible) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly bool IsVisible = isVisible;
}
