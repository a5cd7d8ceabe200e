namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>The animators that belong to a unit.</summary>
public sealed record UnitAnimationClipController(IBattleUnit BattleUnit, Animator[] Animators);
