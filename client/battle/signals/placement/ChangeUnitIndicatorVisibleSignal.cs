namespace Korvo.Battle.Messenger;

/// <summary>Asks to show or hide the bars over a unit.</summary>
public sealed class ChangeUnitIndicatorVisibleSignal(string unitId, bool isVisible) : IBattleSignal
{
    public readonly string UnitId = unitId;
    public readonly bool IsVisible = isVisible;
}
