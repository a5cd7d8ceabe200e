namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The lesson's battle has not begun, and the player reads why.</summary>
public sealed class BattleRefusedTrigger : SignalTrigger<LessonBattleRefusedSignal>;
