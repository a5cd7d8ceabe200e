namespace Korvo.Battle.Messenger;

using Korvo.Protocol;

/// <summary>The cells on which the dragged hero may stand are to be lit.</summary>
public sealed class ShowCellsStatusSignal(bool isPlayerPoint, GridPosition ghostCell) : IBattleSignal
{
    public readonly bool IsPlayerPoint = isPlayerPoint;
    public readonly GridPosition GhostCell = ghostCell;
}
