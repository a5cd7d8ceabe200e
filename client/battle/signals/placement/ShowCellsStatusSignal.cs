namespace Korvo.Battle.Messenger;

using Korvo.Protocol;

/// <summary>Asks to highlight the cells on which the dragged hero can be placed.</summary>
public sealed class ShowCellsStatusSignal(bool isPlayerPoint, GridPosition ghostCell) : IBattleSignal
{
    public readonly bool IsPlayerPoint = isPlayerPoint;
    public readonly GridPosition GhostCell = ghostCell;
}
