namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>Knows which animators belong to a fighter.</summary>
public sealed record UnitAnimationClipController(IBattleUnit BattleUnit, Animator[] Animators);
