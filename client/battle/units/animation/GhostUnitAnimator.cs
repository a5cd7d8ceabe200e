namespace Korvo.Battle.BattleUnit;

/// <summary>Drives the moves of a hero who is being placed. The events of his clips go unheard.</summary>
[Unused]
public sealed class GhostUnitAnimator : UnitAnimator;
