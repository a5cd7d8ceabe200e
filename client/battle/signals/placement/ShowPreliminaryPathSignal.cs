namespace Korvo.Battle.Messenger;

using System.Numerics;
using Korvo.Battle.BattleUnit;

/// <summary>The way that a placed hero would take to his target is to be drawn.</summary>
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
