namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the battle of a tutorial could not start. The player sees the reason.</summary>
public sealed class BattleRefusedTrigger : SignalTrigger<LessonBattleRefusedSignal>;
