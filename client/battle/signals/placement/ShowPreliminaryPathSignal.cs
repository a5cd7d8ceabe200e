namespace Korvo.Battle.Messenger;

using System.Numerics;
using Korvo.Battle.BattleUnit;

/// <summary>Asks to show the path that a placed hero would take to his target.</summary>
public sealed class ShowPreliminaryPathSignal(
    string targetUnitId,
    List<Vector2> positionPath,
    Vector2 sourceUnitPosition,
    Vector2 targetUnitPosition,
    ServerBattleUnit targetUnit
) : IBattleSignal
{
    public readonly string TargetUnitId = targetUnitId;
    public readonly List<Vector2> PositionPath = positionPath;
    public readonly Vector2 SourceUnitPosition = sourceUnitPosition;
    public readonly Vector2 TargetUnitPosition = targetUnitPosition;
    public readonly ServerBattleUnit TargetUnit = targetUnit;
}
