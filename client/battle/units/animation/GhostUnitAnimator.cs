namespace Korvo.Battle.BattleUnit;

/// <summary>Controls the animations of a hero who is being placed. It ignores the events in the clips.</summary>
[Unused]
public sealed class GhostUnitAnimator : UnitAnimator;
