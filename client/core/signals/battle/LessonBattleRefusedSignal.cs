namespace Korvo.Core.Signals;

/// <summary>A battle of the tutorial did not start, because the server has refused it or did not reply.</summary>
public sealed class LessonBattleRefusedSignal : IGameSignal;
